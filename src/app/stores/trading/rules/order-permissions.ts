import { HoldingType } from '@protocol/codes/accounts';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { OrderCategory, OrderSides, OrderStatus, OrderTypes, TifTypes, isSale } from '@protocol/codes/orders';
import { PortfolioRecord } from '@protocol/trade/records';
import { OrderEntity } from '../orders/order-entity';
import { finished, invalidated } from '../orders/order-progress';
import { CodeList, holdsCode } from './trading-rules';

const bracketClasses: ReadonlySet<number> = new Set([AssetClassTypes.Equity, AssetClassTypes.ETF]);

/** Good until somebody or some day ends it: the brokerage itself may have to watch such an order. */
const goodTill: ReadonlySet<number | null | undefined> = new Set([TifTypes.GOOD_TILL_CANCEL, TifTypes.GOOD_TILL_DATE]);

/** What the exchange says of orders in the book. */
export interface AmendmentRules {
  readonly statuses: CodeList | undefined;
  readonly orderTypes: CodeList | undefined;
}

/** Bonds and options can be changed while they can be taken back, in all types unless their exchange names some. */
export function canAmend(order: OrderEntity, { statuses, orderTypes }: AmendmentRules): boolean {
  const { isFractionalTrading, orderCategory, orderStatus, orderType } = order;
  if (orderCategory === FIXED_INCOME || orderCategory === OPTION_ORDER) {
    return canCancel(order, undefined) && (!orderTypes || holdsCode(orderTypes, orderType));
  }
  return !isFractionalTrading && holdsCode(statuses, orderStatus) && holdsCode(orderTypes, orderType);
}

type Stage = Pick<OrderEntity, 'orderCategory' | 'orderStatus'>;

const { FIXED_INCOME, FUND_ORDER, INVESTMENT_STRATEGY, OPTION_ORDER, US_Treasury } = OrderCategory;
const isOnItsWay = ({ orderStatus }: Stage) =>
  !finished.has(orderStatus) && !invalidated.has(orderStatus) && !leaving.has(orderStatus);
const leaving: ReadonlySet<OrderStatus | undefined> = new Set([
  OrderStatus.PENDING_CANCEL,
  OrderStatus.PENDING_CANCEL_OFFMKT,
  OrderStatus.SEND_TO_BROKER_CANCEL,
]);

/** Their orders are taken back by what has become of them: no exchange has rules for that. */
const products: Readonly<Partial<Record<OrderCategory, (order: Stage) => boolean>>> = {
  [FIXED_INCOME]: order => isOnItsWay(order) && order.orderStatus !== OrderStatus.PROCESSING,
  [FUND_ORDER]: ({ orderStatus }) => orderStatus === OrderStatus.PENDING_NEW,
  [INVESTMENT_STRATEGY]: isOnItsWay,
  [OPTION_ORDER]: isOnItsWay,
  [US_Treasury]: isOnItsWay,
};

export function canCancel(order: Stage, statuses: CodeList | undefined): boolean {
  return products[order.orderCategory]?.(order) ?? holdsCode(statuses, order.orderStatus);
}

/** The side that closes a position. Where short sales have a side of their own, so has buying back, if it is taken. */
export function closingSide(
  holdingType: HoldingType | string | undefined,
  quantity: number | undefined,
  allowedSides = '',
): OrderSides {
  if (Number(holdingType) === Number(HoldingType.Long)) return Number(quantity) < 0 ? OrderSides.Buy : OrderSides.Sell;
  const allowed = allowedSides.split(',');
  const hasOwnSide = [OrderSides.ShortSell, OrderSides.BuyToCover].every(side => allowed.includes(side));
  return hasOwnSide ? OrderSides.BuyToCover : OrderSides.Buy;
}

/** What is held short is sold and bought back by sides of their own, where the exchange has them. */
export function sideOnHolding(side: OrderSides, isLong: boolean, allowedSides = ''): OrderSides {
  const plain = isSale(side) ? OrderSides.Sell : OrderSides.Buy;
  const short = isSale(side) ? OrderSides.ShortSell : OrderSides.BuyToCover;
  return !isLong && allowedSides.split(',').includes(short) ? short : plain;
}

/** Take-profit and stop-loss can follow orders in such instruments. */
export function canBeBracketed({ assetClass }: { readonly assetClass?: number | string }): boolean {
  return bracketClasses.has(Number(assetClass));
}

/** The order is a purchase that is or may still be filled, so that there is something to protect. */
export function canBracketFollow(order: OrderEntity): boolean {
  const { isFractionalTrading, side, orderType, orderStatus, filledQty = 0 } = order;
  if (isFractionalTrading || side !== OrderSides.Buy || orderType === OrderTypes.TrailingStop) return false;
  switch (orderStatus) {
    case OrderStatus.QUEUED:
    case OrderStatus.FILLED:
      return true;
    case OrderStatus.CANCELLED:
    case OrderStatus.EXPIRED:
      return filledQty > 0;
    default:
      return false;
  }
}

/** The portfolio may buy for more than its cash, within the day or for longer. */
export function hasMargin(portfolio: PortfolioRecord, mayTradeWithinDay: boolean): boolean {
  return (mayTradeWithinDay && !!portfolio.dayMarginEnabled) || !!portfolio.overNightMarginEnabled;
}

/** A time in force that a ticket offers. */
export interface TifChoice {
  readonly value: TifTypes;
  readonly isDisabled: boolean;
}

/** An order that the brokerage watches itself can't become good-till or cease to be it in an amendment. */
export function tifChoices(codes: readonly TifTypes[], order: OrderEntity, isAmendment: boolean): readonly TifChoice[] {
  const isBound = isAmendment && order.isInternalhandledGtcGtd;
  const isGoodTill = goodTill.has(order.tifType);
  return codes.map(value => ({
    value,
    isDisabled: isBound && (isGoodTill ? value !== order.tifType : goodTill.has(value)),
  }));
}
