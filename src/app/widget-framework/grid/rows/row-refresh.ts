import { GridApi, IRowNode } from 'ag-grid-community';
import { leavesOf } from './row-group';

export interface RefreshedGrid<Row> {
  readonly api: GridApi<Row> | undefined;
  readonly viewUpdateInterval: number;
  /** The cell on which the keyboard stands. */
  readonly focusedElement: HTMLElement | null;
}

/** A row that shows several entities, such as a call and a put, is redrawn when one of them has changed. */
export interface RowOfEntities {
  readonly shownEntities: readonly object[];
}

/** Redraws rows whose data changed in place, many changes at a time. */
export class RowRefresh<Row> {
  private readonly keys = new Set<string>();
  private readonly rows = new Set<unknown>();
  private timer: ReturnType<typeof setTimeout> | undefined;

  constructor(private readonly grid: RefreshedGrid<Row>) {}

  addKey(exgStock: string): void {
    this.keys.add(exgStock);
    this.schedule();
  }

  addRows(rows: Iterable<unknown>): void {
    for (const row of rows) this.rows.add(row);
    this.schedule();
  }

  stop(): void {
    clearTimeout(this.timer);
  }

  private schedule(): void {
    this.timer ??= setTimeout(() => {
      this.timer = undefined;
      if (this.grid.api) this.refresh(this.grid.api);
    }, this.grid.viewUpdateInterval);
  }

  /** Rows out of sight count too: sorting may bring them into view. */
  private refresh(api: GridApi<Row>): void {
    const changed: IRowNode<Row>[] = [];
    api.forEachNode(node => {
      if (leavesOf(node).some(row => this.isWaiting(row))) changed.push(node);
    });
    this.keys.clear();
    this.rows.clear();
    if (!changed.length) return;

    if (api.getColumnState().some(({ sort }) => sort)) this.sort(api);
    const total = api.getPinnedBottomRow(0);
    api.refreshCells({ rowNodes: total ? [...changed, total] : changed });
  }

  /**
   * The focus goes with its row, and is gone when that leaves the view. The control would leave it in its place, where
   * Enter reaches another symbol.
   */
  private sort(api: GridApi<Row>): void {
    const element = this.grid.focusedElement;
    const focused = element && api.getFocusedCell();
    const node = focused && !focused.rowPinned ? api.getDisplayedRowAtIndex(focused.rowIndex) : undefined;
    if (node) api.clearFocusedCell();
    api.refreshClientSideRowModel('sort');
    if (!element?.isConnected || !focused || typeof node?.rowIndex !== 'number') return;

    element.focus = () => undefined; // it has the focus still: asked again, the list would scroll to it
    api.setFocusedCell(node.rowIndex, focused.column);
    Reflect.deleteProperty(element, 'focus');
  }

  private isWaiting(row: Row): boolean {
    const { exgStock = '', shownEntities = [] } = row as Partial<RowOfEntities & { readonly exgStock: string }>;
    return this.rows.has(row) || this.keys.has(exgStock) || shownEntities.some(entity => this.rows.has(entity));
  }
}
