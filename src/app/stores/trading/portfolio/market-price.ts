import { isSpot } from '@app/core/formatting/instrument-type';
import { StockEntity } from '../../market-data/quotes/stock-entity';
import { fundPrices } from '../holdings/fund-prices';
import { isBond, isFund } from '../holdings/holding-kind';
import { bondPrices } from './bond-prices';

/** What a unit of the instrument is worth now, in the quoted unit; 0 while nobody knows. */
export function marketPriceOf(stock: StockEntity): number {
  const { exchangeCode, symbolCode, bestBidPrice, lastTradePrice, previousClosePrice, closePrice, midPrice } = stock;
  if (isSpot(stock)) return bestBidPrice;
  const ofProfile = isBond(stock) && bondPrices.midPercentage(exchangeCode, symbolCode);
  const ofFund = isFund(stock) && fundPrices.lastTradePrice(exchangeCode, symbolCode);
  const prices = [ofProfile, ofFund, lastTradePrice, previousClosePrice, closePrice, bestBidPrice, midPrice];
  return prices.find((price): price is number => Number(price) > 0) ?? 0;
}
