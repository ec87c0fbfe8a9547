import { GetRowIdParams } from 'ag-grid-community';
import { groupOf } from './row-group';

/** Names each row for the control: by the owner's rule, otherwise by the row object itself. */
export function rowIdentity<Row>(ownRule?: (row: Row) => string): (params: GetRowIdParams<Row>) => string {
  const names = new WeakMap<object, string>();
  let count = 0;
  const byObject = (row: Row): string => {
    const key = row as object;
    const name = names.get(key) ?? String(++count);
    names.set(key, name);
    return name;
  };
  return ({ data }) => {
    const group = groupOf({ data });
    return group ? `${group.kind}:${group.key}` : (ownRule ?? byObject)(data);
  };
}
