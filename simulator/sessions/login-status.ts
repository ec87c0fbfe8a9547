/** The `responseStatus` of login answers, as far as the server treats them apart. */
export enum LoginStatus {
  Refused = 0,
  Good = 1,
  FirstTimePassword = 2,
  OneTimeCode = 3,
  PasswordExpired = 7,
  LoginPasswordReset = 8,
  TradingPasswordReset = 9,
  ServerFull = 14,
  TwoFactor = 1001,
  ActivationRequired = 1002,
}
