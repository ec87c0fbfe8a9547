/*
 * Builds the lookup table for trade requests that must work before a login, keyed by message type.
 * The login, password and account help modules each supply a part; only the login part receives
 * the trade lines, because it ties sessions to them.
 */
import { TradeAuthRequestTypes as Type } from '@protocol/trade/message-types';
import type { TradeRecord } from '../../accounts/accounts';
import type { Environment } from '../../server/environment';
import type { TradeAnswer, TradeCall } from '../handlers';
import type { TradeLine, TradeLines } from '../trade-line';
import { accountHelpHandlers } from './account-help';
import { loginHandlers } from './login';
import { passwordHandlers } from './passwords';

/** These requests come also from sockets without a session. Nothing is sent when no answer comes back. */
export type AuthenticationHandler = (line: TradeLine, data: TradeRecord, call: TradeCall) => TradeAnswer | undefined;
export type AuthenticationTable = Readonly<
  Partial<Record<Type, AuthenticationHandler>> & Record<number, AuthenticationHandler | undefined>
>;

export function authenticationHandlers(environment: Environment, lines: TradeLines): AuthenticationTable {
  // Later parts win if two modules claim the same message type, so their types have to stay
  // distinct.
  return {
    ...loginHandlers(environment, lines),
    ...passwordHandlers(environment),
    ...accountHelpHandlers(environment),
  };
}
