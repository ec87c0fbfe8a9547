import { Channels } from '@protocol/codes/connections';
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

/** What the page tells of the latest result; null where it has nothing to tell. */
export function loginMessage(result: AuthenticationResult, loggedOutText: string): LoginMessage | null {
  const { status, reason, channel = Channels.Trade } = result;
  if (SILENT.includes(status) || !reason || channel !== Channels.Trade) return null;
  const isSuccess = status === AuthStatus.PasswordChange || (status === AuthStatus.LogOut && reason === loggedOutText);
  return { text: reason, isSuccess };
}
