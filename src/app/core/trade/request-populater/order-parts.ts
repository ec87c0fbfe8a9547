import { ConditionalOrderCategory, OrderConditionType, StopPriceType } from '@protocol/codes/order-conditions';
import { OrderTypes, TifTypes, hasStopPrice } from '@protocol/codes/orders';
import { OrderField, OrderMessage } from '../order-terms';
import { OrderToSend } from './order-to-send';

/** Fields that the message has under the same name. */
export function pick<Name extends keyof OrderToSend & OrderField>(
  order: OrderToSend,
  ...names: readonly Name[]
): OrderMessage {
  return Object.fromEntries(names.map(name => [name, order[name]]));
}

/** The account stands under two names, and the back end reads both. */
export function account({ securityAccountNumber }: OrderToSend): OrderMessage {
  return { securityAccountNumber, portfolioID: securityAccountNumber };
}

export function flag(value: unknown): number {
  return value ? 1 : 0;
}

/** A field without a number stays out of the message: in an amendment that means unchanged, where null would remove. */
export function numberOrNothing(value: unknown): number | undefined {
  return value === null || value === undefined || value === '' ? undefined : Number(value);
}

/** Year to second in local time: the back end takes the digits as the clock on the wall. */
export function wireExpiry(date: Date | null | undefined): string | null {
  if (!date) return null;
  const parts = [date.getMonth() + 1, date.getDate(), date.getHours(), date.getMinutes(), date.getSeconds()];
  return `${date.getFullYear()}${parts.map(part => String(part).padStart(2, '0')).join('')}`;
}

/** A date that was chosen, or that the order had before, counts only while it is good till a date. */
export function goodTillDate({ goodTillDateExpDate, tifType }: OrderToSend): Date | null | undefined {
  return tifType === TifTypes.GOOD_TILL_DATE ? goodTillDateExpDate : null;
}

/** Who has never named a date leaves the order the one that the brokerage has told. */
export function amendedExpiry(order: OrderToSend): unknown {
  return order.goodTillDateExpDate ? wireExpiry(goodTillDate(order)) : order.expireTime;
}

/** An order for all or nothing has to be filled at once in full. */
export function minimumQuantity({ isAllOrNoneSelected, orderQuantity, minimumQuantity }: OrderToSend): unknown {
  return isAllOrNoneSelected ? orderQuantity : minimumQuantity;
}

/** Of orders that have no bracket; other types have no stop price either. */
export function stopPrice(order: OrderToSend): OrderMessage {
  return hasStopPrice(order.orderType) ? { stopPrice: order.stopPrice } : {};
}

export function trail({ orderType, trailType, trailValue }: OrderToSend): OrderMessage {
  return orderType === OrderTypes.TrailingStop ? { trailType, trailValue: numberOrNothing(trailValue) } : {};
}

export function condition(order: OrderToSend): OrderMessage {
  return {
    condOrderCategory: ConditionalOrderCategory.Default,
    condOrderOpperatorType: order.condOrderOpperator,
    ...pick(order, 'condOrderValue', 'condOrderField'),
  };
}

/** Take-profit and stop-loss of a new order. Prices that were typed before the user gave up the bracket don't leave. */
export function bracket(order: OrderToSend): OrderMessage {
  const isBracket = !!order.isBracketOrderSelected || order.conditionType === OrderConditionType.BRACKET;
  const stopLoss = isBracket ? priceOrNull(order.stopLossVal) : null;
  const takeProfit = isBracket ? priceOrNull(order.takeProfitVal) : null;
  return {
    stopPriceType: isBracket ? StopPriceType.Bracket : StopPriceType.Normal,
    stopPrice: hasStopPrice(order.orderType) ? order.stopPrice : stopLoss,
    maximumPrice: takeProfit,
    bracketStopLoss: stopLoss,
    bracketTakeProfit: takeProfit,
  };
}

/** A bracket without any price would leave as a plain order. */
export function isEmptyBracket({ stopPriceType, bracketStopLoss, bracketTakeProfit }: OrderMessage): boolean {
  return stopPriceType === StopPriceType.Bracket && bracketStopLoss === null && bracketTakeProfit === null;
}

function priceOrNull(price: number | null | undefined): number | null {
  return Number(price) > 0 ? Number(price) : null;
}
