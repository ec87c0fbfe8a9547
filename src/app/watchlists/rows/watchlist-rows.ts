/*
 * Turns the chosen list into the array of stocks that the grid shows. Full markets are read from
 * the store of their exchange and narrowed by the look; other lists are resolved symbol by symbol,
 * with strategies as single rows. As stocks change in place, flushed frames are searched for
 * newcomers or expired options, and a find raises the `news` counter, which has the rows computed
 * again.
 */
import { Signal, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { SymbolPair, readSymbolKey } from '@protocol/price/symbol-key';
import { WatchlistKind } from '@app/constants/watchlists';
import { FrameBatch } from '@app/core/live/frame-batch';
import { LiveEntity } from '@app/core/live/live-entity';
import { sameItems } from '@app/core/live/same-items';
import { CLOCK } from '@app/core/platform/browser';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { ExchangeEntity } from '@app/stores/market-data/quotes/exchange-entity';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { UserState } from '@auth/user-state';
import { MarketLook, OfferedList } from '../lists/offered-list';
import { isExpiredOption } from './expired-options';
import { isListed, marketRows } from './market-rows';
import { StrategyRows, listedPairs } from './strategy-rows';

/** The symbols of the list that one widget shows. To be made where injection is possible. */
export class WatchlistRows {
  private readonly clock = inject(CLOCK);
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly strategyRows = new StrategyRows();
  private readonly userState = UserState.getInstance();
  /** Counts what reference data change about the rows. */
  private readonly news = signal(0);

  /** A new array only when it holds other symbols, or another order. */
  readonly rows = computed(() => this.rowsOf(this.list()), { equal: sameItems });

  private readonly market = computed(() => {
    const list = this.list();
    return list?.type === WatchlistKind.FullMarket ? list.exchange : undefined;
  });
  /**
   * Reading news() has the set built again when the counter goes up. It also serves hasNewcomer()
   * as the record of what is already known.
   */
  private readonly marketStocks = computed(() => {
    this.news();
    return new Set([...(this.market()?.stockStore.values() ?? [])].filter(stock => this.isTraded(stock)));
  });

  constructor(
    private readonly list: Signal<OfferedList | undefined>,
    /** What to show of a market. */
    private readonly marketLook: Signal<MarketLook>,
  ) {
    inject(FrameBatch)
      .flushed.pipe(takeUntilDestroyed())
      .subscribe(changed => {
        const market = this.market();
        // A market looks for stocks to take in, other lists for rows to drop. Frames with mere
        // price changes raise no counter, so the list isn't rebuilt for them.
        const hasNews = market ? this.hasNewcomer(changed, market) : this.hasExpired(changed);
        if (hasNews) this.news.update(count => count + 1);
      });
  }

  private rowsOf(list: OfferedList | undefined): readonly StockEntity[] {
    switch (list?.type) {
      case undefined:
        return [];
      case WatchlistKind.FullMarket:
        return marketRows([...this.marketStocks()], this.marketLook());
      case WatchlistKind.Defined:
        return this.stocksOf(list.symbols);
      case WatchlistKind.Custom:
        // Custom lists hold keys as text, for a symbol or a strategy, while defined lists already
        // hold pairs.
        return this.stocksOf(list.symbols.flatMap(key => this.read(key)));
    }
  }

  private read(key: string): readonly (SymbolPair | StockEntity)[] {
    // The strategy is tried first, then the single symbol. A key that neither can read gives an
    // empty array and vanishes in flatMap().
    return [this.strategyRows.find(key) ?? readSymbolKey(key)].filter(symbol => symbol !== undefined);
  }

  /** Symbols of exchanges that the customer lacks today stay in the list, unseen, and so do options that are over. */
  private stocksOf(symbols: readonly (SymbolPair | StockEntity)[]): readonly StockEntity[] {
    this.news();
    // A strategy needs the exchanges of all its legs: if one of two is missing, the whole row is
    // hidden.
    const exchanges = new Set(this.userState.exchangeList);
    const stocks = symbols
      .map(symbol => (symbol instanceof StockEntity ? symbol : this.exchangeDataStore.getOrAddStock(symbol)))
      .filter(stock => listedPairs(stock).every(([exchange]) => exchanges.has(exchange)))
      .filter(stock => !isExpiredOption(stock, this.clock.now()));
    // A grid row is one entity, so one listed twice is shown once, at its first place.
    return [...new Set(stocks)];
  }

  /** Reference data of a market comes in pieces, and some symbols are only defined during the day. */
  private hasNewcomer(changed: Iterable<LiveEntity>, { exchangeCode }: ExchangeEntity): boolean {
    const known = this.marketStocks();
    for (const entity of changed) {
      if (!(entity instanceof StockEntity) || entity.exchangeCode !== exchangeCode) continue;
      // Stocks left out for lack of reference data come in here, once isTraded() holds for them.
      // One newcomer is enough, as the whole set is built anew.
      if (!known.has(entity) && this.isTraded(entity)) return true;
    }
    return false;
  }

  private hasExpired(changed: ReadonlySet<LiveEntity>): boolean {
    // Expiry is noticed when a row changes, not by a timer. Once the rows are computed again the
    // option is gone from them, so it raises the counter no second time.
    return this.rows().some(row => changed.has(row) && isExpiredOption(row, this.clock.now()));
  }

  private isTraded(stock: StockEntity): boolean {
    // An optionDate of 20270219 still passes while the clock gives 20270219, and fails from
    // 20270220 on.
    return isListed(stock) && !isExpiredOption(stock, this.clock.now());
  }
}
