import { ConditionOperator, ConditionalOrderFields } from '@protocol/codes/order-conditions';
import { StockEntity } from '../../market-data/quotes/stock-entity';
import { marketPriceOf } from '../holdings/market-price';
import { toNumber } from '../money/amounts';
import { OrderEntity } from '../orders/order-entity';
import { hasCondition } from './order-terms';

const { Ask, Bid, Last, Max, Min } = ConditionalOrderFields;
const { GreatOrEqual, LessOrEqual } = ConditionOperator;

const watched: Readonly<Partial<Record<ConditionalOrderFields, (stock: StockEntity) => number>>> = {
  [Last]: stock => stock.lastTradePrice,
  [Bid]: stock => stock.bestBidPrice,
  [Ask]: stock => stock.bestAskPrice,
  [Min]: stock => stock.lowPrice,
  [Max]: stock => stock.highPrice,
};

/** The price for which an order can wait, or where the market stands while there is none, such as an ask at night. */
export function watchedPrice(stock: StockEntity, field: ConditionalOrderFields): number {
  const price = watched[field]?.(stock) ?? 0;
  return price > 0 ? price : marketPriceOf(stock);
}

/** How a value is reached from where the price stands; never "at" that value, which the market may jump over. */
export function operatorTowards(value: number, price: number): ConditionOperator {
  return value > price ? GreatOrEqual : LessOrEqual;
}

/** The order would not wait at all. */
export function isConditionMet(order: OrderEntity, stock: StockEntity): boolean {
  const { condOrderField, condOrderOpperator, condOrderValue } = order;
  const [price, value] = [watchedPrice(stock, condOrderField), toNumber(condOrderValue)];
  if (!hasCondition(order) || !(price > 0 && value > 0)) return false;
  return price === value || condOrderOpperator === operatorTowards(price, value);
}
