import { GridColumn } from './grid-column';

type Callback = (cell: object) => unknown;

/**
 * A column for rows that show several entities, made from the column of one of them:
 * `columnOf('callObject', price('bestBidPrice', 'BID'))`.
 */
export function columnOf<Row, Name extends keyof Row & string>(
  name: Name,
  column: GridColumn<Row[Name]>,
): GridColumn<Row> {
  const { field = '', cellClassRules = {}, valueFormatter, valueGetter, ...others } = column;
  const ofEntity = (callback: unknown): unknown =>
    typeof callback === 'function'
      ? (cell: { readonly data?: Row }) => (callback as Callback)({ ...cell, data: cell.data?.[name] })
      : callback;
  const rules = Object.entries(cellClassRules).map(([className, rule]) => [className, ofEntity(rule)] as const);
  return {
    ...others,
    field: `${name}.${field}`,
    colId: `${name}.${field}`,
    cellClassRules: Object.fromEntries<unknown>(rules),
    valueFormatter: ofEntity(valueFormatter),
    ...(valueGetter && { valueGetter: ofEntity(valueGetter) }),
  } as GridColumn<Row>;
}
