import { OrderConditionType, ConditionalOrderFields } from '@protocol/codes/order-conditions';
import { OrderCategory, OrderTypes, TifTypes, TradingSession } from '@protocol/codes/orders';
import { setFields } from '@app/core/live/set-fields';
import { toNumber } from '../money/amounts';
import { NO_VALUE_TEXT } from '../orders/order-fields';
import { OrderTicketEntity } from '../orders/order-ticket-entity';

/**
 * What can be said of an order, by its kind, its type and what exchange and customer allow. The form shows these, the
 * check asks for them, the summary lists them, and a new order leaves without the others.
 */
export interface OrderTerms {
  /** It can be entered by its value, too. */
  readonly value: boolean;
  readonly price: boolean;
  readonly stopPrice: boolean;
  /** How far the stop price follows the market. */
  readonly trail: boolean;
  /** Another time in force than the day. */
  readonly tifType: boolean;
  readonly expiryDate: boolean;
  /** Other hours than the regular ones. */
  readonly session: boolean;
  /** The night, which has a right of its own. */
  readonly overnight: boolean;
  readonly condition: boolean;
  readonly bracket: boolean;
  readonly allOrNone: boolean;
  readonly dayOrder: boolean;
  readonly disclosedQuantity: boolean;
}

export type TermName = keyof OrderTerms;

/** Conditions and brackets begin with orders that trade at once, or at a price. */
export function tradesWithoutStop({ orderType }: Pick<OrderTicketEntity, 'orderType'>): boolean {
  return orderType === OrderTypes.Limit || orderType === OrderTypes.Market;
}

/** So much money is to be spent or raised. Until an amount is typed, the value only says what the quantity is worth. */
export function isForAmount({
  byOrderQuantity,
  isAmountGiven,
}: Pick<OrderTicketEntity, 'byOrderQuantity' | 'isAmountGiven'>): boolean {
  return isAmountGiven && !byOrderQuantity;
}

/** The order waits for a price of its symbol, also while parts of the condition are still missing. */
export function hasCondition({
  condOrderField,
  conditionType,
}: Pick<OrderTicketEntity, 'condOrderField' | 'conditionType'>): boolean {
  // A bracket names a price too, but doesn't wait for it.
  return condOrderField !== ConditionalOrderFields.None && conditionType !== OrderConditionType.BRACKET;
}

/** It ends on the last day of its condition: the message of a new order has room for one day. */
export function endsWithCondition(
  order: Pick<OrderTicketEntity, 'condOrderExpDate' | 'condOrderField' | 'conditionType' | 'isAmendOrder'>,
): boolean {
  return !order.isAmendOrder && hasCondition(order) && !!order.condOrderExpDate;
}

/** Some exchanges allow it from a value on, which the customer may still be typing: his choice waits for that. */
export function insistsOnAll({
  disableAllOrNone,
  isAllOrNoneSelected,
  isAmendOrder,
}: Pick<OrderTicketEntity, 'disableAllOrNone' | 'isAllOrNoneSelected' | 'isAmendOrder'>): boolean {
  return isAllOrNoneSelected && (isAmendOrder || !disableAllOrNone);
}

/** Where the market stands once the order has waited: at the price of now it might never trade. 0: it doesn't wait. */
export function awaitedPrice(
  order: Pick<OrderTicketEntity, 'condOrderField' | 'condOrderValue' | 'conditionType' | 'stopPrice'>,
  { stopPrice, condition }: Pick<OrderTerms, 'stopPrice' | 'condition'>,
): number {
  if (stopPrice) return toNumber(order.stopPrice);
  return condition && hasCondition(order) ? toNumber(order.condOrderValue) : 0;
}

/** Sells what is held already, at a profit or to stop a loss. */
export function isProtectiveSale({
  conditionType,
  orderCategory,
}: Pick<OrderTicketEntity, 'conditionType' | 'orderCategory'>): boolean {
  return conditionType === OrderConditionType.BRACKET && orderCategory === OrderCategory.CONDITIONAL;
}

/** The validity that the customer reads: what protects his shares has a day for the wire alone, and stays until it sells. */
export function shownTif(
  order: Pick<OrderTicketEntity, 'conditionType' | 'orderCategory' | 'tifType'>,
): TifTypes | null | undefined {
  return isProtectiveSale(order) ? TifTypes.GOOD_TILL_CANCEL : order.tifType;
}

type Values = Partial<OrderTicketEntity>;

/** What an order holds where it lacks the term. */
const emptyTerms: Readonly<Record<TermName, (order: OrderTicketEntity) => Values>> = {
  value: () => ({ byOrderQuantity: true }),
  price: () => ({ orderPrice: NO_VALUE_TEXT }),
  stopPrice: () => ({ stopPrice: 0 }),
  trail: () => ({ trailValue: 0, formatedTrailValue: NO_VALUE_TEXT }),
  tifType: () => ({ tifType: TifTypes.DAY_ORDER }),
  expiryDate: () => ({ goodTillDateExpDate: null }),
  session: () => ({ tradeSession: TradingSession.MARKET_HOURS, isOutsideRTH: false }),
  overnight: () => ({ isOvernightSession: false }),
  condition: order => (hasCondition(order) ? noCondition() : {}),
  bracket: order => ({ ...(order.isBracketOrderSelected ? noCondition() : {}), ...noBracket() }),
  allOrNone: () => ({ isAllOrNoneSelected: false }),
  dayOrder: () => ({ dayOrder: false }),
  disclosedQuantity: () => ({ maximumFlow: 0 }),
};

/** A copy that says nothing else. */
export function withTerms(order: OrderTicketEntity, terms: OrderTerms): OrderTicketEntity {
  const missing = (Object.keys(emptyTerms) as TermName[]).filter(name => !terms[name]);
  const changes = missing.map(name => emptyTerms[name](order));
  const sent = order.copy();
  const size = { byOrderQuantity: !isForAmount(order), maximumFlow: toNumber(order.maximumFlow) };
  setFields(sent, size, { isAllOrNoneSelected: insistsOnAll(order) }, ...changes);
  return sent;
}

export function noCondition() {
  return {
    conditionType: OrderConditionType.NONE,
    condOrderField: ConditionalOrderFields.None,
    condOrderValue: null,
    condOrderExpDate: null,
    isConditionDefined: false,
  } satisfies Values;
}

export function noBracket() {
  return { isBracketOrderSelected: false, takeProfitVal: null, stopLossVal: null } satisfies Values;
}
