import { InstrumentTypeCode } from '@protocol/codes/instruments';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { MarketLook } from '../lists/offered-list';

/** Stands for no choice among the sectors. */
export const ALL_SECTORS = 'All';

/** Exchanges also hold indices, and symbols of which nothing is known but a price. */
export function isListed({ isMetaLoaded, instrumentType }: StockEntity): boolean {
  return isMetaLoaded && instrumentType !== Number(InstrumentTypeCode.INDEX);
}

/** What a list of a whole market shows: what its customer has left in it, of the sector and the sub-market chosen. */
export function marketRows(
  stocks: readonly StockEntity[],
  { symbols, selectedSector, selectedSubMarket }: MarketLook,
): StockEntity[] {
  const sector = selectedSector === ALL_SECTORS ? '' : selectedSector;
  return kept(stocks, symbols ?? []).filter(
    ({ sectorCode, marketID }) =>
      (!sector || sectorCode.split(',').includes(sector)) && (!selectedSubMarket || marketID === selectedSubMarket),
  );
}

function kept(stocks: readonly StockEntity[], symbols: readonly string[]): readonly StockEntity[] {
  if (!symbols.length) return stocks;
  const bySymbol = new Map(stocks.map(stock => [stock.symbolCode, stock]));
  return symbols.flatMap(symbol => bySymbol.get(symbol) ?? []);
}
