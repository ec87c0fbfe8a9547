import { OrderSides, isPurchase, isSale } from '@protocol/codes/orders';
import { OrderPriceOption } from '@app/constants/order-tickets';
import { formatNumberTrimDecimals, roundNumber } from '@app/core/formatting/number-text';
import { scaleOf, tidyAmount, toNumber } from '../money/amounts';

export interface Quote {
  readonly bestAskPrice: number;
  readonly bestBidPrice: number;
  readonly lastTradePrice: number;
  readonly previousClosePrice: number;
  readonly decimalPlaces: number;
}

export interface QuantityTerms {
  /** As quoted; 0 when there is none. */
  readonly price: number;
  /** Quoted units in one unit of the money. */
  readonly priceFactor: number;
  /** How much of the underlying one unit stands for. */
  readonly unit?: number | undefined;
  readonly decimals: number;
}

/** What an amount buys, never more than it pays for; nothing can be said without a price. */
export function quantityFor(amount: number, { price, priceFactor, unit, decimals }: QuantityTerms): number | undefined {
  if (!(price > 0) || !Number.isFinite(amount)) return undefined;
  return cutQuantity((amount * scaleOf(priceFactor)) / (price * scaleOf(unit)), decimals);
}

/** Never rounded up to more than there is. */
export function cutQuantity(quantity: number, decimals: number): number {
  return Number(formatNumberTrimDecimals(tidyAmount(quantity), decimals));
}

/** What the other side asks or offers. Zero means that nobody does, and stays: the last trade may be long ago. */
export function defaultPrice(side: OrderSides | undefined, quote: Quote): number {
  const best = isPurchase(side) ? quote.bestAskPrice : isSale(side) ? quote.bestBidPrice : 0;
  return Math.max(toNumber(best < 0 ? quote.lastTradePrice : best), 0);
}

/** The first price that the customer has chosen for new orders; undefined when he has not. */
export function chosenPrice(option: OrderPriceOption, quote: Quote): string | undefined {
  const { bestAskPrice, bestBidPrice, lastTradePrice, previousClosePrice, decimalPlaces } = quote;
  const write = (price: number) => roundNumber(Math.max(price, 0), decimalPlaces);
  switch (option) {
    case OrderPriceOption.Empty:
      return '';
    case OrderPriceOption.BestAsk:
      return write(bestAskPrice);
    case OrderPriceOption.BestBid:
      return write(bestBidPrice);
    case OrderPriceOption.MidPrice: {
      const middle = bestBidPrice > 0 && bestAskPrice > 0 ? (bestBidPrice + bestAskPrice) / 2 : 0;
      return write(middle || (lastTradePrice > 0 ? lastTradePrice : previousClosePrice));
    }
    default:
      return undefined;
  }
}

/** Whether the exchange lets the customer insist on all of an order or nothing; undefined: as it is. */
export function mayInsistOnAll(rule: string | undefined, orderValue: number): boolean | undefined {
  if (!rule) return false;
  const [kind, limit] = rule.split(':');
  if (kind === 'NONE') return true;
  return kind === 'ORDER_VALUE_GREATER_THAN' ? orderValue >= Number(limit) : undefined;
}
