import { GridApi } from 'ag-grid-community';
import { NumberWidths } from './number-widths';

/** Lets columns grow into free room; none gets narrower than it is described, or than its longest number. */
export function fillWidth<Row>(api: GridApi<Row>, numbers: NumberWidths): void {
  const columnLimits = api.getAllDisplayedColumns().map(column => {
    const { width, minWidth = width } = column.getColDef();
    return { key: column.getColId(), minWidth: numbers.of(column) ?? minWidth };
  });
  api.sizeColumnsToFit({ columnLimits });
}

/** Only widens the columns whose numbers would be cut. */
export function fitNumbers<Row>(api: GridApi<Row>, numbers: NumberWidths): void {
  const widened = api.getAllDisplayedColumns().flatMap(column => {
    const newWidth = numbers.of(column) ?? 0;
    return newWidth > column.getActualWidth() ? { key: column.getColId(), newWidth } : [];
  });
  if (widened.length) api.setColumnWidths(widened);
}
