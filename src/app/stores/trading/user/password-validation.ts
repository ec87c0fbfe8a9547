import { RequestResult } from '@protocol/codes/passwords';
import { TradeRecord } from '@protocol/trade/data';

/** What the back end says of a trading password. */
export interface PasswordValidation {
  readonly validTradePassword: boolean;
  readonly passwordStatus?: RequestResult;
}

/** Nothing where an answer holds no verdict: a request that failed says nothing about the password. */
export function passwordValidation({ level2AuthStatus }: TradeRecord): PasswordValidation | undefined {
  if (typeof level2AuthStatus !== 'number') return undefined;
  if (level2AuthStatus === Number(RequestResult.Success)) return { validTradePassword: true };
  return { validTradePassword: false, passwordStatus: level2AuthStatus };
}
