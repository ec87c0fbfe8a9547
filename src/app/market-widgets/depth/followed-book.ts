/*
 * Works out which order book belongs to the widget's symbol and subscribes to it. The stock
 * decides whether it is a coin, that and the user's choice decide between price and order, and
 * `reason` tells whether the exchange offers such a book. Only when nothing speaks against it does
 * `table` hold a book, and both the subscription and the feeds named to `followSymbol` wait for
 * that.
 */
import { computed, inject, signal, untracked } from '@angular/core';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { ExchangeFeature } from '@protocol/codes/market-data';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { SymbolPair } from '@protocol/price/symbol-key';
import { DepthDisplayLevels } from '@app/constants/depth-display-levels';
import { PreferenceService } from '@app/core/preferences/preference.service';
import { Preferences } from '@app/core/preferences/preferences';
import { DepthDataStore } from '@app/stores/market-data/depth/depth-data-store';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { followSymbol } from '@app/widget-framework/widget/follow-symbol';
import { whileInView } from '@app/widget-framework/widget/while-in-view';

const { ShowAllLevels, ShowFiveLevels } = DepthDisplayLevels;

export type DepthType = 'price' | 'order';

/** The book of the widget's symbol, taken while the widget is in view. To be made in a field initialiser. */
export class FollowedBook {
  private readonly depthDataStore = inject(DepthDataStore);
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly preferenceService = inject(PreferenceService);
  private readonly priceHelperService = inject(PriceHelperService);

  /** What the user has chosen; a coin has no book by order. */
  readonly chosenType = signal<DepthType>('price');
  /**
   * Reads the preference while the fields are being set up, so it has to stay below the injected
   * services.
   */
  private readonly level = signal(this.chosenLevel());
  /**
   * Passed as a function because `feeds` is declared further down and itself depends on the stock.
   */
  readonly stock = followSymbol({ feeds: () => this.feeds() });

  readonly isCoin = computed(() => isCoin(this.stock()?.live()));
  /**
   * The choice of the user isn't overwritten by a coin: after "order", a coin shows its book by
   * price and the next share its book by order again.
   */
  readonly isByPrice = computed(() => this.chosenType() === 'price' || this.isCoin());
  /** Why there can't be a book; undefined where there can. */
  readonly reason = computed(() => {
    const stock = this.stock()?.live();
    if (!stock) return undefined;
    // Called only to depend on the exchange, so that the reason is worked out anew when its data
    // change.
    this.exchangeDataStore.getOrAddExchange(stock.exchangeCode).live();
    const feature = this.isByPrice() ? ExchangeFeature.MarketDepthByPrice : ExchangeFeature.MarketDepthByOrder;
    return this.priceHelperService.getWidgetNoDataMessage(stock.exchangeCode, feature, stock.assetClass);
  });
  /** Known as soon as it is known what kind of symbol it belongs to. */
  readonly table = computed(() => {
    const pair = this.pair();
    // No stock data also means no reason, so `isKnown` has to be asked as well; else a book would
    // be taken before the class of the symbol is there.
    if (!pair || !this.stock.isKnown() || this.reason() !== undefined) return undefined;
    const [store, level] = [this.depthDataStore, this.level()];
    return this.isByPrice() ? store.getDepthByPriceSymbol(pair, level) : store.getDepthByOrderSymbol(pair, level);
  });
  /**
   * False both before the first answer and for a book that came without rows.
   */
  readonly hasRows = computed(() => {
    const table = this.table()?.live();
    return !!table?.isReceived && table.displayPoints.length > 0;
  });
  /**
   * Without a symbol this is true as well.
   */
  readonly isWithoutRight = computed(() => {
    const stock = this.stock();
    return !stock || !this.exchangeDataStore.getOrAddExchange(stock.exchangeCode).live().hasBooks;
  });
  private readonly pair = computed((): SymbolPair | undefined => {
    const stock = this.stock();
    return stock && [stock.exchangeCode, stock.symbolCode];
  });
  private readonly feeds = computed(() => (this.table() ? [feedOf(this.isByPrice(), this.level())] : []));

  constructor() {
    whileInView(release => {
      // Read outside `untracked`, as these three say which book is wanted.
      const [pair, isByPrice, level] = [this.pair(), this.isByPrice(), this.level()];
      if (!pair || !this.table()) return;
      // `untracked` keeps signals that are read while subscribing from starting the subscription
      // over again. What the call returns is handed to `release`, to be undone later.
      release(untracked(() => this.depthDataStore.subscribeForStockUpdate(pair, isByPrice, level)));
    });
  }

  /** The user may have chosen another number of levels. */
  readLevel(): void {
    // The level is a copy of the preference, so a change of that shows only after this call.
    this.level.set(this.chosenLevel());
  }

  private chosenLevel(): DepthDisplayLevels {
    const level = this.preferenceService.getPrefAsString(Preferences.DepthDisplayLevel);
    // Compared as text, as the preference is read as such. Whatever isn't the value for five
    // levels, an unset one included, means all levels.
    return level === String(ShowFiveLevels) ? ShowFiveLevels : ShowAllLevels;
  }
}

/** The orders of coins are known by price only. */
function isCoin(stock: StockEntity | undefined): boolean {
  // A stock that isn't there yet counts as no coin, so until then the user's choice stands.
  return stock?.assetClass === AssetClassTypes.Crypto || stock?.assetClass === AssetClassTypes.TradermadeCrypto;
}

/**
 * Has to match the type and level of the subscription, which is why `feeds` passes the same two
 * signals.
 */
function feedOf(isByPrice: boolean, level: DepthDisplayLevels): PriceMessageTypes {
  const isWhole = level === ShowAllLevels;
  if (isByPrice)
    return isWhole ? PriceMessageTypes.DepthByPriceAllRecords : PriceMessageTypes.DepthByPriceLimitedRecords;
  return isWhole ? PriceMessageTypes.DepthByOrderAllRecords : PriceMessageTypes.DepthByOrderLimitedRecords;
}
