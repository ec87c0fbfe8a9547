import { IRowNode } from 'ag-grid-community';

/** A row that stands for several: the head of a group, its footer, or the total of the whole grid. */
export class RowGroup<Row = unknown> {
  constructor(
    readonly key: string,
    readonly leaves: readonly Row[],
    readonly kind: 'head' | 'footer' | 'total' = 'head',
  ) {}
}

/** The group that a row stands for; undefined for an ordinary row. */
export function groupOf<Row>(node: Pick<IRowNode<Row>, 'data'> | null | undefined): RowGroup<Row> | undefined {
  const data: unknown = node?.data;
  return data instanceof RowGroup ? (data as RowGroup<Row>) : undefined;
}

/** The row itself; undefined for a group, a footer or a row that is still on its way. */
export function rowOf<Row>(node: Pick<IRowNode<Row>, 'data'> | null | undefined): Row | undefined {
  return groupOf(node) ? undefined : node?.data;
}

/** The rows under a group row; of an ordinary row it is the row alone. */
export function leavesOf<Row>(node: Pick<IRowNode<Row>, 'data'> | null | undefined): readonly Row[] {
  const row = node?.data;
  return groupOf(node)?.leaves ?? (row ? [row] : []);
}
