import { GridApi, IRowNode } from 'ag-grid-community';
import { Frames } from '@app/core/platform/browser';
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

/** Slower machines draw no more between two frames. */
const ROWS_A_FRAME = 8;

/** Redraws rows whose data changed in place, many changes at a time. */
export class RowRefresh<Row> {
  private readonly keys = new Set<string>();
  private readonly rows = new Set<unknown>();
  /** Drawn in this order, each as it is by then. */
  private readonly undrawn = new Set<IRowNode<Row>>();
  private timer: ReturnType<typeof setTimeout> | undefined;
  private cancelFrame: (() => void) | undefined;

  constructor(
    private readonly grid: RefreshedGrid<Row>,
    private readonly frames: Frames,
  ) {}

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
    this.cancelFrame?.();
  }

  private schedule(): void {
    this.timer ??= setTimeout(() => {
      this.timer = undefined;
      if (this.grid.api) this.refresh(this.grid.api);
    }, this.grid.viewUpdateInterval);
  }

  /** Rows out of sight count too: sorting may bring them into view. */
  private refresh(api: GridApi<Row>): void {
    const changed = new Set<IRowNode<Row>>();
    api.forEachNode(node => {
      if (leavesOf(node).some(row => this.isWaiting(row))) changed.add(node);
    });
    this.keys.clear();
    this.rows.clear();
    if (!changed.size) return;

    if (api.getColumnState().some(({ sort }) => sort)) {
      keepRow({ api, element: this.grid.focusedElement }, () => {
        api.refreshClientSideRowModel('sort');
      });
    }
    for (const node of api.getRenderedNodes()) if (changed.has(node)) this.undrawn.add(node);
    const total: IRowNode<Row> | undefined = api.getPinnedBottomRow(0);
    if (total) this.undrawn.add(total);
    if (!this.cancelFrame) this.drawInNextFrame();
  }

  private drawInNextFrame(): void {
    this.cancelFrame = this.frames.next(() => {
      this.cancelFrame = undefined;
      const rowNodes = [...this.undrawn].slice(0, ROWS_A_FRAME);
      for (const node of rowNodes) this.undrawn.delete(node);
      this.grid.api?.refreshCells({ rowNodes });
      if (this.undrawn.size) this.drawInNextFrame();
    });
  }

  private isWaiting(row: Row): boolean {
    const { exgStock = '', shownEntities = [] } = row as Partial<RowOfEntities & { readonly exgStock: string }>;
    return this.rows.has(row) || this.keys.has(exgStock) || shownEntities.some(entity => this.rows.has(entity));
  }
}
