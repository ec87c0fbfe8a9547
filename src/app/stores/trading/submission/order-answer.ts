import { OrderStatus } from '@protocol/codes/orders';
import { isOrderRecord, recordsOf } from '@protocol/trade/record-guards';
import { OrderRecord } from '@protocol/trade/records';
import { TradeResponse, isRefusal } from '@app/core/trade/trade-response';
import { isDecided } from '../response-handler/trade-inquiries.service';
import { IsTaken, SentOrder, findListed } from './listed-order';

/**
 * Whether a message of the back end tells what became of this order. A message that names a request is about that
 * request alone. Any other message may be news: of another order in the symbol, or of a trade in the order that is to
 * be changed. So it has to show the sent order, or the change, as a list would. Hand in the order that was sent, or a
 * copy made after sending.
 */
export function isAnswerTo(sent: SentOrder, response: TradeResponse, isTaken: IsTaken): boolean {
  const { data, header } = response;
  const { submission } = sent;
  if (!submission || !isDecided(response) || !tellsOutcome(response)) return false; // nothing answers what has not left
  if (header.clientRequestId !== undefined) return header.clientRequestId === submission.clientRequestId;
  const [order] = recordsOf([data['orderDetail']], isOrderRecord);
  if (!order) return false;
  const isRefused = isRefusal(header) || order.orderStatus === OrderStatus.REJECTED;
  const isRefusedChange = isRefused && order.clientOrderId === submission.changedOrderId;
  return isRefusedChange || !!findListed(sent, [order], isTaken);
}

/** An answer that names no state of the order decides nothing: the list has to tell. */
function tellsOutcome({ data, header }: TradeResponse): boolean {
  const { orderStatus } = (data['orderDetail'] ?? {}) as Partial<OrderRecord>;
  return !!header.isUnsent || isRefusal(header) || !!orderStatus;
}
