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

type Texts = Pick<Translations, 'LOGGED_OUT_SUCCESSFULLY' | 'LOGIN_REFUSED' | 'SERVICE_NOT_SET_UP'>;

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
  return reason || (status === AuthStatus.ServerError ? texts.LOGIN_REFUSED : '');
}
