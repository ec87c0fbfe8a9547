import { Column, GridApi } from 'ag-grid-community';
import { describedColumn } from './grid-column';

/**
 * Holds at the start what stays in view, as long as the others have to slide: a pinned part makes the control draw each
 * row twice, which nobody shall pay for who sees all columns anyway.
 */
export function pinColumns<Row>(api: GridApi<Row>, gridWidth: number, isRtl: boolean): void {
  const columns = (api.getColumns() ?? []).filter(column => describedColumn(column).staysInView);
  if (!columns.length) return;
  const widths = api.getAllDisplayedColumns().map((column: Column) => column.getActualWidth());
  const isTooWide = widths.reduce((sum, width) => sum + width, 0) > gridWidth;
  const changed = columns.filter(column => column.isPinned() !== isTooWide);
  if (changed.length) api.setColumnsPinned(changed, isTooWide && (isRtl ? 'right' : 'left'));
}
