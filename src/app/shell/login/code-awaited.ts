import { AuthStatus, AuthenticationResult } from '@app/core/session/auth-status';

/** The latest login has asked for a code that the user was sent. */
export function isCodeAwaited({ status }: AuthenticationResult): boolean {
  return status === AuthStatus.OTP || status === AuthStatus.TwoFactorAuthentication;
}
