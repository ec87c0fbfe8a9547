/*
 * Gives each numeric trading request type the same handler. A request first meets the faults set
 * for its group and type, then the check of the trading password, and reaches the order machine
 * when both let it through. All three ways end in an order answer, which is reshaped into the
 * trade answer with the order under its data.
 */
import { TradeErrorCodes } from '@protocol/trade/error-codes';
import { TradingRequestTypes } from '@protocol/trade/message-types';
import type { OrderAnswer, OrderRequest } from '../../orders/orders';
import type { HandlerGroup, HandlerTable, TradeAnswer, TradeHandler } from '../handlers';

const WRONG_PASSWORD = 'Wrong trading password';

/** Orders of every kind. A refused one has a record too, so also what is refused here goes through the order machine. */
export const tradingHandlers: HandlerGroup = (environment): HandlerTable => {
  const { accounts, access, faults, isTerse, orders } = environment;

  const handle: TradeHandler = (session, data, call) => {
    const { userId } = session;
    const type = call.messageType;
    const requestId = isTerse ? '' : (call.clientRequestId ?? '');
    const request: OrderRequest = { userId, type, requestId, data };
    const reason = faults.refusal(`${call.messageGroup}/${type}`);
    // The reason alone tells of the fault; the error code stays NoError.
    if (reason !== undefined) return answerOfOrder(orders.refuse(request, TradeErrorCodes.NoError, reason));
    // A customer without a record counts as level 0.
    const level = accounts.customer(userId)?.level2AuthType ?? 0;
    if (!access.tradingPassword.admits(session, level, data)) {
      return answerOfOrder(orders.refuse(request, TradeErrorCodes.InvalidTradingPassword, WRONG_PASSWORD));
    }
    return answerOfOrder(orders.handle(request));
  };

  // The values of a numeric enum include its names, which are no message types.
  const types = Object.values(TradingRequestTypes).filter(type => typeof type === 'number');
  return Object.fromEntries(types.map(type => [type, handle]));
};

function answerOfOrder({ type, responseStatus, errorCode, rejectReason, order }: OrderAnswer): TradeAnswer {
  return { type, responseStatus, errorCode, rejectReason, data: { orderDetail: order } };
}
