import { OrderStatus } from '@protocol/codes/orders';
import { TradeResponse, isRefusal } from '@app/core/trade/trade-response';

/** What became of an order, or of a request for money, that was sent. */
export type OrderOutcome =
  /** Under the reference the brokerage keeps a request for money; orders have none. */
  | { readonly kind: 'accepted'; readonly referenceId?: string }
  | { readonly kind: 'refused'; readonly reason: string }
  /** It never reached the brokerage, or has not as far as its lists tell; the reason may be missing. */
  | { readonly kind: 'notSent'; readonly reason: string | undefined }
  /** Nobody has answered in time: the order may be there or not. */
  | { readonly kind: 'unknown'; readonly settled: Promise<SettledOutcome | undefined> };

/** What is certain. */
export type SettledOutcome = Exclude<OrderOutcome, { readonly kind: 'unknown' }>;

interface ReportedOrder {
  readonly orderStatus?: OrderStatus;
  readonly responseText?: string;
}

/**
 * Reads the answer to an order. A refusal may hold no order, and that of a change the order as it still stands: there the
 * header decides. Of a new order its status does, as a brokerage may refuse a repetition and name the order that it has.
 */
export function outcomeOf({ header, data }: Pick<TradeResponse, 'header' | 'data'>, isChange = false): SettledOutcome {
  const { orderStatus, responseText } = (data['orderDetail'] ?? {}) as ReportedOrder;
  const isRejected = orderStatus === OrderStatus.REJECTED;
  const reasons = [responseText, header.rejectReason, isRejected ? orderStatus : ''];
  if (isRejected || (!header.isUnsent && isRefusal(header) && (isChange || !orderStatus)))
    return { kind: 'refused', reason: reasons.find(Boolean) ?? '' };
  return orderStatus ? { kind: 'accepted' } : { kind: 'notSent', reason: header.rejectReason };
}
