import { OrderSides, OrderTypes, hasPrice, isPurchase } from '@protocol/codes/orders';
import { StockEntity } from '../../market-data/quotes/stock-entity';
import { tidyAmount, toNumber, valueAtPrice } from '../money/amounts';
import { OrderEntity } from '../orders/order-entity';

type PricedOrder = Pick<OrderEntity, 'side' | 'orderType' | 'orderPrice' | 'stopPrice'>;
type Quote = Pick<StockEntity, 'bestAskPrice' | 'bestBidPrice' | 'lastTradePrice'>;

/** The price at which the order's value, quantity, charges and margin are estimated, as quoted; 0 when there is none. */
export function referencePrice(order: PricedOrder, stock: Quote): number {
  if (hasPrice(order.orderType)) return toNumber(order.orderPrice);
  return order.orderType === OrderTypes.Stop ? toNumber(order.stopPrice) : marketPrice(order.side, stock);
}

/** What the other side asks or offers, else the last trade; 0 without any. */
export function marketPrice(
  side: OrderSides | undefined,
  { bestAskPrice, bestBidPrice, lastTradePrice }: Quote,
): number {
  return [isPurchase(side) ? bestAskPrice : bestBidPrice, lastTradePrice].find(price => price > 0) ?? 0;
}

/** In the unit of the quoted price: the price factor is not applied yet. */
export function orderValue(quantity: unknown, price: number, lotSize: number | undefined): number {
  return valueAtPrice(toNumber(quantity), price, { unit: lotSize });
}

/** Parts of a share that are ordered for an amount: the amount is sent, and the quantity only an estimate. */
export function isSentByAmount(order: OrderEntity & { readonly byOrderQuantity?: boolean }): boolean {
  return order.isFractionalTrading && order.byOrderQuantity === false;
}

/** `percent` above the price, or below it when negative. */
export function priceAtDistance(price: number, percent: number): number {
  return tidyAmount(price + (price * percent) / 100);
}
