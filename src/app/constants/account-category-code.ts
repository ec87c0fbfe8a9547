/** Texts of `AccountCategory`; treasury accounts have none. */
export enum AccountCategoryCode {
  EQUITY = 'EQUITY',
  OPTIONS = 'OPTIONS',
  FUTURES = 'FUTURES',
  FOREX = 'FOREX',
  CFD = 'CFD',
  SPOT = 'SPOT',
  AUTO_TRADE = 'AUTO_TRADE',
  INVESTMENT = 'FUNDS',
  FIXED_INCOME = 'FIXED_INCOME',
  CRYPTO = 'CRYPTO',
  PORTFOLIO_BUILDER = 'PORTFOLIO_BUILDER',
}
