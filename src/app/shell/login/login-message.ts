import { Channels } from '@protocol/codes/connections';
import { Translations } from '@app/core/localization/translations';
import { AuthStatus, AuthenticationResult } from '@app/core/session/auth-status';

export interface LoginMessage {
  readonly text: string;
  readonly isSuccess: boolean;
}

/** These say nothing that is to be read on the login page. */
const SILENT: readonly AuthStatus[] = [
  AuthStatus.Initiate,
  AuthStatus.Success,
  AuthStatus.BiometricCancel,
  AuthStatus.BackFromForgotPassword,
  AuthStatus.PravoInquirePollExpire,
];

const FAILURES: readonly AuthStatus[] = [AuthStatus.NetworkError, AuthStatus.ServerError];

/** Where the back end gives no reason. */
const usualReasons = {
  [AuthStatus.ServerError]: 'LOGIN_REFUSED',
  [AuthStatus.NetworkError]: 'NETWORK_ERROR',
  [AuthStatus.AccountExpired]: 'LOGIN_EXPIRED',
  [AuthStatus.AccountActivationRequired]: 'LOGIN_NOT_ACTIVATED',
  [AuthStatus.OTPDisallow]: 'LOGIN_CODE_DISALLOWED',
  [AuthStatus.MaxTRSConnectionsExceeded]: 'LOGIN_SERVER_BUSY',
  [AuthStatus.TradeServerDisconnected]: 'LOGIN_SERVER_BUSY',
  [AuthStatus.Expire]: 'SESSION_TIMEOUT_MSG',
  [AuthStatus.LogOut]: 'SESSION_TIMEOUT_MSG',
} as const satisfies Partial<Record<AuthStatus, keyof Translations>>;

type UsualReason = (typeof usualReasons)[keyof typeof usualReasons];
type Texts = Pick<Translations, 'LOGGED_OUT_SUCCESSFULLY' | 'SERVICE_NOT_SET_UP' | UsualReason>;

/** What the page tells of the latest result; null where it has nothing to tell. `obstacle`: a setting without which no login gets through. */
export function loginMessage(result: AuthenticationResult, texts: Texts, obstacle?: string): LoginMessage | null {
  const { status, channel = Channels.Trade } = result;
  const text = textOf(result, texts, obstacle);
  if (SILENT.includes(status) || !text || channel !== Channels.Trade) return null;
  const hasSignedOut = status === AuthStatus.LogOut && text === texts.LOGGED_OUT_SUCCESSFULLY;
  return { text, isSuccess: status === AuthStatus.PasswordChange || hasSignedOut };
}

function textOf({ status, reason }: AuthenticationResult, texts: Texts, obstacle?: string): string {
  // The reason is a code for the institution: the customer can't do anything about it.
  const fault = FAILURES.includes(status) ? obstacle : undefined;
  if (fault ?? status === AuthStatus.MetaDataFailed) return `${texts.SERVICE_NOT_SET_UP} (${fault ?? reason})`;
  const usual = (usualReasons as Readonly<Partial<Record<AuthStatus, UsualReason>>>)[status];
  return reason || (usual ? texts[usual] : '');
}
