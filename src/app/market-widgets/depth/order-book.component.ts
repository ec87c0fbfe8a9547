import { Component, EventEmitter, Input, Output, computed, inject, signal } from '@angular/core';
import { MatCheckboxModule } from '@angular/material/checkbox';
import { MatDialogRef } from '@angular/material/dialog';
import { Observable, Subscription, filter, take } from 'rxjs';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { DepthSide, ExchangeFeature, PriceSubscriptionLevels } from '@protocol/codes/market-data';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { SymbolPair } from '@protocol/price/symbol-key';
import { DepthDisplayLevels } from '@app/constants/market-screens';
import { ViewComponents } from '@app/core/navigation/view-components.service';
import { VIEW_LOADERS } from '@app/core/navigation/view-loaders';
import { Preferences } from '@app/core/preferences/preferences';
import { PriceHold } from '@app/core/price/price-hold';
import { PriceService } from '@app/core/price/price.service';
import { DepthDataStore } from '@app/stores/market-data/depth/depth-data-store';
import { DepthDisplayEntity } from '@app/stores/market-data/depth/depth-display-entity';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { ReferenceDataService } from '@app/stores/market-data/quotes/reference-data.service';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';
import { NoDataAvailableComponent } from '@app/widget-framework/small-screens/no-data-available.component';
import { WidgetSymbolSearchComponent } from '@app/widget-framework/symbol-search-field/widget-symbol-search.component';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';
import { Hold } from '@app/widget-framework/widget/hold';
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
  private readonly referenceDataService = inject(ReferenceDataService);
  private readonly viewComponents = inject(ViewComponents);
  private readonly views = inject(VIEW_LOADERS);
  private readonly feeds = new PriceHold(inject(PriceService));
  /** What belongs to the symbol, the type and the level shown. */
  private readonly shown = new Hold();
  private prefSubscription = Subscription.EMPTY;
  private levelsDialog: MatDialogRef<unknown> | undefined;

  protected readonly sides = [DepthSide.Bid, DepthSide.Ask];
  protected readonly hasLevelsDialog = 'marketDepthLevels' in this.views;
  /** Where the user subscribes to market data. */
  protected readonly hasSubscriptions = 'preferences' in this.views;
  protected readonly selectedStockObj = signal<StockEntity | undefined>(undefined);
  protected readonly depthObj = signal<DepthDisplayEntity | undefined>(undefined);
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
  protected readonly firstTitle = computed(() => {
    const hasCentres = this.depthObj()
      ?.live()
      .displayPoints.some(row => row.some(({ mmId }) => mmId));
    if (!this.showMarketCenterIfAvailable() || !hasCentres) return '#';
    return this.isUSExchange() ? 'MPID' : this.texts.EXCH;
  });
  /** Share of the bids in everything that stands in the book. */
  protected readonly bidShare = computed(() => {
    const { totalBidQty = 0, totalAskQty = 0 } = this.depthObj()?.live() ?? {};
    const total = totalBidQty + totalAskQty;
    return total ? (100 * totalBidQty) / total : undefined;
  });

  protected override onInit(): void {
    this.listenForAppSearch();
  }

  protected override onViewAppear(): void {
    this.selectedDepthLevel.set(this.chosenLevel());
  }

  protected override onSymbolChange(_previous: SymbolPair | undefined, current: SymbolPair): void {
    this.selectedStockObj.set(this.exchangeDataStore.getOrAddStock(current));
    this.loadDepthObject();
    const { showMarketCenter } = this.exchangeDataStore.getOrAddExchange(current[0]);
    this.isMarketCenterAvailable.set(showMarketCenter);
    this.onClickMarketCenter(showMarketCenter);
  }

  protected override onViewDisappear(): void {
    this.shown.release();
    this.feeds.clear();
  }

  protected override onDestroy(): void {
    this.prefSubscription.unsubscribe();
  }

  onDepthTypeChanged(type: DepthType | { readonly value: DepthType }): void {
    this.selectedDepthType.set(typeof type === 'string' ? type : type.value);
    this.loadDepthObject();
  }

  onClickMarketCenter(isShown: boolean): void {
    this.showMarketCenterIfAvailable.set(isShown);
    this.preferencesService.setBoolPref(Preferences.MarketDepthCenterAvalebility, isShown);
    this.preferencesService.savePreferences(false);
  }

  /** The levels may be chosen anywhere from then on: each save of preferences is looked at. */
  async openMarketDepthEdit(): Promise<void> {
    const component = await this.viewComponents.loadForWindow('marketDepthLevels');
    if (!component) return;
    this.levelsDialog = this.dialog.open(component, { width: '320px', panelClass: 'no-border-page-wrapper' });
    this.prefSubscription.unsubscribe();
    this.prefSubscription = this.preferencesService.preferencesChanged.subscribe(() => {
      this.takeChosenLevel();
      this.eventEmitter.emit({ type: OrderBookEventType.PrefUpdated });
      this.levelsDialog?.close();
    });
  }

  private takeChosenLevel(): void {
    const level = this.chosenLevel();
    if (level === this.selectedDepthLevel()) return;
    this.selectedDepthLevel.set(level);
    this.loadDepthObject();
  }

  private chosenLevel(): DepthDisplayLevels {
    const level = this.preferencesService.getPrefAsString(Preferences.DepthDisplayLevel);
    return level === String(ShowFiveLevels) ? ShowFiveLevels : ShowAllLevels;
  }

  /** Binds the book of the present symbol, type and level, and takes its feed once it is known to have one. */
  private loadDepthObject(): void {
    const stock = this.selectedStockObj();
    if (!stock) return;
    const exgStock: SymbolPair = [stock.exchangeCode, stock.symbolCode];
    this.shown.release();
    this.feeds.clear();
    this.depthObj.set(undefined); // or the book of the former symbol stands there meanwhile
    this.shown.add(
      this.referenceDataService.whenLoaded(exgStock, () => {
        this.sendOrderBookRequest(stock);
      }),
    );
  }

  /** Called by what has just arrived: computed values still hold what was known before. */
  private sendOrderBookRequest(stock: StockEntity): void {
    const exgStock: SymbolPair = [stock.exchangeCode, stock.symbolCode];
    const [isByPrice, level] = [this.isByPrice(stock), this.selectedDepthLevel()];
    const store = this.depthDataStore;
    this.depthObj.set(
      isByPrice ? store.getDepthByPriceSymbol(exgStock, level) : store.getDepthByOrderSymbol(exgStock, level),
    );
    if (this.whyNoBook(stock) !== undefined) {
      this.awaitOffer(stock);
      return;
    }
    this.feeds.set(feedOf(isByPrice, level), [exgStock]);
    this.shown.add(store.subscribeForStockUpdate(exgStock, isByPrice, level));
  }

  /** What an exchange offers may be known later than its symbols. */
  private awaitOffer(stock: StockEntity): void {
    const { $dataLoaded } = this.exchangeDataStore.getOrAddExchange(stock.exchangeCode);
    const offer = $dataLoaded.pipe(
      filter(() => this.whyNoBook(stock) === undefined),
      take(1),
    );
    this.shown.add(
      offer.subscribe(() => {
        this.sendOrderBookRequest(stock);
      }),
    );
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
