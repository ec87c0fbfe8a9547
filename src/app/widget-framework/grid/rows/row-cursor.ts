import { GridApi, IRowNode } from 'ag-grid-community';
import { SymbolPair, isSameSymbol } from '@protocol/price/symbol-key';
import { CentralizedConfigDataService } from '@app/core/navigation/centralized-config-data.service';
import { symbolOf } from '@app/widget-framework/widget/symbol-of';
import { noteFocus } from './keep-row';
import { rowOf } from './row-group';

const MARK = 'has-cursor';

/**
 * Where the user is in a grid: in the row to which his keys have led him, or on which he has clicked last. The keys of
 * the frame act on its symbol, and so that row alone is marked. When they act on another one, as after a search, cursor
 * and focus go to its row, or out of the rows. A row that has taken the place of his, as an amended order does, is his.
 */
export class RowCursor<Row> {
  private rowId = '';
  /** He is in a row whose data are on their way. */
  private isAwaited = false;

  constructor(
    private readonly element: HTMLElement,
    private readonly api: () => GridApi<Row> | undefined,
    private readonly frame: CentralizedConfigDataService,
    /** Identity of the row whose place this one has taken. */
    private readonly formerIdOf: (row: Row) => string | undefined,
  ) {}

  listen(signal: AbortSignal): void {
    const { element } = this;
    element.addEventListener(
      'mousedown',
      ({ target }) => {
        this.pointAt(rowIdOf(target));
      },
      { signal },
    );
    element.addEventListener(
      'focusin',
      ({ target, relatedTarget }) => {
        if (this.isReplaced()) return; // the grid gives the focus to the next row, until `follow` leads it on
        this.takePlace(target);
        // A focus that comes back from a window that was closed, or on its way through the page, is no choice of his,
        // unlike one that begins a page.
        const isChoice =
          relatedTarget instanceof Element
            ? !relatedTarget.closest('.cdk-overlay-container, .ag-tab-guard')
            : !this.frame.isSymbolChosen;
        if (isChoice) this.pointAt(rowIdOf(target));
        else this.follow();
        this.isAwaited = isChoice && !rowIdOf(target);
      },
      { signal },
    );
    element.addEventListener(
      'focusout',
      () => {
        this.mark();
      },
      { signal },
    );
  }

  /** The keys act on another symbol than before, or the rows have changed; the one that had the focus may have gone. */
  follow(hadFocus = false): void {
    const api = this.api();
    const focused = rowIdOf(this.element.querySelector('.ag-row:focus-within'));
    // Also while a window has the focus: it comes back to the row that stands for his by then.
    if (api && this.isReplaced()) this.rowId = this.successor(api)?.id ?? this.rowId;
    if (api && (focused || hadFocus)) this.keepFocus(api, focused);
    this.mark();
  }

  /** He comes back into the list: to the row on which the keys act, or else to the headers, where he has entered it. */
  enter(): boolean {
    const api = this.api();
    const own = api?.getRowNode(this.rowId);
    const symbol = symbolOf(rowOf(own));
    const isOwn = !!own && (!symbol || this.isKeySymbol(symbol));
    return !!api && this.goTo(api, isOwn ? own : this.rowOfKeySymbol(api));
  }

  /** Rows have come into view, or their data. */
  onRows(): void {
    const focused = this.isAwaited && rowIdOf(this.element.querySelector('.ag-row:focus-within'));
    if (focused) {
      this.isAwaited = false;
      this.pointAt(focused);
    } else this.mark();
  }

  mark(): void {
    for (const row of this.element.querySelectorAll('.ag-row')) {
      row.classList.toggle(MARK, this.isMarked(row));
    }
  }

  /** The control knows places, not rows: since the focus was in one of its cells last, another row may have come there. */
  private takePlace(target: EventTarget | null): void {
    const cell = target instanceof Element ? target.closest<HTMLElement>('.ag-cell') : null;
    const api = this.api();
    const { rowIndex } = api?.getRowNode(rowIdOf(cell) ?? '') ?? {};
    const columnId = cell?.getAttribute('col-id');
    if (!api || !cell || !columnId || typeof rowIndex !== 'number') return;
    const known = api.getFocusedCell();
    if (known?.rowIndex !== rowIndex || known.column.getColId() !== columnId) noteFocus(api, cell, rowIndex, columnId);
  }

  private pointAt(rowId: string | undefined): void {
    if (!rowId) return;
    this.rowId = rowId;
    const row = rowOf(this.api()?.getRowNode(rowId));
    const [exchangeCode, symbolCode] = symbolOf(row) ?? [];
    this.frame.activeStockEntity = exchangeCode && symbolCode ? { exchangeCode, symbolCode, row } : null;
    this.mark();
  }

  private keepFocus(api: GridApi<Row>, focused = ''): void {
    const symbol = this.symbolOfRow(focused);
    const isLost = !!symbol && !this.isKeySymbol(symbol);
    const own = api.getRowNode(this.rowId);
    // The grid itself gives the focus to whatever stands where his row has been.
    if (own && own.id !== focused && this.isKeySymbol(symbolOf(rowOf(own)))) this.goTo(api, own);
    else if (isLost) this.goTo(api, this.rowOfKeySymbol(api));
    else if (!own && focused) this.rowId = focused;
  }

  private isReplaced(): boolean {
    const api = this.api();
    return !!api && !!this.rowId && !api.getRowNode(this.rowId) && !!this.successor(api);
  }

  private successor(api: GridApi<Row>): IRowNode<Row> | undefined {
    let found: IRowNode<Row> | undefined;
    api.forEachNode(node => {
      if (this.rowId && node.data && this.formerIdOf(node.data) === this.rowId) found = node;
    });
    return found;
  }

  private goTo(api: GridApi<Row>, next: IRowNode<Row> | undefined): boolean {
    const column = api.getFocusedCell()?.column ?? api.getAllDisplayedColumns()[0];
    if (!column) return false;
    if (typeof next?.rowIndex !== 'number') {
      api.setFocusedHeader(column);
      return true;
    }
    api.ensureNodeVisible(next);
    api.setFocusedCell(next.rowIndex, column);
    return true;
  }

  private rowOfKeySymbol(api: GridApi<Row>): IRowNode<Row> | undefined {
    let found: IRowNode<Row> | undefined;
    api.forEachNode(node => {
      if (!found && node.displayed && this.isKeySymbol(symbolOf(rowOf(node)))) found = node;
    });
    return found;
  }

  private isMarked(row: Element): boolean {
    const rowId = row.getAttribute('row-id') ?? '';
    const isChosen = rowId === this.rowId || row.classList.contains('ag-row-selected');
    const symbol = isChosen ? this.symbolOfRow(rowId) : undefined;
    return symbol ? this.isKeySymbol(symbol) : isChosen && row.contains(row.ownerDocument.activeElement);
  }

  private symbolOfRow(rowId: string): SymbolPair | undefined {
    return symbolOf(rowOf(this.api()?.getRowNode(rowId)));
  }

  private isKeySymbol(symbol: SymbolPair | undefined): boolean {
    const active = this.frame.symbolOfKeys;
    return !!active && isSameSymbol(symbol, [active.exchangeCode, active.symbolCode]);
  }
}

function rowIdOf(target: EventTarget | null): string | undefined {
  const row = target instanceof Element ? target.closest('[row-id]') : null;
  return row?.getAttribute('row-id') ?? undefined;
}
