import { TradeErrorCodes } from '@protocol/trade/error-codes';
import type { TradeRecord } from '../accounts/accounts';
import type { Environment } from '../server/environment';
import type { TradeHandler } from './handlers';

/** Lets a request through only with the trading password, for customers who are asked for it. */
export function withTradingPassword(
  { access, accounts }: Environment,
  handler: TradeHandler,
  refused: TradeRecord = { status: 0 },
): TradeHandler {
  return (session, data, call) => {
    const level = accounts.customer(session.userId)?.level2AuthType ?? 0;
    if (access.tradingPassword.admits(session, level, data)) return handler(session, data, call);
    return { errorCode: TradeErrorCodes.InvalidTradingPassword, rejectReason: 'Wrong trading password', data: refused };
  };
}
