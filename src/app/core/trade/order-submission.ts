import { TradeMetaGroups } from '@protocol/trade/groups';
import { OrderResponseTypes } from '@protocol/trade/response-types';
import { TradeResponse } from './trade-response';

/** What an order remembers of its last way to the back end, to know the answer when it comes. */
export interface OrderSubmission {
  readonly clientRequestId: string;
  /** The order that was to be amended or cancelled; none for a new one. */
  readonly changedOrderId?: string | undefined;
  /** Orders that were there before: what happens to them is no answer to a new one. */
  readonly knownOrderIds: ReadonlySet<string>;
}

/** Published in place of the back end's answer to an order that never left; it has no status. */
export function internalError(exchange: string, symbol: string, clientRequestId?: string, rejectReason?: string) {
  const messageType = OrderResponseTypes.InternalError;
  return new TradeResponse({
    header: { messageGroup: TradeMetaGroups.Trading, messageType, clientRequestId, rejectReason, isUnsent: true },
    data: { orderDetail: { exchange, symbol } },
  });
}
