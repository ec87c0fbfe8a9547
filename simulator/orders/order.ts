import { OVERNIGHT_EXCHANGE } from '@protocol/codes/market-data';
import { OrderStatus, TradingSession } from '@protocol/codes/orders';
import type { OrderKind } from '@protocol/trade/order-messages';
import { NO_FEES, type Fees } from '../accounts/fees';
import type { Minor } from '../accounts/money';
import type { SymbolKey } from '../market/instrument';

export interface Leg {
  readonly key: SymbolKey;
  readonly side: string;
}

export interface Condition {
  readonly field: number;
  readonly operator: number;
  readonly value: number;
}

export interface Trail {
  readonly type: number;
  readonly value: number;
}

/** What the customer asked for, checked and complete; prices are in the quoted unit, 0 means none. */
export interface Ticket {
  readonly account: string;
  readonly key: SymbolKey;
  readonly side: string;
  readonly orderType: string;
  readonly tif: number;
  readonly quantity: number;
  /** Amount in the major currency instead of a quantity. */
  readonly amount?: number;
  readonly price: number;
  readonly stopPrice: number;
  readonly stopLoss: number;
  readonly takeProfit: number;
  readonly minimumQuantity: number;
  readonly maximumFlow: number;
  readonly dayOrder: boolean;
  readonly session: string;
  readonly category: number;
  readonly conditionType: number;
  readonly isFractional: boolean;
  readonly condition?: Condition;
  readonly trail?: Trail;
  /** "YYYYMMDDHHmmss" by the clock on the exchange's wall. */
  readonly expireTime?: string;
  readonly optionStrategy?: number;
  readonly strategyId?: string;
  readonly legs?: readonly Leg[];
  readonly investmentRequest?: number;
  /** Lot of a bond or managed investment that is sold. */
  readonly lotId?: string;
  /** Fields that are only kept and given back. */
  readonly extra: Readonly<Record<string, unknown>>;
}

export interface Execution {
  readonly id: string;
  readonly time: number;
  readonly price: number;
  readonly quantity: number;
  readonly commission: Minor;
}

/** Plain data: orders are saved and read back as they are. */
export interface Order {
  readonly id: string;
  /** The order that this one replaced, or meant to change. */
  readonly originalId?: string;
  /** Stays the same through amendments: money and quantity are held back under it. */
  readonly reservationId: string;
  readonly userId: string;
  readonly kind: OrderKind;
  readonly parentId?: string;
  readonly placedAt: number;
  ticket: Ticket;
  status: OrderStatus;
  changedAt: number;
  reason?: string;
  /** Last answered request on this order. */
  requestId: string;
  filled: number;
  filledValue: Minor;
  fees: Fees;
  /** That the bonds filled so far had earned since their last coupon; paid with their price. */
  interest?: Minor;
  executions: Execution[];
  isConditionMet: boolean;
  isStopMet: boolean;
  /** Stop price of a trailing stop as it follows the market. */
  trailingStop?: number;
  isInBook: boolean;
  /** Trading date of the first session that the order took part in. */
  sessionDate?: string;
}

/** An order with which nothing has been done yet. */
export function newOrder(
  values: Pick<Order, 'id' | 'userId' | 'kind' | 'requestId' | 'ticket'> & Partial<Order>,
  time: number,
): Order {
  return {
    reservationId: values.id,
    placedAt: time,
    changedAt: time,
    status: OrderStatus.PENDING_NEW,
    filled: 0,
    filledValue: 0,
    fees: NO_FEES,
    executions: [],
    isConditionMet: false,
    isStopMet: false,
    isInBook: false,
    ...values,
  };
}

const OPEN: readonly OrderStatus[] = [
  OrderStatus.PENDING_NEW,
  OrderStatus.QUEUED,
  OrderStatus.PARTIALLY_FILLED,
  OrderStatus.PENDING_TRIGGER,
  OrderStatus.PROCESSING,
  OrderStatus.PENDING_CANCEL,
  OrderStatus.PENDING_CANCEL_OFFMKT,
];

export function isOpen(order: Order): boolean {
  return OPEN.includes(order.status);
}

/** Whether the customer has asked to cancel it. */
export function isLeaving(order: Order): boolean {
  return order.status === OrderStatus.PENDING_CANCEL || order.status === OrderStatus.PENDING_CANCEL_OFFMKT;
}

/** Where an order meets others: in the night US shares trade under the same code on an exchange of their own. */
export function venueOf({ key, session }: Pick<Ticket, 'key' | 'session'>): SymbolKey {
  return session === (TradingSession.OVN_MARKET as string)
    ? `${OVERNIGHT_EXCHANGE}${key.slice(key.indexOf('~'))}`
    : key;
}

export function exchangeCodeOf(key: SymbolKey): string {
  return key.slice(0, key.indexOf('~'));
}
