import { GetRowIdParams } from 'ag-grid-community';
import { groupOf } from './row-group';

type Named<Row> = Pick<GetRowIdParams<Row>, 'data'>;

/** Names each row for the control: by the owner's rule, otherwise by the row object itself. */
export class RowIdentity<Row> {
  private readonly names = new WeakMap<object, string>();
  private count = 0;
  /** Rows that share the name of one before them get a number: of one name the control would show the last alone. */
  private numbered = new WeakMap<object, string>();

  constructor(private readonly ownRule: () => ((row: Row) => string) | undefined) {}

  readonly idOf = (row: Named<Row>): string => this.numbered.get(row.data as object) ?? this.nameOf(row);

  /** All rows that the list will have. */
  follow(rows: readonly Row[]): void {
    this.numbered = new WeakMap();
    const counts = new Map<string, number>();
    for (const data of rows) {
      const name = this.nameOf({ data });
      const number = (counts.get(name) ?? 0) + 1;
      counts.set(name, number);
      if (number > 1) this.numbered.set(data as object, `${name}#${number}`);
    }
  }

  private nameOf({ data }: Named<Row>): string {
    const group = groupOf({ data });
    return group ? `${group.kind}:${group.key}` : (this.ownRule()?.(data) ?? this.nameObject(data as object));
  }

  private nameObject(row: object): string {
    const name = this.names.get(row) ?? String(++this.count);
    this.names.set(row, name);
    return name;
  }
}
