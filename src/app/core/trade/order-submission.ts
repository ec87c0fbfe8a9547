import { TradeMetaGroups } from '@protocol/trade/groups';
import { OrderResponseTypes } from '@protocol/trade/response-types';
import { TradeResponse, isRefusal } from './trade-response';

/** What an order remembers of its last way to the back end, to know the answer when it comes. */
export interface OrderSubmission {
  readonly clientRequestId: string;
  /** The order that was to be amended or cancelled; none for a new one. */
  readonly changedOrderId?: string | undefined;
  /** Orders that were there before: what happens to them is no answer to a new one. */
  readonly knownOrderIds: ReadonlySet<string>;
}

export interface SubmittedOrder {
  readonly exchangeCode?: string;
  readonly symbolCode?: string;
  readonly submission?: OrderSubmission;
}

interface ReportedOrder {
  readonly exchange?: unknown;
  readonly symbol?: unknown;
  readonly isin?: unknown;
  readonly clientOrderId?: unknown;
  readonly orgClientOrderId?: unknown;
}

/**
 * Whether an answer of the back end is the one to this order, and not news of another one in the same symbol. Hand in
 * the order that was sent, or a copy made after sending: the answer carries the id it was given then.
 */
export function isAnswerTo(order: SubmittedOrder, { header, data }: TradeResponse): boolean {
  const { clientRequestId } = header;
  const reported = data['orderDetail'] as ReportedOrder | undefined;
  if (!reported && !isRefusal(header)) return false;
  // Strategies are reported under the symbol of a leg or of a draft, some refusals without any: an id decides alone.
  if (clientRequestId !== undefined) return clientRequestId === order.submission?.clientRequestId;
  if (!reported || !isSameInstrument(order, reported)) return false;
  return reported.clientOrderId === undefined || isNewsOf(order.submission, reported);
}

/** Published in place of the back end's answer to an order that never left; it has no status. */
export function internalError(exchange: string, symbol: string, clientRequestId?: string, rejectReason?: string) {
  const messageType = OrderResponseTypes.InternalError;
  return new TradeResponse({
    header: { messageGroup: TradeMetaGroups.Trading, messageType, clientRequestId, rejectReason, isUnsent: true },
    data: { orderDetail: { exchange, symbol } },
  });
}

/**
 * Who has ordered a bond by its ISIN finds it under that, whatever its symbol. Portfolios that the advisory service has
 * built are reported as their draft, a point and the exchange.
 */
export function isSameInstrument({ exchangeCode, symbolCode }: SubmittedOrder, reported: ReportedOrder): boolean {
  const { exchange, symbol, isin } = reported;
  return (
    exchange === exchangeCode &&
    [symbol, isin].map(String).some(name => name === symbolCode || name === `${symbolCode}.${exchangeCode}`)
  );
}

function isNewsOf(
  submission: OrderSubmission | undefined,
  { clientOrderId, orgClientOrderId }: ReportedOrder,
): boolean {
  const { changedOrderId, knownOrderIds } = submission ?? {};
  if (changedOrderId !== undefined) return clientOrderId === changedOrderId || orgClientOrderId === changedOrderId;
  return typeof clientOrderId === 'string' && !knownOrderIds?.has(clientOrderId);
}
