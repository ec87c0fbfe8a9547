import { OrderStatus } from '@protocol/codes/orders';
import { TradeResponse, isRefusal } from '@app/core/trade/trade-response';

/** What became of an order, or of a request for money, that was sent. */
export type OrderOutcome =
  /** The brokerage keeps requests for money under a reference; orders have none. */
  | { readonly kind: 'accepted'; readonly referenceId?: string }
  | { readonly kind: 'refused'; readonly reason: string }
  /** The request never reached the brokerage, or no list holds it yet; the reason may be missing. */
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
 * Reads the answer to an order, or its record in a list. The header decides: a refusal may hold the order as it was
 * sent, or as it still stands. Only for a new order that was sent twice the record decides: a brokerage may refuse the
 * second message and name the order that it has from the first.
 */
export function outcomeOf(
  { header, data }: Pick<TradeResponse, 'header' | 'data'>,
  isRepeated = false,
): SettledOutcome {
  if (header.isUnsent) return { kind: 'notSent', reason: header.rejectReason };
  const { orderStatus, responseText } = (data['orderDetail'] ?? {}) as ReportedOrder;
  const isRejected = orderStatus === OrderStatus.REJECTED;
  if (!isRejected && (!isRefusal(header) || (isRepeated && orderStatus))) return { kind: 'accepted' };
  return { kind: 'refused', reason: [responseText, header.rejectReason].find(Boolean) ?? '' };
}
