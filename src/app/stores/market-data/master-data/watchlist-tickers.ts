import { textOf } from '@protocol/json';
import { SymbolPair, readSymbolKey } from '@protocol/price/symbol-key';
import { WatchlistTickersRecord } from './segment-records';

/** Adds the symbols of a predefined watchlist to its list. A symbol alone means the exchange of the record. */
export function addWatchlistTickers(list: SymbolPair[], { tickerExchange, tickerList }: WatchlistTickersRecord): void {
  for (const item of textOf(tickerList).split(',')) {
    if (!item) continue;
    const pair = readSymbolKey(item);
    const isListed = pair
      ? list.some(([exchange, symbol]) => exchange === pair[0] && symbol === pair[1])
      : list.some(([, symbol]) => symbol === item);
    if (!isListed) list.push(pair ?? [tickerExchange, item]);
  }
}
