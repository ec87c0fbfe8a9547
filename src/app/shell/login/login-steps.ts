import { Params } from '@angular/router';
import { AuthStatus, AuthenticationResult } from '@app/core/session/auth-status';

/** A page on which a login goes on. */
export interface LoginStep {
  readonly path: string;
  readonly queryParams?: Params;
}

const codePage: LoginStep = { path: 'oneTimePassword' };

const steps: Readonly<Partial<Record<AuthStatus, LoginStep>>> = {
  [AuthStatus.OTP]: codePage,
  [AuthStatus.TwoFactorAuthentication]: codePage,
  [AuthStatus.FirstTimePassword]: { path: 'firstTimePassword', queryParams: { isPasswordExpired: true } },
  [AuthStatus.PasswordExpired]: { path: 'password-reset', queryParams: { isPasswordExpired: true } },
  [AuthStatus.OnlyLoginPasswordReset]: { path: 'password-reset', queryParams: { onlyLoginPwdReset: true } },
  [AuthStatus.OnlyTradingPasswordReset]: { path: 'password-reset', queryParams: { onlyTradingPwdReset: true } },
};

/** Where the user has to go before he can enter; undefined when his login is over. */
export function nextStep({ status }: AuthenticationResult): LoginStep | undefined {
  return steps[status];
}
