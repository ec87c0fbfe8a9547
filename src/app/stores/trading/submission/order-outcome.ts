import { OrderStatus } from '@protocol/codes/orders';
import { TradeResponse } from '@app/core/trade/trade-response';

/** What became of an order, or of a request for money, that was sent. */
export type OrderOutcome =
  /** Under the reference the brokerage keeps a request for money; orders have none. */
  | { readonly kind: 'accepted'; readonly referenceId?: string }
  | { readonly kind: 'refused'; readonly reason: string }
  /** It never reached the brokerage; the reason may be missing. */
  | { readonly kind: 'notSent'; readonly reason: string | undefined }
  /** Nobody has answered in time: the order may be there or not. */
  | { readonly kind: 'unknown'; readonly settled: Promise<SettledOutcome | undefined> };

/** What is certain. */
export type SettledOutcome = Exclude<OrderOutcome, { readonly kind: 'unknown' }>;

interface ReportedOrder {
  readonly orderStatus?: OrderStatus;
  readonly responseText?: string;
}

/** Reads the answer to an order. A refusal may hold no order, that of a change the order as it still stands. */
export function outcomeOf({ header, data }: Pick<TradeResponse, 'header' | 'data'>, isChange = false): SettledOutcome {
  const order = data['orderDetail'] as ReportedOrder | undefined;
  const { orderStatus, responseText } = order ?? {};
  const isRefused = !order || orderStatus === OrderStatus.REJECTED || (isChange && !!header.errorCode);
  const reason = [responseText, header.rejectReason, orderStatus].find(Boolean) ?? '';
  if (isRefused) return { kind: 'refused', reason };
  return orderStatus ? { kind: 'accepted' } : { kind: 'notSent', reason: header.rejectReason };
}
