import { SuppressKeyboardEventParams } from 'ag-grid-community';

/**
 * Home and End lead to the ends of the row, with Control to those of the list. The control itself would always go to the
 * first or last row by them; true keeps it from that.
 */
export function goToEnd<Row>({ api, event, node }: SuppressKeyboardEventParams<Row>): boolean {
  const isStart = event.key === 'Home';
  const isTyped = event.target instanceof Element && event.target.matches('input');
  if ((!isStart && event.key !== 'End') || event.altKey || isTyped) return false;
  const column = api.getAllDisplayedColumns().at(isStart ? 0 : -1);
  if (event.type !== 'keydown' || !column || node.rowIndex === null) return true;
  event.preventDefault(); // or the list scrolls
  const isWholeList = event.ctrlKey || event.metaKey;
  const endOfList = isStart ? 0 : api.getDisplayedRowCount() - 1;
  const row = isWholeList ? endOfList : node.rowIndex;
  if (isWholeList) api.ensureIndexVisible(row);
  api.ensureColumnVisible(column);
  api.setFocusedCell(row, column, isWholeList ? null : node.rowPinned);
  return true;
}
