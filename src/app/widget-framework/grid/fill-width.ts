import { GridApi } from 'ag-grid-community';
import { NumberWidths } from './number-widths';

/**
 * Lets columns grow into free room. None gets narrower than it is described, unless numbers have room to spare that others
 * need.
 */
export function fillWidth<Row>(api: GridApi<Row>, numbers: NumberWidths, gridWidth: number): void {
  const columns = api.getAllDisplayedColumns();
  const isTight = columns.reduce((sum, column) => sum + numbers.widthOf(column), 0) > gridWidth;
  const columnLimits = columns.map(column => ({
    key: column.getColId(),
    minWidth: isTight ? numbers.leastWidthOf(column) : numbers.widthOf(column),
  }));
  api.sizeColumnsToFit({ columnLimits });
}

/** Only widens the columns whose numbers would be cut. */
export function fitNumbers<Row>(api: GridApi<Row>, numbers: NumberWidths): void {
  const widened = api.getAllDisplayedColumns().flatMap(column => {
    const newWidth = numbers.numberWidth(column) ?? 0;
    return newWidth > column.getActualWidth() ? { key: column.getColId(), newWidth } : [];
  });
  if (widened.length) api.setColumnWidths(widened);
}
