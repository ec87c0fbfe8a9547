/** How the trade back end answers a login. */
export enum AuthResponseStatus {
  Fail = 0,
  Success = 1,
  FirstTimePassword = 2,
  PinValidationRequired = 3,
  AccountExpired = 4,
  Logout = 5,
  SmsOTPDisallow = 6,
  LoginPasswordExpired = 7,
  LoginPasswordReset = 8,
  TradingPasswordReset = 9,
  MaxTRSConnectionsExceeded = 14,
  TradeServerDisconnected = 15,
  TwoFactorAuthentication = 1001,
  AccountActivationRequired = 1002,
}

/** The same answers under their older names. */
export enum LegacyAuthResponseStatus {
  LoginFailed = 0,
  LoginSuccess = 1,
  FirstTimePassword = 2,
  SMSOtpRequired = 3,
  AccountExpired = 4,
  Logout = 5,
  SMAOtpDisallow = 6,
  LoginPasswordExpired = 7,
  LoginPasswordUpdated = 8,
  TradingPasswordUpdated = 9,
  TwoFactorAuthentication = 1001,
  AccountActivationRequired = 1002,
}
