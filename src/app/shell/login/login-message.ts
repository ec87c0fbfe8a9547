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

type Texts = Pick<Translations, 'LOGGED_OUT_SUCCESSFULLY' | 'LOGIN_REFUSED' | 'SERVICE_NOT_SET_UP'>;

/** What the page tells of the latest result; null where it has nothing to tell. A missing setting explains a lost line. */
export function loginMessage(result: AuthenticationResult, texts: Texts, missingSetting?: string): LoginMessage | null {
  const { status, channel = Channels.Trade } = result;
  const text = textOf(result, texts, missingSetting);
  if (SILENT.includes(status) || !text || channel !== Channels.Trade) return null;
  const hasSignedOut = status === AuthStatus.LogOut && text === texts.LOGGED_OUT_SUCCESSFULLY;
  return { text, isSuccess: status === AuthStatus.PasswordChange || hasSignedOut };
}

function textOf({ status, reason }: AuthenticationResult, texts: Texts, missingSetting?: string): string {
  // The reason is a code for the institution: the customer can't do anything about it.
  const fault = status === AuthStatus.NetworkError ? missingSetting : undefined;
  if (fault ?? status === AuthStatus.MetaDataFailed) return `${texts.SERVICE_NOT_SET_UP} (${fault ?? reason})`;
  return reason || (status === AuthStatus.ServerError ? texts.LOGIN_REFUSED : '');
}
