import { Component, EventEmitter, Input, Output, computed, inject, signal, untracked } from '@angular/core';
import { MatCheckboxModule } from '@angular/material/checkbox';
import { Observable, Subscription } from 'rxjs';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { DepthSide, ExchangeFeature, PriceSubscriptionLevels } from '@protocol/codes/market-data';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { SymbolPair } from '@protocol/price/symbol-key';
import { DepthDisplayLevels } from '@app/constants/market-screens';
import { OpenWindow } from '@app/core/dialogs/dialog-render.service';
import { VIEW_LOADERS } from '@app/core/navigation/view-loaders';
import { Preferences } from '@app/core/preferences/preferences';
import { DepthDataStore } from '@app/stores/market-data/depth/depth-data-store';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { DataStateComponent } from '@app/widget-framework/data-state/data-state.component';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';
import { DelayedChipComponent } from '@app/widget-framework/price-age/delayed-chip.component';
import { NoDataAvailableComponent } from '@app/widget-framework/small-screens/no-data-available.component';
import { WidgetSymbolSearchComponent } from '@app/widget-framework/symbol-search-field/widget-symbol-search.component';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';
import { followSymbol } from '@app/widget-framework/widget/follow-symbol';
import { whileInView } from '@app/widget-framework/widget/while-in-view';
import { WidgetModeComponent } from '@app/widget-framework/widget/widget-mode.component';
import { DepthLook } from './depth-lines';
import { DepthSideComponent } from './depth-side.component';
import { OrderBookEvent, OrderBookEventType } from './order-book-events';

const { DepthByPriceAllRecords, DepthByPriceLimitedRecords, DepthByOrderAllRecords, DepthByOrderLimitedRecords } =
  PriceMessageTypes;
const { ShowAllLevels, ShowFiveLevels } = DepthDisplayLevels;

type DepthType = 'price' | 'order';

/** What is bid and asked for a symbol, price by price or order by order. */
@Component({
  selector: 'app-order-book',
  imports: [
    DataStateComponent,
    DelayedChipComponent,
    DepthSideComponent,
    IconButtonComponent,
    IconComponent,
    MatCheckboxModule,
    NoDataAvailableComponent,
    WIDGET_FRAME,
    WidgetSymbolSearchComponent,
  ],
  templateUrl: './order-book.component.html',
  styleUrl: './order-book.component.scss',
})
export class OrderBookComponent extends WidgetModeComponent {
  /** Messages of a container, for views that have menus. */
  @Input() depthEventEmitter: Observable<unknown> | undefined;
  @Output() readonly eventEmitter = new EventEmitter<OrderBookEvent>();

  private readonly depthDataStore = inject(DepthDataStore);
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly priceHelperService = inject(PriceHelperService);
  private readonly views = inject(VIEW_LOADERS);
  private prefSubscription = Subscription.EMPTY;
  private levelsDialog: OpenWindow | undefined;

  protected readonly sides = [DepthSide.Bid, DepthSide.Ask];
  protected readonly hasLevelsDialog = 'marketDepthLevels' in this.views;
  /** Where the user subscribes to market data. */
  protected readonly hasSubscriptions = 'marketDataSubscriptions' in this.views;
  protected readonly selectedStockObj = followSymbol({ feeds: () => this.feeds() });
  protected readonly selectedDepthType = signal<DepthType>('price');
  protected readonly selectedDepthLevel = signal<DepthDisplayLevels>(ShowAllLevels);
  protected readonly isMarketCenterAvailable = signal(false);
  protected readonly showMarketCenterIfAvailable = signal(false);

  protected readonly isCrypto = computed(() => isCoin(this.selectedStockObj()?.live()));
  protected readonly isPriceSelected = computed(() => this.isByPrice(this.selectedStockObj()?.live()));
  /** Why there is no book; undefined where there is one. */
  protected readonly noDataMessage = computed(() => {
    const stock = this.selectedStockObj()?.live();
    if (!stock) return undefined;
    this.exchangeDataStore.getOrAddExchange(stock.exchangeCode).live();
    return this.whyNoBook(stock);
  });
  /** The book of the present type and level, once it is known what kind of symbol it belongs to. */
  protected readonly depthObj = computed(() => {
    const pair = this.selectedStockObj.isKnown() ? this.exgStock : undefined;
    if (!pair) return undefined;
    const [store, level] = [this.depthDataStore, this.selectedDepthLevel()];
    return this.isPriceSelected() ? store.getDepthByPriceSymbol(pair, level) : store.getDepthByOrderSymbol(pair, level);
  });
  private readonly hasBook = computed(() => !!this.depthObj() && this.noDataMessage() === undefined);
  private readonly feeds = computed(() =>
    this.hasBook() ? [feedOf(this.isPriceSelected(), this.selectedDepthLevel())] : [],
  );
  /** Books belong to the highest level of a subscription; the back end answers without any to other users. */
  protected readonly isWithoutRight = computed(() => {
    const stock = this.selectedStockObj();
    const exchange = stock && this.exchangeDataStore.getOrAddExchange(stock.exchangeCode).live();
    return exchange?.priceSubscriptionLevel !== PriceSubscriptionLevels.LevelTwo;
  });
  protected readonly isUSExchange = computed(() =>
    this.priceHelperService.isUSStock(this.selectedStockObj()?.exchangeCode ?? ''),
  );
  protected readonly look = computed((): DepthLook => ({
    isByPrice: this.isPriceSelected(),
    showsMarketCentre: this.showMarketCenterIfAvailable(),
    isAugmented: this.isUSExchange(),
    decimals: this.selectedStockObj()?.live().decimalPlaces ?? 0,
  }));
  /** Some books name who stands behind a row: there is a choice only where there is something to show. */
  protected readonly hasCentres = computed(
    () =>
      this.isMarketCenterAvailable() &&
      !!this.depthObj()
        ?.live()
        .displayPoints.some(row => row.some(({ mmId }) => mmId)),
  );
  protected readonly firstTitle = computed(() => {
    if (!this.showMarketCenterIfAvailable() || !this.hasCentres()) return '#';
    return this.isUSExchange() ? 'MPID' : this.texts.EXCH;
  });
  /** Share of the bids in everything that stands in the book. */
  protected readonly bidShare = computed(() => {
    const { totalBidQty = 0, totalAskQty = 0 } = this.depthObj()?.live() ?? {};
    const total = totalBidQty + totalAskQty;
    return total ? (100 * totalBidQty) / total : undefined;
  });

  constructor() {
    super();
    whileInView(release => {
      const [pair, isByPrice, level] = [this.exgStock, this.isPriceSelected(), this.selectedDepthLevel()];
      if (!pair || !this.hasBook()) return;
      release(untracked(() => this.depthDataStore.subscribeForStockUpdate(pair, isByPrice, level)));
    });
  }

  protected override onInit(): void {
    this.listenForAppSearch();
  }

  protected override onViewAppear(): void {
    this.selectedDepthLevel.set(this.chosenLevel());
  }

  protected override onSymbolChange(_previous: SymbolPair | undefined, current: SymbolPair): void {
    const { showMarketCenter } = this.exchangeDataStore.getOrAddExchange(current[0]);
    this.isMarketCenterAvailable.set(showMarketCenter);
    this.onClickMarketCenter(showMarketCenter);
  }

  protected override onDestroy(): void {
    this.prefSubscription.unsubscribe();
  }

  onDepthTypeChanged(type: DepthType | { readonly value: DepthType }): void {
    this.selectedDepthType.set(typeof type === 'string' ? type : type.value);
  }

  onClickMarketCenter(isShown: boolean): void {
    this.showMarketCenterIfAvailable.set(isShown);
    this.preferencesService.setBoolPref(Preferences.MarketDepthCenterAvalebility, isShown);
    this.preferencesService.savePreferences(false);
  }

  /** The levels may be chosen anywhere from then on: each save of preferences is looked at. */
  openMarketDepthEdit(): void {
    this.levelsDialog = this.dialog.open('marketDepthLevels', {}, 'choice');
    this.prefSubscription.unsubscribe();
    this.prefSubscription = this.preferencesService.preferencesChanged.subscribe(() => {
      this.takeChosenLevel();
      this.eventEmitter.emit({ type: OrderBookEventType.PrefUpdated });
      this.levelsDialog?.close();
    });
  }

  private takeChosenLevel(): void {
    this.selectedDepthLevel.set(this.chosenLevel());
  }

  private chosenLevel(): DepthDisplayLevels {
    const level = this.preferencesService.getPrefAsString(Preferences.DepthDisplayLevel);
    return level === String(ShowFiveLevels) ? ShowFiveLevels : ShowAllLevels;
  }

  private isByPrice(stock: StockEntity | undefined): boolean {
    return this.selectedDepthType() === 'price' || isCoin(stock);
  }

  private whyNoBook(stock: StockEntity): string | undefined {
    const { MarketDepthByPrice, MarketDepthByOrder } = ExchangeFeature;
    const windowType = this.isByPrice(stock) ? MarketDepthByPrice : MarketDepthByOrder;
    return this.priceHelperService.getWidgetNoDataMessage(stock.exchangeCode, windowType, stock.assetClass);
  }
}

/** The orders of coins are known by price only. */
function isCoin(stock: StockEntity | undefined): boolean {
  return stock?.assetClass === AssetClassTypes.Crypto || stock?.assetClass === AssetClassTypes.TradermadeCrypto;
}

function feedOf(isByPrice: boolean, level: DepthDisplayLevels): PriceMessageTypes {
  const isWhole = level === ShowAllLevels;
  if (isByPrice) return isWhole ? DepthByPriceAllRecords : DepthByPriceLimitedRecords;
  return isWhole ? DepthByOrderAllRecords : DepthByOrderLimitedRecords;
}
