export enum AccountCategory {
  EQUITY = 1,
  OPTIONS = 2,
  FUTURES = 3,
  FOREX = 4,
  CFD = 5,
  SPOT = 6,
  AUTO_TRADE = 7,
  INVESTMENT = 8,
  FIXED_INCOME = 9,
  CRYPTO = 10,
  PORTFOLIO_BUILDER = 11,
  TREASURY = 12,
}

/** `clientAccountType` of the user. */
export enum AccountHolderTypes {
  individual = 0,
  jointAccount = 1,
  corporate = 2,
  organization = 4,
}

export enum HoldingType {
  Long = 1,
  Short = 2,
}

/** Features that a customer may have been granted. */
export enum Entitlements {
  AUTO_TRADE = 'AUTO_TRADE_ENABLED',
  BRACKET_ORDERS = 'BRACKET_ORDERS_ENABLED',
  CONDITIONAL_ORDERS = 'CONDITIONAL_ORDERS_ENABLED',
  DAY_ORDERS = 'ALLOW_DAY_ORDERS',
  STORE = 'STORE_ENABLED',
  PORTFOLIO_BUILDER = 'PORTFOLIO_BUILDER_ENABLED',
  SAVINGS = 'US_SAVINGS',
}

/** Answer to the agreement on fractional trading. */
export enum ConsentStatus {
  Default = 0,
  Agreed = 1,
  AgreedWithDontShowAgain = 2,
}

export enum CustomerProfileCreateResult {
  Failed = 0,
  Success = 1,
  AlreadyExisting = 2,
}

/** Whether a customer has signed the agreement of an exchange on its prices. */
export enum ExchangeAgreementStatus {
  NotSigned = 0,
  Signed = 1,
}

/** How a customer wants to be answered. */
export enum ContactPreference {
  Email = 1,
  PhoneCall = 2,
  NotRequired = 3,
}

/** What a question to the brokerage is about. */
export enum FeedbackType {
  General = 1,
  BugOrIssue = 2,
  Suggestions = 3,
}

/** As a customer's record says it; professionals can't sign for the prices of US exchanges themselves. */
export enum CustomerDeclaration {
  NonProfessional = 0,
  Professional = 1,
}
