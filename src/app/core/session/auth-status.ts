import { Channels } from '@protocol/codes/connections';

/** How an attempt to log in ended, or what it waits for. */
export enum AuthStatus {
  Initiate = 'initiate',
  Success = 'success',
  NetworkError = 'networkErr',
  ServerError = 'tradeErr',
  FirstTimePassword = 'firstTimePwdChng',
  PasswordExpired = 'passwordExpired',
  PasswordChange = 'passwordChange',
  OTP = 'otp',
  OTPDisallow = 'otpDisallowed',
  Expire = 'sessionExpire',
  LogOut = 'logOut',
  TwoFactorAuthentication = 'twoFactorAuthentication',
  AccountActivationRequired = 'accountActivation',
  MetaDataFailed = 'metaDataNotSentFromServer',
  AccountExpired = 'accountExpired',
  BiometricLoginInitiate = 'biometricLoginInitiate',
  BiometricCancel = 'biometricCancel',
  BackFromForgotPassword = 'backFromForgotPassword',
  MaxTRSConnectionsExceeded = 'maxTRSConnectionsExceeded',
  TradeServerDisconnected = 'tradeServerDisconnected',
  OnlyLoginPasswordReset = 'onlyLoginPasswordReset',
  OnlyTradingPasswordReset = 'onlyTradingPasswordReset',
  PravoInquirePollExpire = 'pravoInquirePollExpire',
  UnsuccessfulTradeWSAuth = 'unsuccessfulTradeWSAuth',
  Zeq2FAValidationError = 'zeq2FAValidationError',
}

export interface AuthenticationResult {
  readonly authenticated: boolean;
  /** A text for the user. */
  readonly reason: string;
  readonly status: AuthStatus;
  /** Absent on the record of a logout. */
  readonly channel?: Channels;
  /** Seconds after which the next attempt may succeed. */
  readonly waitTime?: number;
  /** Goes back with the code that the user was sent. */
  readonly otpId?: string;
}
