import { GridApi } from 'ag-grid-community';
import { NumberWidths } from './number-widths';

/**
 * Lets columns grow into free room. Where there is none, their names give way first, then numbers that have more room than
 * they need. Columns that don't fit even so slide.
 */
export function fillWidth<Row>(api: GridApi<Row>, numbers: NumberWidths, gridWidth: number): void {
  const columns = api.getAllDisplayedColumns();
  const usual = columns.map(column => numbers.widthOf(column));
  const least = columns.map(column => numbers.leastWidthOf(column));
  const withNames = (widths: readonly number[]) =>
    columns.map((column, index) => Math.max(widths[index] ?? 0, numbers.nameWidth(column)));
  const fitting = [withNames(usual), usual, least].find(widths => sumOf(widths) <= gridWidth);
  const widths = fitting ?? fillView(withNames(least), gridWidth);
  api.sizeColumnsToFit({
    columnLimits: columns.map((column, index) => ({ key: column.getColId(), minWidth: widths[index] })),
  });
}

/** The first columns take all that is in view: half a number is another number. */
export function fillView(widths: readonly number[], gridWidth: number): readonly number[] {
  const found = widths.findIndex((_width, index) => sumOf(widths.slice(0, index + 1)) > gridWidth);
  const shown = found < 0 ? widths.length : found;
  const spare = Math.floor((gridWidth - sumOf(widths.slice(0, shown))) / shown);
  return widths.map((width, index) => (index < shown ? width + spare : width));
}

function sumOf(widths: readonly number[]): number {
  return widths.reduce((sum, width) => sum + width, 0);
}

/** Only widens the columns whose numbers would be cut, and those in which texts are larger than designed. */
export function fitNumbers<Row>(api: GridApi<Row>, numbers: NumberWidths): void {
  const widened = api.getAllDisplayedColumns().flatMap(column => {
    const newWidth = numbers.scale > 1 ? numbers.widthOf(column) : (numbers.numberWidth(column) ?? 0);
    return newWidth > column.getActualWidth() ? { key: column.getColId(), newWidth } : [];
  });
  if (widened.length) api.setColumnWidths(widened);
}
