import { CellMouseOverEvent } from 'ag-grid-community';
import { textOf } from '@protocol/json';
import { describedColumn } from './grid-column';

/** What a column has to say of a cell beyond its text stands beside the pointer, as everywhere on the page. */
export function tellMore(cell: CellMouseOverEvent): void {
  const target = cell.event?.target;
  const element = target instanceof Element ? target.closest<HTMLElement>('.ag-cell') : null;
  if (element) element.title = textOf(moreOf(cell));
}

function moreOf(cell: CellMouseOverEvent): unknown {
  const { tooltipField, tooltipValueGetter } = describedColumn(cell.column);
  const field = tooltipField && (cell.data as Readonly<Record<string, unknown>> | undefined)?.[tooltipField];
  return field ?? tooltipValueGetter?.({ ...cell, rowIndex: cell.rowIndex ?? undefined, location: 'cell' });
}
