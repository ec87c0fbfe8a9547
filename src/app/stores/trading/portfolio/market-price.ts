import { isSpot } from '@app/core/formatting/instrument-type';
import { StockEntity } from '../../market-data/quotes/stock-entity';
import { fundPrices } from '../holdings/fund-prices';
import { isFund } from '../holdings/holding-kind';

/** Quotes of the dealers in a bond, in per cent of its face value; 0 for one that nobody gives. */
interface BondQuotes {
  readonly bidPercentage: number;
  readonly askPercentage: number;
}

/** What a unit of the instrument is worth now, in the quoted unit; 0 while nobody knows. */
export function marketPriceOf(stock: StockEntity, bond?: BondQuotes): number {
  const { exchangeCode, symbolCode, bestBidPrice, lastTradePrice, previousClosePrice, closePrice, midPrice } = stock;
  if (isSpot(stock)) return bestBidPrice;
  const ofProfile = bond ? betweenQuotes(bond) : isFund(stock) && fundPrices.lastTradePrice(exchangeCode, symbolCode);
  const prices = [ofProfile, lastTradePrice, previousClosePrice, closePrice, bestBidPrice, midPrice];
  return prices.find((price): price is number => Number(price) > 0) ?? 0;
}

function betweenQuotes({ bidPercentage, askPercentage }: BondQuotes): number {
  return bidPercentage && askPercentage ? (bidPercentage + askPercentage) / 2 : bidPercentage || askPercentage;
}
