/*
 * Shows a running list of trades from one source, either an exchange or a watchlist. The chosen
 * source is followed while the widget is in view: trades known to the store are shown first, then
 * updates come in through take. A whole list replaces what is held, while single trades gather in
 * arrived until the next frame or until 50 of them wait. From held, which ignores the filter,
 * showTrades derives the shown rows, so a new filter needs no new request. The lists held, shown
 * and the rows of the grid have to change together.
 */
import { Component, computed, inject, signal, untracked, viewChild } from '@angular/core';
import { filter, forkJoin, take } from 'rxjs';
import { ExchangeFeature } from '@protocol/codes/market-data';
import { symbolKey } from '@protocol/price/symbol-key';
import { WidgetTypes } from '@app/config/views/widget-types';
import { FrameBatch } from '@app/core/live/frame-batch';
import { SharedWatchlists } from '@app/core/preferences/shared-watchlists.service';
import { CLOCK } from '@app/core/platform/browser';
import { ThemeService } from '@app/core/theme/theme.service';
import { PageClock } from '@app/stores/market-data/price-helper/page-clock.service';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { isKnownText } from '@app/stores/market-data/quotes/unset-values';
import { TimeAndSalesDataStore, TradeUpdate } from '@app/stores/market-data/trades/time-and-sales-data-store';
import { TimeAndSalesEntity } from '@app/stores/market-data/trades/time-and-sales-entity';
import { GridColumn } from '@app/widget-framework/grid/grid-column';
import { GridComponent } from '@app/widget-framework/grid/grid.component';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';
import { keepFocus } from '@app/widget-framework/shared-controls/keep-focus';
import { SelectFieldComponent } from '@app/widget-framework/shared-controls/select-field.component';
import { NoDataAvailableComponent } from '@app/widget-framework/data-state/no-data-available.component';
import { SymbolPopups } from '@app/widget-framework/symbol-popups/symbol-popups.service';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';
import { whileInView } from '@app/widget-framework/widget/while-in-view';
import { newestFirst } from './newest-first';
import { fullMarketColumns } from './time-and-sales-columns';
import { TradeFilter, everyTrade, hidesTrades, markSuccessive, passes } from './trade-filter';
import { TradeFilterFormComponent } from './trade-filter-form.component';
import { TradeSource, pairOf, symbolsOf, takeTrades } from './trade-source';

/**
 * Limits both the held and the shown trades; what goes beyond it is cut from the old end.
 */
const MOST_TRADES = 2000;
/**
 * Bounds how many trades can pile up while no frame comes.
 */
const MOST_WAITING = 50;
/** Begins the ids of watchlists: an exchange may have the same number. */
const WATCHLIST = 'list-';

/**
 * The lists are replaced and not altered, but the trades in them are shared objects:
 * isSuccessiveTransaction is written on them in place.
 */
type Trades = readonly TimeAndSalesEntity[];

/** The trades of a whole market, or of all symbols of a watchlist, as they happen: the newest on top. */
@Component({
  selector: 'app-full-market-time-and-sales',
  imports: [
    GridComponent,
    IconButtonComponent,
    NoDataAvailableComponent,
    SelectFieldComponent,
    TradeFilterFormComponent,
    WIDGET_FRAME,
  ],
  templateUrl: './full-market-time-and-sales.component.html',
  styleUrl: './full-market-time-and-sales.component.scss',
})
export class FullMarketTimeAndSalesComponent extends BaseWidgetComponent {
  private readonly clock = inject(CLOCK);
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly frameBatch = inject(FrameBatch);
  private readonly pageClock = inject(PageClock);
  private readonly priceHelperService = inject(PriceHelperService);
  private readonly sharedWatchlists = inject(SharedWatchlists);
  private readonly symbolPopups = inject(SymbolPopups);
  private readonly themeService = inject(ThemeService);
  private readonly timeAndSalesDataStore = inject(TimeAndSalesDataStore);
  /**
   * Undefined until the grid is rendered, hence the optional calls. The lists are kept up to date
   * meanwhile, and showTrades hands them over later.
   */
  private readonly grid = viewChild<GridComponent<TimeAndSalesEntity>>(GridComponent);
  /** Every trade of the source, shown or not, newest first. */
  private held: Trades = [];
  /** What the grid shows of them. */
  private shown: Trades = [];
  /** Trades since the last frame, newest first. */
  private arrived: TimeAndSalesEntity[] = [];

  protected readonly rowHeight = 26;
  protected readonly defaultColDef = { resizable: true };
  protected readonly gridOptions = {
    context: { componentParent: this },
    // The class is settled when a row is drawn. A mark that changes afterwards stays unseen until
    // the row is drawn again, which is what redraw is for.
    getRowClass: ({ data }: { readonly data?: TimeAndSalesEntity }) => {
      if (!data?.isSuccessiveTransaction) return undefined;
      return this.themeService.isDarkTheme() ? 'full-market-dark' : 'full-market-light';
    },
  };
  protected readonly isLoading = signal(true);
  protected readonly showFilterContent = signal(false);
  protected readonly filter = signal(everyTrade);
  /**
   * Undefined until the user picks a source; until then the default exchange counts.
   */
  private readonly chosenId = signal<string | undefined>(undefined);

  /**
   * Exchanges come first, then the watchlists. A list without symbols is left out, as there would
   * be nothing to follow. The list with id 1 becomes "list-1".
   */
  protected readonly sources = computed((): readonly TradeSource[] => {
    const exchanges = this.userState.defaultExchangeList.map(code => this.marketOf(code));
    const watchlists = this.sharedWatchlists.getGeneralLists();
    return [
      ...exchanges,
      ...watchlists.flatMap(({ id, watchListName: name, symbols = [] }) => {
        return symbols.length ? [{ id: `${WATCHLIST}${id}`, name, description: this.texts.WATCHLIST, symbols }] : [];
      }),
    ];
  });
  protected readonly choices = computed(() =>
    this.sources().map(({ id, name, description, flag }) => ({ value: id, viewValue: name, note: description, flag })),
  );
  protected readonly selected = computed(() => {
    const sources = this.sources();
    const wanted = this.chosenId() ?? this.userState.defaultExchange;
    // Falls back to the first source when the wanted one is gone, for example a watchlist that has
    // lost its last symbol. Without any source the result is undefined.
    return sources.find(({ id }) => id === wanted) ?? sources[0];
  });
  /** The same, but it doesn't change with the names of the source. */
  private readonly followed = computed(() => this.selected(), {
    // Symbols are compared by their joined text, so a new array with the same content keeps the
    // subscription, while an added, removed or moved symbol starts a new one.
    equal: (one, other) => one?.id === other?.id && String(one?.symbols) === String(other?.symbols),
  });
  /** Why there are no trades to show; undefined where there are. */
  protected readonly noDataMessage = computed(() => {
    const source = this.selected();
    // A list has no single market that could rule trades out, so it gets no message.
    if (!source || source.symbols) return undefined;
    // The result is not used. The call ties this computation to the values of the exchange, so
    // that the message is worked out again when they change.
    this.exchangeDataStore.getOrAddExchange(source.id).live();
    return this.priceHelperService.getWidgetNoDataMessage(source.id, ExchangeFeature.TimeAndSales);
  });
  /** Trades happen by the clock of their market; those of a list, which may have several, by that of the page. */
  protected readonly columns = computed((): readonly GridColumn<TimeAndSalesEntity>[] => {
    const [source, { exchangeCode }] = [this.selected(), this.pageClock];
    // Stays empty for a list, and trim then leaves the bare word for time as the header.
    const zone = source && !source.symbols ? this.pageClock.zoneOf(source.id) : '';
    const ofPage = ({ value }: { readonly value?: string | null }) =>
      this.priceHelperService.formatTimeByExchange(value ?? '', exchangeCode);
    return fullMarketColumns.map(column => {
      // Other columns pass through as they are; the time column is copied, so the shared
      // definitions keep their values.
      if (column.lanKey !== 'TIME') return column;
      const headerName = `${this.texts.TIME} ${zone}`.trim();
      // For a market there is nothing to spread here, and the column keeps the formatter it came
      // with.
      return { ...column, headerName, ...(source?.symbols && { valueFormatter: ofPage }) };
    });
  });
  protected readonly isFiltered = computed(() => hidesTrades(this.filter()));

  constructor() {
    super();
    keepFocus(this.showFilterContent, 'button[aria-expanded]');
    // Reading followed and noDataMessage here makes a change of either end the current
    // subscription and start over. Where a message explains the missing trades, nothing is asked
    // for.
    whileInView(release => {
      const source = this.followed();
      if (!source || this.noDataMessage() !== undefined) return;
      // Subscribing also draws the rows and so reads the filter. Without untracked, each new
      // filter would count as a change of source and ask for the trades again.
      release(untracked(() => this.subscribeForLatestTimeAndSale(source)));
    });
  }

  protected override onViewAppear(): void {
    // Flushes without a waiting trade are passed over; addArrived would otherwise end the loading
    // state although nothing came.
    this.untilHidden(
      this.frameBatch.flushed.pipe(filter(() => this.arrived.length > 0)).subscribe(() => {
        this.addArrived();
      }),
    );
  }

  protected onSelectedExchangeChange(id: string): void {
    this.chosenId.set(id);
  }

  protected onAddFilter(filter: TradeFilter): void {
    // The filter has to be set before showTrades, which reads it. The rows come from held, so
    // trades hidden until now return at once.
    this.filter.set(filter);
    this.showFilterContent.set(false);
    this.showTrades();
  }

  protected openChart(trade: TimeAndSalesEntity | undefined): void {
    if (!trade) return;
    const { exchangeCode, symbolCode } = trade;
    this.symbolPopups.openView(WidgetTypes.Chart, this.exchangeDataStore.getOrAddStock([exchangeCode, symbolCode]));
  }

  /** The grid may stand later than the first trades. */
  protected showTrades(): void {
    const filter = this.filter();
    // Starts from held and not from the last shown rows, or trades hidden by the former filter
    // would be lost.
    this.shown = this.held.filter(trade => passes(trade, filter));
    // Marks are set after filtering, so neighbours are judged by the rows that remain. Without the
    // option the marks are cleared, because the trades still carry those of an earlier filter.
    if (filter.successiveTransactions) markSuccessive(this.shown);
    else for (const trade of this.shown) trade.isSuccessiveTransaction = false;
    this.grid()?.setRowData(this.shown);
  }

  private marketOf(code: string): TradeSource {
    // An exchange with a known long name shows that, with its code as the description. One without
    // shows the code as its name and no description. The id stays the plain code, by which the
    // exchange is looked up.
    const { dispExgCode, longDesc, cssCountryCode } = this.exchangeDataStore.getOrAddExchange(code).live();
    const shownCode = isKnownText(dispExgCode) ? dispExgCode : code;
    const named = isKnownText(longDesc)
      ? { name: longDesc, description: shownCode }
      : { name: shownCode, description: '' };
    return { id: code, ...named, flag: cssCountryCode };
  }

  /**
   * The order matters: known trades are shown, then the listeners are set, and the trades are
   * requested last, so that an answer given at once is not missed. The returned function undoes
   * both listeners and request.
   */
  private subscribeForLatestTimeAndSale(source: TradeSource): () => void {
    const { timeAndSalesDataStore: store } = this;
    const pair = pairOf(source);
    const known = store.fullMarketTimeAndSalesData.get(symbolKey(...pair)) ?? [];
    this.isLoading.set(!known.length);
    // A copy, so that later changes to the array of the store do not reach the held trades.
    this.hold([...known]);
    const updates = store.getLatestTradeEntitySubscription(pair).subscribe(update => {
      this.take(update);
    });
    // One first update per symbol is enough. forkJoin emits when each of them has answered, and
    // not at all for an empty array; loading then ends with the first trades.
    const answers = symbolsOf(source).map(symbol => store.getLatestTradeEntitySubscription(symbol).pipe(take(1)));
    updates.add(
      forkJoin(answers).subscribe(() => {
        this.isLoading.set(false); // perhaps none of them has been traded
      }),
    );
    const release = takeTrades(store, source);
    return () => {
      // The listeners go first, so nothing that the release sets off can reach the widget.
      updates.unsubscribe();
      release();
    };
  }

  private take({ entity }: TradeUpdate): void {
    // A list stands for everything known so far and replaces the held trades; a single trade waits
    // for the frame.
    if (Array.isArray(entity)) {
      this.isLoading.set(false);
      this.hold(entity as Trades);
      return;
    }
    this.arrived.unshift(entity as TimeAndSalesEntity);
    this.frameBatch.add(entity as TimeAndSalesEntity);
    // Testing for equality is enough: the length grows by one at a time, and addArrived empties
    // the array.
    if (this.arrived.length === MOST_WAITING) this.addArrived();
  }

  private hold(trades: Trades): void {
    // On a change of source, trades still waiting here would otherwise land on top of the new list
    // with the next flush.
    this.arrived = [];
    this.held = trades;
    this.showTrades();
  }

  private addArrived(): void {
    // splice empties the array and hands its content over, so a flush that follows does not add
    // the same trades twice.
    const arrived = this.arrived.splice(0);
    this.isLoading.set(false);
    // With 1990 held and 50 arrived, the 40 oldest of 2040 are dropped. Trades that the filter
    // hides count as well.
    this.held = [...arrived, ...this.held].slice(0, MOST_TRADES);
    // Of the symbols of a list each brings its earlier trades by itself.
    if (arrived.some(({ isSnapshotFrame }) => isSnapshotFrame)) {
      // Sorts by age and not by time alone. With now at 09:30, trades of 09:00, 08:00 and 23:59
      // keep this order, as the last is taken for one of the day before. All rows are set anew,
      // since earlier trades may belong anywhere between the others.
      this.hold(newestFirst(this.held, this.clock.now()));
      return;
    }
    const filter = this.filter();
    this.addToGrid(arrived.filter(trade => passes(trade, filter)));
  }

  private addToGrid(added: Trades): void {
    const [before] = this.shown;
    const all = [...added, ...this.shown];
    // Has to be read before markSuccessive, which can change the mark of the row that was on top.
    const wasMarked = before?.isSuccessiveTransaction;
    if (this.filter().successiveTransactions) markSuccessive(added, before);
    this.shown = all.slice(0, MOST_TRADES);
    this.grid()?.updateRows(added, false, 0);
    // The grid must lose the same rows as shown: 1999 rows and 3 new ones make 2002, so the last
    // two are removed.
    if (all.length > MOST_TRADES) this.grid()?.updateRows(all.slice(MOST_TRADES), true);
    // Only the former top row can have gained a new neighbour, so no other old row needs a look,
    // and it is drawn again only if its mark changed.
    if (before && before.isSuccessiveTransaction !== wasMarked) this.redraw(before);
  }

  private redraw(trade: TimeAndSalesEntity): void {
    const { api } = this.grid() ?? {};
    // The row is found by the identity of its trade, not by a key.
    api?.forEachNode(node => {
      if (node.data === trade) api.redrawRows({ rowNodes: [node] });
    });
  }
}
