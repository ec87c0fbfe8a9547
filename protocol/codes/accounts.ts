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

/** The same features where a back end numbers them. */
export enum CustomerEntitlement {
  ALLOW_CONDITIONAL_ORDERS = 1,
  ALLOW_BRACKET_ORDERS = 2,
  ALLOW_DAY_ORDERS = 3,
  AUTO_TRADE = 4,
  STORE = 5,
}

export const entitlementKeys: Readonly<Partial<Record<CustomerEntitlement, Entitlements>>> = {
  [CustomerEntitlement.ALLOW_CONDITIONAL_ORDERS]: Entitlements.CONDITIONAL_ORDERS,
  [CustomerEntitlement.ALLOW_BRACKET_ORDERS]: Entitlements.BRACKET_ORDERS,
  [CustomerEntitlement.ALLOW_DAY_ORDERS]: Entitlements.DAY_ORDERS,
  [CustomerEntitlement.AUTO_TRADE]: Entitlements.AUTO_TRADE,
  [CustomerEntitlement.STORE]: Entitlements.STORE,
};

/** A feature under its name, whether it was written so or by its number; others stay as they are. */
export function entitlementKey(written: unknown): string {
  return entitlementKeys[Number(written) as CustomerEntitlement] ?? String(written);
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
