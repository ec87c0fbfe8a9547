import { StoreProfileDataStore } from '../../market-data/profiles/store-profile-data-store';
import { StockEntity } from '../../market-data/quotes/stock-entity';
import { isFund } from '../../market-data/quotes/instrument-kind';

/** Quotes of the dealers in a bond, in per cent of its face value; 0 for one that nobody gives. */
interface BondQuotes {
  readonly bidPercentage: number;
  readonly askPercentage: number;
}

/**
 * What a unit of the instrument is worth now, in the quoted unit; 0 while nobody knows. Holdings, their gains and the
 * reports all go by it, or their figures would not agree.
 */
export function marketPriceOf(stock: StockEntity, bond?: BondQuotes): number {
  if (isFund(stock)) return StoreProfileDataStore.getInstance().fundPrice([stock.exchangeCode, stock.symbolCode]) ?? 0;
  const { bestBidPrice, lastTradePrice, previousClosePrice, closePrice, midPrice } = stock;
  const quoted = [lastTradePrice, previousClosePrice, closePrice, bestBidPrice, midPrice];
  return [...quoted, bond ? betweenQuotes(bond) : 0].find(price => price > 0) ?? 0;
}

function betweenQuotes({ bidPercentage, askPercentage }: BondQuotes): number {
  return bidPercentage && askPercentage ? (bidPercentage + askPercentage) / 2 : bidPercentage || askPercentage;
}
