import { GridApi, IRowNode } from 'ag-grid-community';
import { leavesOf } from './row-group';

/** Redraws rows whose data changed in place, many changes at a time. */
export class RowRefresh<Row> {
  private readonly keys = new Set<string>();
  private readonly rows = new Set<unknown>();
  private timer: ReturnType<typeof setTimeout> | undefined;

  constructor(private readonly grid: { readonly api: GridApi<Row> | undefined; readonly viewUpdateInterval: number }) {}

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

    if (api.getColumnState().some(({ sort }) => sort)) api.refreshClientSideRowModel('sort');
    const total = api.getPinnedBottomRow(0);
    api.refreshCells({ rowNodes: total ? [...changed, total] : changed });
  }

  private isWaiting(row: Row): boolean {
    return this.rows.has(row) || this.keys.has((row as { readonly exgStock?: string }).exgStock ?? '');
  }
}
