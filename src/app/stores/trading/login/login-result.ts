import { AuthResponseStatus } from '@app/core/session/auth-response-status';
import { AuthStatus, AuthenticationResult } from '@app/core/session/auth-status';
import { TradeResponse } from '@app/core/trade/trade-response';

const statusOfAnswer: Readonly<Record<AuthResponseStatus, AuthStatus>> = {
  [AuthResponseStatus.Fail]: AuthStatus.ServerError,
  [AuthResponseStatus.Success]: AuthStatus.Success,
  [AuthResponseStatus.FirstTimePassword]: AuthStatus.FirstTimePassword,
  [AuthResponseStatus.PinValidationRequired]: AuthStatus.OTP,
  [AuthResponseStatus.AccountExpired]: AuthStatus.AccountExpired,
  [AuthResponseStatus.Logout]: AuthStatus.LogOut,
  [AuthResponseStatus.SmsOTPDisallow]: AuthStatus.OTPDisallow,
  [AuthResponseStatus.LoginPasswordExpired]: AuthStatus.PasswordExpired,
  [AuthResponseStatus.LoginPasswordReset]: AuthStatus.OnlyLoginPasswordReset,
  [AuthResponseStatus.TradingPasswordReset]: AuthStatus.OnlyTradingPasswordReset,
  [AuthResponseStatus.MaxTRSConnectionsExceeded]: AuthStatus.MaxTRSConnectionsExceeded,
  [AuthResponseStatus.TradeServerDisconnected]: AuthStatus.TradeServerDisconnected,
  [AuthResponseStatus.TwoFactorAuthentication]: AuthStatus.TwoFactorAuthentication,
  [AuthResponseStatus.AccountActivationRequired]: AuthStatus.AccountActivationRequired,
};

/** What an answer to a login means for the user. An answer that nobody knows counts as a refusal. */
export function loginResult({ header, data }: TradeResponse): AuthenticationResult {
  const { responseStatus = AuthResponseStatus.Fail, rejectReason } = header;
  const status = statusOfAnswer[responseStatus as AuthResponseStatus] ?? AuthStatus.ServerError;
  const { responseMessage, otpId, retryTime } = data;
  return {
    authenticated: status === AuthStatus.Success,
    reason: rejectReason ?? (typeof responseMessage === 'string' ? responseMessage : ''),
    status,
    ...(typeof otpId === 'string' ? { otpId } : {}),
    ...(typeof retryTime === 'number' ? { waitTime: retryTime } : {}),
  };
}
