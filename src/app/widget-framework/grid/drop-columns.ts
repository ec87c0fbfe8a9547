import { Column, GridApi } from 'ag-grid-community';
import { describedColumn } from './grid-column';
import { NumberWidths } from './number-widths';

/** Hides the columns for which the grid is too narrow, one after the other, and shows them again where there is room. */
export function dropColumns<Row>(api: GridApi<Row>, gridWidth: number, numbers: NumberWidths): void {
  const columns = api.getColumns() ?? [];
  const ranked = columns.filter(givesWay).toSorted((one, other) => fitsFrom(one) - fitsFrom(other));
  let needed = columns
    .filter(column => !givesWay(column) && column.isVisible())
    .reduce((sum, column) => sum + numbers.widthOf(column), 0);
  const fitting = ranked.filter(column => {
    const width = numbers.widthOf(column);
    const fits = fitsFrom(column) <= gridWidth && needed + width <= gridWidth;
    if (fits) needed += width;
    return fits;
  });
  for (const isVisible of [true, false]) {
    const changed = ranked.filter(column => fitting.includes(column) === isVisible && column.isVisible() !== isVisible);
    if (changed.length) api.setColumnsVisible(changed, isVisible);
  }
}

/** Whether a column is shown is up to the width then, and nothing to keep. */
export function givesWay(column: Column): boolean {
  return describedColumn(column).fitsFrom !== undefined;
}

function fitsFrom(column: Column): number {
  return describedColumn(column).fitsFrom ?? 0;
}
