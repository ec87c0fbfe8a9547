import { CellKeyDownEvent, FullWidthCellKeyDownEvent } from 'ag-grid-community';

const STEPS: Readonly<Record<string, number>> = { ArrowUp: -1, ArrowDown: 1 };

/** Where rows have a handle to be dragged by, Alt and an arrow move the one that has the focus. */
export function moveRow<Row>(event: CellKeyDownEvent<Row> | FullWidthCellKeyDownEvent<Row>): void {
  const { api, data, event: pressed, node } = event;
  const step = pressed instanceof KeyboardEvent && pressed.altKey ? STEPS[pressed.key] : undefined;
  if (!step || !data || node.rowIndex === null || !api.getColumns()?.some(column => column.getColDef().rowDrag)) return;
  const place = node.rowIndex + step;
  if (place < 0 || place >= api.getDisplayedRowCount()) return;
  const isSelected = node.isSelected();
  api.applyTransaction({ remove: [data] });
  const added = api.applyTransaction({ add: [data], addIndex: place })?.add[0];
  added?.setSelected(!!isSelected);
  if ('column' in event) api.setFocusedCell(place, event.column);
}
