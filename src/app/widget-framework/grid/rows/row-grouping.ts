import { IAggFuncParams, IRowNode, ValueGetterParams } from 'ag-grid-community';
import { textOf } from '@protocol/json';
import { groupBy } from '@app/core/collections/group-by';
import { GridColumn } from '../grid-column';
import { RowGroup, groupOf } from './row-group';

export interface GroupingOptions<Row> {
  readonly columns: readonly GridColumn<Row>[];
  readonly withFooters: boolean;
  /** Whether a group is open when it is first seen. */
  readonly startsOpen: boolean;
}

/**
 * Groups rows by the columns that say `rowGroup`. Each group of more than one gets a row of its own above its members
 * and, if wanted, a footer below them; both show the totals of the columns that have an `aggFunc`.
 */
export class RowGrouping<Row> {
  private options: GroupingOptions<Row> = { columns: [], withFooters: false, startsOpen: true };
  private keyColumns: readonly GridColumn<Row>[] = [];
  private groupOfRow = new Map<Row, string>();
  private readonly opened = new Map<string, boolean>();

  get active(): boolean {
    return this.keyColumns.length > 0;
  }

  configure(options: GroupingOptions<Row>): void {
    this.options = options;
    this.keyColumns = options.columns.filter(({ rowGroup }) => rowGroup);
  }

  /** The rows with those of their groups among them, which the control takes for rows like the others. */
  arrange(rows: readonly Row[]): Row[] {
    this.groupOfRow = new Map();
    if (!this.active) return [...rows];
    return [...groupBy(rows, row => this.keyOf(row))].flatMap(([key, members]) => this.withGroup(key, members));
  }

  total(rows: readonly Row[]): Row {
    return this.groupRow('', rows, 'total');
  }

  /** Puts each group before its sorted members and its footer after them. */
  sort(nodes: IRowNode<Row>[]): void {
    if (!this.groupOfRow.size) return;
    const members = groupBy(nodes, node => this.groupKey(node));
    const ordered = nodes.flatMap(node => {
      const group = groupOf(node);
      if (!group) return this.groupKey(node) === undefined ? [node] : [];
      if (group.kind !== 'head') return [];
      const inside = members.get(group.key) ?? [];
      const footers = inside.filter(other => groupOf(other)?.kind === 'footer');
      return [node, ...inside.filter(other => !groupOf(other)), ...footers];
    });
    nodes.splice(0, nodes.length, ...ordered);
  }

  isOpen(key: string): boolean {
    return this.opened.get(key) ?? this.options.startsOpen;
  }

  toggle(key: string): void {
    this.opened.set(key, !this.isOpen(key));
  }

  showAll(open: boolean): void {
    this.opened.clear();
    for (const key of this.groupOfRow.values()) this.opened.set(key, open);
  }

  isMember(row: Row | undefined): boolean {
    return row !== undefined && this.groupOfRow.has(row);
  }

  /** Whether a row is shown: members and footers of a closed group are not. */
  isShown(node: IRowNode<Row>): boolean {
    const key = this.groupKey(node);
    return key === undefined || groupOf(node)?.kind === 'head' || this.isOpen(key);
  }

  private groupKey(node: IRowNode<Row>): string | undefined {
    return groupOf(node)?.key ?? (node.data && this.groupOfRow.get(node.data));
  }

  private withGroup(key: string, members: readonly Row[]): readonly Row[] {
    if (members.length < 2) return members;
    for (const row of members) this.groupOfRow.set(row, key);
    const footer = this.options.withFooters ? [this.groupRow(key, members, 'footer')] : [];
    return [this.groupRow(key, members, 'head'), ...members, ...footer];
  }

  private keyOf(row: Row): string {
    return this.keyColumns.map(column => textOf(valueOf(column, row))).join(' / ');
  }

  /** Totals are read when they are shown, so they follow members that change in place. */
  private groupRow(key: string, leaves: readonly Row[], kind: RowGroup['kind']): Row {
    const group = new RowGroup(key, leaves, kind);
    for (const column of this.options.columns) {
      if (!(column.aggFunc ?? column.totalOf) || !column.field) continue;
      const get = () => aggregate(column, group.leaves);
      Object.defineProperty(group, column.field, { get, enumerable: true });
    }
    return group as Row;
  }
}

function valueOf<Row>({ field, valueGetter }: GridColumn<Row>, row: Row): unknown {
  if (typeof valueGetter === 'function') return valueGetter({ data: row } as ValueGetterParams<Row>) as unknown;
  return field && (row as Readonly<Record<string, unknown>>)[field];
}

function aggregate<Row>(column: GridColumn<Row>, leaves: readonly Row[]): unknown {
  if (column.totalOf) return column.totalOf(leaves);
  const values = leaves.map(row => valueOf(column, row));
  if (typeof column.aggFunc === 'function') return column.aggFunc({ values } as IAggFuncParams<Row>) as unknown;
  if (values.some(Number.isNaN)) return NaN; // with an unknown amount there is no sum
  return values.reduce<number>((sum, value) => sum + (Number(value) || 0), 0);
}
