import { SymbolPair, readSymbolKeys } from '@protocol/price/symbol-key';
import { TimeAndSalesDataStore } from '@app/stores/market-data/trades/time-and-sales-data-store';

/** A market, or a watchlist with its symbols. */
export interface TradeSource {
  readonly id: string;
  readonly name: string;
  readonly description: string;
  /** Of its country, for a market. */
  readonly flag?: string;
  /** Keys, for a watchlist. */
  readonly symbols?: readonly string[];
}

/** Under this pair the store tells the trades of the source. */
export function pairOf({ id, name, symbols }: TradeSource): SymbolPair {
  return symbols ? [name, name] : [id, id];
}

/** Of a watchlist; a market is followed as a whole. */
export function symbolsOf({ symbols = [] }: TradeSource): readonly SymbolPair[] {
  return readSymbolKeys(symbols);
}

/** Takes the feeds of the source until the result is called. */
export function takeTrades(store: TimeAndSalesDataStore, source: TradeSource): () => void {
  const { id, name, symbols } = source;
  if (!symbols) {
    store.isFullMarketTimeAndSales = true;
    store.subscribeRealtimeFullMarketTimeAndSales(true, id);
    return () => {
      store.isFullMarketTimeAndSales = false;
      store.subscribeRealtimeFullMarketTimeAndSales(false, id);
    };
  }
  const pairs = symbolsOf(source);
  store.isWatchlistSymbolTimeAndSales = true;
  store.selectedWatchlistName = name;
  store.selectedWatchlistObject = { watchListName: name, symbols };
  for (const pair of pairs) store.subscribeRealtimeTimeAndSales(true, pair);
  return () => {
    store.isWatchlistSymbolTimeAndSales = false;
    store.selectedWatchlistName = undefined;
    store.selectedWatchlistObject = undefined;
    for (const pair of pairs) {
      store.subscribeRealtimeTimeAndSales(false, pair);
      store.reset(pair);
    }
  };
}
