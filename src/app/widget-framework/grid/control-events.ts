import {
  CellKeyDownEvent,
  ColumnMovedEvent,
  ColumnPinnedEvent,
  ColumnResizedEvent,
  ColumnVisibleEvent,
  FullWidthCellKeyDownEvent,
  GridApi,
} from 'ag-grid-community';
import { givesWay } from './drop-columns';
import type { GridComponent } from './grid.component';
import { ColumnSort } from './grid-inputs';
import { ColumnDragEvent, GridOwner } from './grid-owner';
import { moveRow } from './rows/move-row';
import { groupOf } from './rows/row-group';
import { tellMore } from './tell-more';
import { GROUP_COLUMN } from './prepare-columns';

type ColumnChange<Row> =
  ColumnMovedEvent<Row> | ColumnResizedEvent<Row> | ColumnPinnedEvent<Row> | ColumnVisibleEvent<Row>;

/** The user's own changes of columns; the control's are nothing to keep. */
const USER_SOURCES: ReadonlySet<string> = new Set([
  'api',
  'autosizeColumns',
  'uiColumnDragged',
  'uiColumnMoved',
  'uiColumnResized',
]);

/** Passes on what happens in the control. No listener here redraws a template unless an owner listens too. */
export function listenToControl<Row>(api: GridApi<Row>, grid: GridComponent<Row>): void {
  const rowsChanged = (): void => {
    grid.onViewportChanged();
  };
  const sizesChanged = (): void => {
    grid.updateGridSize();
  };
  const columnsChanged = (event: ColumnChange<Row>): void => {
    onColumnChange(event, grid);
  };
  api.addEventListener('rowClicked', event => {
    if (!groupOf(event.node)) grid.rowClicked.emit(event);
  });
  api.addEventListener('cellClicked', ({ column, node }) => {
    if (column.getColId() === GROUP_COLUMN) grid.toggleGroup(node);
  });
  api.addEventListener('cellKeyDown', event => {
    onKeyDown(event, grid);
    moveRow(event);
  });
  api.addEventListener('cellContextMenu', event => {
    grid.cellRightClicked.emit(event);
    grid.openCellMenu(event);
  });
  api.addEventListener('cellMouseOver', tellMore);
  api.addEventListener('bodyScroll', event => {
    grid.bodyScroll.emit(event);
  });
  api.addEventListener('sortChanged', () => {
    if (api.isDestroyed()) return; // the control tells of most things a moment later
    grid.sortChanged.emit(sortedColumns(api));
    grid.columnStateChange.emit(api.getColumnState());
    grid.onRowsArranged();
  });
  api.addEventListener('rowDataUpdated', () => {
    grid.onRowsArranged();
  });
  api.addEventListener('viewportChanged', rowsChanged);
  api.addEventListener('modelUpdated', rowsChanged);
  api.addEventListener('firstDataRendered', sizesChanged);
  api.addEventListener('gridSizeChanged', sizesChanged);
  api.addEventListener('displayedColumnsChanged', sizesChanged);
  api.addEventListener('columnMoved', columnsChanged);
  api.addEventListener('columnResized', columnsChanged);
  api.addEventListener('columnPinned', columnsChanged);
  api.addEventListener('columnVisible', columnsChanged);
}

function sortedColumns<Row>(api: GridApi<Row>): ColumnSort[] {
  return api
    .getColumnState()
    .filter(({ sort }) => sort)
    .sort((one, other) => (one.sortIndex ?? 0) - (other.sortIndex ?? 0))
    .map(({ colId, sort }) => ({ colId, sort: sort ?? null }));
}

/** Enter does what a click does: on the group, on the button inside the cell, otherwise on the row. */
function onKeyDown<Row>(event: CellKeyDownEvent<Row> | FullWidthCellKeyDownEvent<Row>, grid: GridComponent<Row>): void {
  const { event: pressed, node } = event;
  if (!(pressed instanceof KeyboardEvent) || pressed.key !== 'Enter' || !(pressed.target instanceof Element)) return;
  pressed.preventDefault(); // what has the focus inside the cell would be clicked twice
  const inside = pressed.target.querySelector<HTMLElement>('button, a, input');
  if (groupOf(node)) grid.toggleGroup(node);
  else if (inside) inside.click();
  else if (pressed.target instanceof HTMLElement) pressed.target.click();
}

function onColumnChange<Row>(event: ColumnChange<Row>, grid: GridComponent<Row>): void {
  if (event.api.isDestroyed() || !USER_SOURCES.has(event.source) || ('finished' in event && !event.finished)) return;
  if (event.type === 'columnVisible' && event.columns?.every(givesWay)) return;
  grid.columnStateChange.emit(event.api.getColumnState());
  if (event.source === 'api') return; // other column definitions, as a sort brings them, also set widths anew
  const owner = grid.gridOptions.context?.componentParent;
  if (event.type === 'columnMoved') tellOwner(owner, '_columnMoved', event);
  else if (event.type === 'columnResized') tellOwner(owner, '_columnReSized', event);
}

function tellOwner(
  owner: GridOwner | undefined,
  flag: '_columnMoved' | '_columnReSized',
  event: ColumnDragEvent,
): void {
  if (!owner?.dragStopped) return;
  owner[flag] = true;
  owner.dragStopped(event);
  owner[flag] = false;
}
