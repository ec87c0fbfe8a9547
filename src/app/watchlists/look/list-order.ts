import { SymbolPair, readSymbolKeys, symbolKey } from '@protocol/price/symbol-key';
import { WatchlistKind } from '@app/constants/watchlists';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { OfferedList } from '../lists/offered-list';
import { reorder } from '../lists/row-order';
import { isListed } from '../rows/market-rows';

/** The symbols of a list, as its kind stores them, once the customer has put its rows into this order. */
export function symbolsInOrder(
  list: OfferedList,
  rows: readonly StockEntity[],
): readonly string[] | readonly SymbolPair[] {
  const keys = rows.map(({ exgStock }) => exgStock);
  switch (list.type) {
    case WatchlistKind.Custom:
      return reorder(list.symbols, keys);
    case WatchlistKind.Defined: {
      const defined = list.symbols.map(pair => symbolKey(...pair));
      return readSymbolKeys(reorder(defined, keys));
    }
    case WatchlistKind.FullMarket: {
      const codes = rows.map(({ symbolCode }) => symbolCode);
      return reorder(list.look.symbols?.length ? list.look.symbols : listedCodes(list.exchange.stockStore), codes);
    }
  }
}

/** Sectors that are not chosen at the moment stay in the list. */
function listedCodes(stocks: ReadonlyMap<string, StockEntity>): string[] {
  return [...stocks.values()].filter(isListed).map(({ symbolCode }) => symbolCode);
}
