/** `ERR_CDE` of an answer; all but `None` say why nothing was done. */
export enum TradeErrorCodes {
  None = 0,
  SessionNotValid = 2,
  NotLoggedIn = 3,
  UnreadableRequest = 4,
  Timeout = 5,
  TypeBlocked = 6,
  TypeUnknown = 7,
  SystemError = 8,
  WrongParameters = 9,
  TooManySubscriptions = 12,
  WrongTradingPassword = 14,
}
