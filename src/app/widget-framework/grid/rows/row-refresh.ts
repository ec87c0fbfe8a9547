import { GridApi, IRowNode } from 'ag-grid-community';
import { keepRow } from './keep-row';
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

    if (api.getColumnState().some(({ sort }) => sort)) {
      keepRow({ api, element: this.grid.focusedElement }, () => {
        api.refreshClientSideRowModel('sort');
      });
    }
    const total = api.getPinnedBottomRow(0);
    api.refreshCells({ rowNodes: total ? [...changed, total] : changed });
  }

  private isWaiting(row: Row): boolean {
    const { exgStock = '', shownEntities = [] } = row as Partial<RowOfEntities & { readonly exgStock: string }>;
    return this.rows.has(row) || this.keys.has(exgStock) || shownEntities.some(entity => this.rows.has(entity));
  }
}
