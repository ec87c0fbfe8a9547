/** `ERR_CDE` of an answer; all but `NoError` say why nothing was done. */
export enum TradeErrorCodes {
  NoError = 0,
  SessionValidationFailed = 2,
  NonAuthReqWhenUserNotAuthenticatedYet = 3,
  InvalidRequest = 4,
  TimeOutFromOMS = 5,
  MessageTypeBlocked = 6,
  MessageTypeNotSupported = 7,
  SystemError = 8,
  InvalidRequestParams = 9,
  TooManySubscriptions = 12,
  InvalidTradingPassword = 14,
}
