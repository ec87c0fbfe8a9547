/*
 * Follows the trades of the chosen symbol and keeps the newest 500 in the grid. A change of symbol
 * clears the rows at once, but the feed is asked only after a pause, when follow shows what the
 * store knows, listens for updates and switches the feed on. Lists replace the rows; single trades
 * wait in arrived for the next frame. What belongs to one symbol is registered with
 * untilNextSymbol, so that it ends before the next one takes over.
 */
import { Component, computed, inject, signal, viewChild } from '@angular/core';
import { filter, timer } from 'rxjs';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { ExchangeFeature } from '@protocol/codes/market-data';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { SymbolPair } from '@protocol/price/symbol-key';
import { TimeIntervals } from '@app/config/time-intervals';
import { isSpot } from '@app/core/formatting/instrument-type';
import { FrameBatch } from '@app/core/live/frame-batch';
import { PageClock } from '@app/stores/market-data/price-helper/page-clock.service';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { isKnownText } from '@app/stores/market-data/quotes/unset-values';
import { TimeAndSalesDataStore, TradeUpdate } from '@app/stores/market-data/trades/time-and-sales-data-store';
import { TimeAndSalesEntity } from '@app/stores/market-data/trades/time-and-sales-entity';
import { FlagComponent } from '@app/widget-framework/cells/images/flag.component';
import { GridColumn } from '@app/widget-framework/grid/grid-column';
import { GridComponent } from '@app/widget-framework/grid/grid.component';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';
import { DelayedChipComponent } from '@app/widget-framework/price-age/delayed-chip.component';
import { DataStateComponent } from '@app/widget-framework/data-state/data-state.component';
import { NoDataAvailableComponent } from '@app/widget-framework/data-state/no-data-available.component';
import { pairFlags } from '@app/widget-framework/symbol-header/pair-flags';
import { WidgetSymbolSearchComponent } from '@app/widget-framework/symbol-search-field/widget-symbol-search.component';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';
import { followSymbol } from '@app/widget-framework/widget/follow-symbol';
import { WidgetModeComponent } from '@app/widget-framework/widget/widget-mode.component';
import { timeAndSalesColumns } from './time-and-sales-columns';

/**
 * Also tells in take whether a list is already full, not just how many rows are kept.
 */
const MOST_ROWS = 500;

type Trades = readonly TimeAndSalesEntity[];

/** The trades of a symbol, the newest on top. */
@Component({
  selector: 'app-time-and-sales',
  imports: [
    DelayedChipComponent,
    FlagComponent,
    GridComponent,
    IconButtonComponent,
    DataStateComponent,
    NoDataAvailableComponent,
    WIDGET_FRAME,
    WidgetSymbolSearchComponent,
  ],
  templateUrl: './time-and-sales.component.html',
  styles: `
    .search {
      flex: 0 1 120px;
      min-width: 72px;
    }
  `,
})
export class TimeAndSalesComponent extends WidgetModeComponent {
  static readonly gridColumnDefinitions = timeAndSalesColumns;

  readonly windowType = ExchangeFeature.TimeAndSales;

  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly frameBatch = inject(FrameBatch);
  private readonly pageClock = inject(PageClock);
  private readonly priceHelperService = inject(PriceHelperService);
  private readonly timeAndSalesDataStore = inject(TimeAndSalesDataStore);
  private readonly grid = viewChild<GridComponent<TimeAndSalesEntity>>(GridComponent);
  /** What the grid shows, newest first. */
  private rows: Trades = [];
  /** Trades since the last frame, newest first. */
  private arrived: TimeAndSalesEntity[] = [];

  protected readonly rowHeight = 26;
  protected readonly gridOptions = { context: { componentParent: this } };
  protected readonly defaultColDef = { menuTabs: [], resizable: true };
  /**
   * Off during the pause after a change of symbol, so that followSymbol has no feed to ask for
   * until follow sets it.
   */
  private readonly isFollowed = signal(false);
  protected readonly symbolObj = followSymbol({
    feeds: () => (this.isFollowed() ? [PriceMessageTypes.TimeAndSalesSymbol] : []),
  });
  protected readonly isLoading = signal(false);
  protected readonly isBackLogBtnDisabled = signal(false);

  protected readonly exgObj = computed(() => {
    const stock = this.symbolObj();
    return stock && this.exchangeDataStore.getOrAddExchange(stock.exchangeCode);
  });
  /** Earlier trades are kept for the user's own market only. */
  protected readonly isDefaultMarket = computed(() => !!this.exgObj()?.live().isDefaultMarket);
  /** Why there are no trades to show; undefined where there are. */
  protected readonly noDataMessage = computed(() => {
    // Without a symbol there is no exchange code, and so no message either.
    const exchangeCode = this.exgObj()?.live().exchangeCode;
    return exchangeCode && this.priceHelperService.getWidgetNoDataMessage(exchangeCode, this.windowType);
  });
  protected readonly name = computed(() => {
    const shortDesc = this.symbolObj()?.live().shortDesc;
    return isKnownText(shortDesc) ? shortDesc : '';
  });
  protected readonly forexFlags = computed((): readonly string[] => {
    const stock = this.symbolObj()?.live();
    const isPair = stock?.assetClass === AssetClassTypes.Forex;
    // Flags are looked up for currency pairs only; other instruments get an empty list.
    return isPair ? pairFlags(stock.symbolCode, this.priceHelperService) : [];
  });
  private readonly isSpotSymbol = computed(() => isSpot(this.symbolObj()?.live() ?? {}));
  /** Trades happen by the clock of their market. */
  private readonly timeHeader = computed(() => {
    const { exchangeCode = '' } = this.symbolObj() ?? {};
    // Without a symbol the zone is empty, and trim leaves the bare word for time.
    return `${this.texts.TIME} ${exchangeCode && this.pageClock.zoneOf(exchangeCode)}`.trim();
  });
  protected readonly timeAndSalesColms = computed((): readonly GridColumn<TimeAndSalesEntity>[] => {
    const { columnDefs, columnDefsMob, columnDefsSpot } = timeAndSalesColumns;
    const headers = { TIME: this.timeHeader(), ...(this.isMobileDevice && { SPLITS: '#' }) };
    // Spot comes first, so a spot symbol has the same columns on a mobile device as elsewhere.
    const columns = this.isSpotSymbol() ? columnDefsSpot : this.isMobileDevice ? columnDefsMob : columnDefs;
    // Columns are copied, so the shared definitions stay as they are. Those without an entry in
    // headers get undefined as their headerName.
    return columns.map(column => ({ ...column, headerName: headers[column.lanKey as keyof typeof headers] }));
  });

  protected override onInit(): void {
    this.listenForAppSearch();
  }

  protected override onViewAppear(): void {
    this.untilHidden(
      this.frameBatch.flushed.pipe(filter(() => this.arrived.length > 0)).subscribe(() => {
        this.addArrived();
      }),
    );
  }

  protected override onSymbolChange(_previous: SymbolPair | undefined, current: SymbolPair): void {
    // The old rows go at once and not after the pause, or trades of the former symbol would stand
    // under the new name.
    this.isLoading.set(true);
    this.setRows([]);
    // Who runs through a list with the arrow keys asks for the trades of the last symbol only.
    this.untilNextSymbol(
      timer(TimeIntervals.ThreeHundredMSeconds).subscribe(() => {
        this.follow(current);
      }),
    );
  }

  protected onRequestBacklog(): void {
    if (!this.exgStock) return;
    // Keeps a second request from being sent while one is open. The button is freed by a longer
    // list in take, by the timer below or by the next symbol in follow.
    this.isBackLogBtnDisabled.set(true);
    this.timeAndSalesDataStore.requestEarlierTrades(this.exgStock);
    // An answer may be lost.
    this.untilNextSymbol(
      timer(TimeIntervals.FiveSeconds).subscribe(() => {
        this.isBackLogBtnDisabled.set(false);
      }),
    );
  }

  /** The grid may stand later than the first trades. */
  protected showRows(): void {
    this.grid()?.setRowData(this.rows);
  }

  private follow(symbol: SymbolPair): void {
    // The timer that would free the button ended with the former symbol, so a request left open
    // there would keep it disabled here.
    this.isBackLogBtnDisabled.set(false);
    const known = this.timeAndSalesDataStore.getTimeAndSalesDataArray(symbol);
    // With nothing known the loading state stays until an answer comes; an empty list shown now
    // would look like a symbol without trades.
    if (known.length) this.showTrades(known);
    // The listener is set before isFollowed switches the feed on, so the first answer finds it in
    // place.
    this.untilNextSymbol(
      this.timeAndSalesDataStore.getLatestTradeEntitySubscription(symbol).subscribe(update => {
        this.take(update);
      }),
    );
    this.isFollowed.set(true);
    // Runs when the symbol changes and gives the feed back before the next symbol is followed.
    this.untilNextSymbol(() => {
      this.isFollowed.set(false);
      this.timeAndSalesDataStore.reset(symbol); // a new subscription brings the whole list again
    });
  }

  private take({ entity }: TradeUpdate): void {
    if (isList(entity)) {
      // Has to be worked out before showTrades replaces the rows it compares with. With 5 rows and
      // a list of 7, earlier trades have come and the button is freed. A list that is no longer
      // than the rows, or has reached 500, leaves the button as it is.
      const isNothingNew = entity.length <= this.rows.length || entity.length >= MOST_ROWS;
      this.showTrades(entity);
      if (!isNothingNew) this.isBackLogBtnDisabled.set(false);
      return;
    }
    this.arrived.unshift(entity);
    // The trade is already in arrived; this call announces it to the batch, whose flush moves it
    // into the grid.
    this.frameBatch.add(entity);
  }

  private showTrades(trades: Trades): void {
    this.isLoading.set(false);
    this.setRows(trades);
  }

  private setRows(trades: Trades): void {
    // Trades still waiting would otherwise come on top of the new rows with the next flush, even
    // those of a former symbol.
    this.arrived = [];
    this.rows = trades;
    this.grid()?.setRowData(trades);
  }

  private addArrived(): void {
    // splice empties the array while handing it over, so no trade is added twice.
    const added = this.arrived.splice(0);
    const rows = [...added, ...this.rows];
    this.isLoading.set(false);
    this.rows = rows.slice(0, MOST_ROWS);
    this.grid()?.updateRows(added, false, 0);
    // Removes from the grid exactly what slice left out of rows: with 500 rows and 3 new ones, the
    // three oldest.
    if (rows.length > MOST_ROWS) this.grid()?.updateRows(rows.slice(MOST_ROWS), true);
  }
}

/**
 * Array.isArray alone does not narrow a readonly array out of the union, so after the test a
 * single trade would still have the type of both.
 */
function isList(entity: TradeUpdate['entity']): entity is Trades {
  return Array.isArray(entity);
}
