import { Column, GridApi } from 'ag-grid-community';

/**
 * Sorts or exchanges rows. The focus goes with its row, and is gone when that leaves the view: the control would leave it
 * in its place, where the next key reaches another symbol or order. What stands in place of a row that goes gets it.
 */
export function keepRow<Row>(
  { api, element }: { readonly api: GridApi<Row>; readonly element: HTMLElement | null },
  change: () => void,
  stays: (row: Row | undefined) => boolean = () => true,
): void {
  const focused = element && api.getFocusedCell();
  const node = focused && !focused.rowPinned ? api.getDisplayedRowAtIndex(focused.rowIndex) : undefined;
  const isKept = !!node && stays(node.data);
  if (isKept) api.clearFocusedCell();
  change();
  if (!isKept || !element?.isConnected || !focused || typeof node.rowIndex !== 'number') return;

  noteFocus(api, element, node.rowIndex, focused.column);
}

/** Tells the control in which cell the focus is. */
export function noteFocus<Row>(api: GridApi<Row>, cell: HTMLElement, rowIndex: number, column: Column | string): void {
  const node = api.getDisplayedRowAtIndex(rowIndex);
  const isSelectable = !!node?.selectable;
  cell.focus = () => undefined; // it has the focus still: asked again, the list would scroll to it
  if (node) node.selectable = false; // or screen readers hear each time how to select the row
  api.setFocusedCell(rowIndex, column);
  if (node) node.selectable = isSelectable;
  Reflect.deleteProperty(cell, 'focus');
}
