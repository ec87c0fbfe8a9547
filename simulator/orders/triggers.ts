/*
 * Decides from a quote whether a waiting order may go on, either through a condition on a watched
 * price or through the last price reaching a stop. isStopMet prefers the trailing stop that
 * followPrice works out, but followPrice only returns the new value, so its caller has to keep it
 * on the order. A price of zero or less counts as no price.
 */
import { ConditionalOrderFields, ConditionOperator, TrailType } from '@protocol/codes/order-conditions';
import { OrderTypes } from '@protocol/codes/orders';
import { isBuying } from '../accounts/sides';
import type { Quote } from '../market/market';
import type { Condition, Order, Ticket } from './order';

/**
 * A field without an entry here makes isConditionMet answer false.
 */
const WATCHED: Readonly<Record<number, keyof Quote>> = {
  [ConditionalOrderFields.Last]: 'lastTradePrice',
  [ConditionalOrderFields.Bid]: 'bestBidPrice',
  [ConditionalOrderFields.Ask]: 'bestAskPrice',
  [ConditionalOrderFields.Min]: 'lowPrice',
  [ConditionalOrderFields.Max]: 'highPrice',
};

export function isConditionMet({ field, operator, value }: Condition, quote: Readonly<Quote>): boolean {
  const watched = WATCHED[field];
  const price = watched && quote[watched];
  if (typeof price !== 'number' || price <= 0) return false;
  switch (operator as ConditionOperator) {
    case ConditionOperator.Equal:
      return price === value;
    case ConditionOperator.GreatOrEqual:
      return price >= value;
    case ConditionOperator.LessOrEqual:
      return price <= value;
    case ConditionOperator.None:
      return false;
  }
}

/** A sale of what is held already, at a profit or to stop a loss. */
export function isExit({ side, stopLoss, takeProfit }: Ticket): boolean {
  return !isBuying(side) && (stopLoss > 0 || takeProfit > 0);
}

export function waitsForPrice(ticket: Ticket): boolean {
  const types: readonly string[] = [OrderTypes.Stop, OrderTypes.StopLimit, OrderTypes.TrailingStop];
  return types.includes(ticket.orderType) || isExit(ticket);
}

/** Whether the last price has reached the order's stop. */
export function isStopMet(order: Order, quote: Readonly<Quote>): boolean {
  const { ticket } = order;
  const last = quote.lastTradePrice;
  if (last <= 0) return false;
  if (isExit(ticket)) {
    // Zero switches a limit off. With stopLoss 9 and takeProfit 12, last prices of 9 and 12 both
    // fire, and 10 does not.
    return (ticket.stopLoss > 0 && last <= ticket.stopLoss) || (ticket.takeProfit > 0 && last >= ticket.takeProfit);
  }
  const stop = order.trailingStop ?? ticket.stopPrice;
  return isBuying(ticket.side) ? last >= stop : last <= stop;
}

/** The stop price of a trailing stop follows the last price in the customer's favour, never back. */
export function followPrice(order: Order, quote: Readonly<Quote>): number | undefined {
  const { trail, side } = order.ticket;
  const last = quote.lastTradePrice;
  if (!trail || last <= 0) return order.trailingStop;
  // At a last price of 200, 5 percent is a distance of 10, so a sale gets its stop at 190.
  const distance = (trail.type as TrailType) === TrailType.ByPercent ? (last * trail.value) / 100 : trail.value;
  const stop = Number((isBuying(side) ? last + distance : last - distance).toFixed(6));
  if (order.trailingStop === undefined) return stop;
  // If the price of that sale rises to 210, the stop moves to 199.5 and stays there when the price
  // falls back to 200.
  return isBuying(side) ? Math.min(order.trailingStop, stop) : Math.max(order.trailingStop, stop);
}
