import { Column, GridApi } from 'ag-grid-community';
import { describedColumn } from './grid-column';

/** Hides the columns for which the grid is too narrow, and shows them again where there is room. */
export function dropColumns<Row>(api: GridApi<Row>, gridWidth: number): void {
  const fits = (column: Column) => (describedColumn(column).fitsFrom ?? 0) <= gridWidth;
  const changed = (api.getColumns() ?? []).filter(column => givesWay(column) && column.isVisible() !== fits(column));
  for (const isVisible of [true, false]) {
    const columns = changed.filter(column => fits(column) === isVisible);
    if (columns.length) api.setColumnsVisible(columns, isVisible);
  }
}

/** Whether a column is shown is up to the width then, and nothing to keep. */
export function givesWay(column: Column): boolean {
  return describedColumn(column).fitsFrom !== undefined;
}
