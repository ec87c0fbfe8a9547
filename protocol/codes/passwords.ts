/** When the trading password is asked for: only `ONCE` and `ALWAYS` ask. */
export enum Level2AuthMode {
  NONE = 1,
  ONCE = 2,
  ALWAYS = 3,
  USB = 4,
  SMS_OTP = 5,
  FINGERPRINT = 6,
}

/** Outcome of a check of the trading password. */
export enum RequestResult {
  Failed = 0,
  Success = 1,
  /** The customer must choose a new trading password first. */
  NotAllowed = 2,
}

export enum PasswordPolicyScope {
  LoginOnly = 1,
  TradeOnly = 2,
  All = 3,
}

/** How a customer proves an address or a number. */
export enum VerificationChannels {
  Email = 1,
  SMS = 2,
  OTP = 3,
}
