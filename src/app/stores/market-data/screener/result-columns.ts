import { ScreenerResultField } from '@protocol/codes/research';

export interface ColumnChoice {
  readonly fixed: readonly string[];
  /** Fields of the chosen rules, the most important first. */
  readonly ruled: readonly string[];
  /** What may fill the rest of the row, in this order. */
  readonly selectable: readonly string[];
  readonly maximum: number;
  /** Of interest only where all symbols are of one exchange: sectors are the exchange's own. */
  readonly withSector: boolean;
}

const { sector } = ScreenerResultField;

/** The fields of a result row, each once. Only the filling stops at the maximum. */
export function chooseColumns({ fixed, ruled, selectable, maximum, withSector }: ColumnChoice): string[] {
  const columns = [...new Set([...fixed, ...ruled])];
  if (withSector && columns.length < maximum) moveToEnd(columns, sector);
  for (const column of selectable) {
    if (columns.length >= maximum) break;
    if (!columns.includes(column)) columns.push(column);
  }
  if (withSector && columns.length < maximum) moveToEnd(columns, sector);
  return columns;
}

function moveToEnd(columns: string[], column: string): void {
  const index = columns.indexOf(column);
  if (index >= 0) columns.splice(index, 1);
  columns.push(column);
}
