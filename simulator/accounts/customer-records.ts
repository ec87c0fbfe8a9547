/*
 * Turns a customer's profile and the current account data into the records that describe him: the
 * customer with his account numbers, the user, and one portfolio at a time. Each function reads
 * the data passed to it and builds a fresh object, so nothing here has to be kept up to date.
 * Accounts belong to a customer by their user id alone, and a portfolio record names for each of
 * its exchanges the broker that executes there.
 */
import { AccountCategory } from '@protocol/codes/accounts';
import type { Customer, TradeRecord } from './accounts';
import type { CustomerProfile } from './customer-seed';
import type { AccountsData, SecurityAccount } from './state';

/**
 * A category without an entry leaves the description of its portfolio undefined.
 */
const CATEGORY_NAMES: Partial<Record<AccountCategory, string>> = {
  [AccountCategory.EQUITY]: 'Equity',
  [AccountCategory.OPTIONS]: 'Options',
  [AccountCategory.FUTURES]: 'Futures',
  [AccountCategory.FOREX]: 'Currencies',
  [AccountCategory.CFD]: 'CFD',
  [AccountCategory.INVESTMENT]: 'Investment',
  [AccountCategory.FIXED_INCOME]: 'Fixed income',
  [AccountCategory.CRYPTO]: 'Crypto',
  [AccountCategory.PORTFOLIO_BUILDER]: 'Portfolio builder',
};

const BROKERS: ReadonlyMap<string, string> = new Map([
  ['GLF', '7'],
  ['SND', '8'],
]);
const DEFAULT_BROKER = '9';

/** Executes US orders of accounts that are kept in dinars, and takes only the simple ones. */
export const SIMPLE_BROKER = '12';
/**
 * Keys join the account number and the exchange with a tilde, so the exception holds for that
 * account on that exchange and nowhere else.
 */
const simpleAccounts: ReadonlySet<string> = new Set(['S1001~NSDQ']);

/** Who executes the orders of an exchange. */
export function brokerOf(exchangeCode: string, account = ''): string {
  // The exception must be looked up before the exchange: S1001 on NSDQ gets 12, any other account
  // there falls through to the default 9.
  if (simpleAccounts.has(`${account}~${exchangeCode}`)) return SIMPLE_BROKER;
  return BROKERS.get(exchangeCode) ?? DEFAULT_BROKER;
}

/**
 * Stored feed levels are spread over those of the profile, so a stored level replaces the seeded
 * one of the same name; a user without stored levels keeps the profile's.
 */
export function customerOf(profile: CustomerProfile, data: AccountsData): Customer {
  const own = ({ userId }: { readonly userId: string }): boolean => userId === profile.userId;
  const numbers = (accounts: readonly { readonly number: string; readonly userId: string }[]): string[] =>
    accounts.filter(own).map(account => account.number);
  const { userId, loginName, institutionId, entitlements, feedLevels, level2AuthType } = profile;
  return {
    userId,
    loginName,
    institutionId,
    entitlements,
    feedLevels: { ...feedLevels, ...data.feedLevels[userId] },
    level2AuthType,
    securityAccounts: numbers(Object.values(data.securities)),
    cashAccounts: numbers(Object.values(data.cash)),
  };
}

/** The user without his portfolios. */
export function userRecord(profile: CustomerProfile, data: AccountsData): TradeRecord {
  // Two accounts in the same currency give one entry in the currency list, in the order of first
  // appearance. The spreads at the end of the record decide who wins: the profile's extra fields
  // replace the derived ones, and the user's stored settings replace both.
  const cash = Object.values(data.cash).filter(account => account.userId === profile.userId);
  return {
    userId: profile.userId,
    loginAlias: profile.loginName,
    institutionId: profile.institutionId,
    institutionNumber: profile.institutionId,
    level2AuthType: profile.level2AuthType,
    entitlementArray: profile.entitlements,
    currencyList: [...new Set(cash.map(account => account.currency))],
    ...profile.record,
    ...data.settings[profile.userId],
  };
}

/** One portfolio. */
export function portfolioRecord(account: SecurityAccount, data: AccountsData): TradeRecord {
  // An unknown cash account leaves the currency undefined instead of failing. Flags travel as 1
  // and 0, and a portfolio without exchanges counts as not enabled for trade.
  return {
    securityAccountNumber: account.number,
    securityAccountName: account.name,
    accountCategory: account.category,
    accountCategoryDescription: CATEGORY_NAMES[account.category as AccountCategory],
    cashAccountNumber: account.cashAccount,
    cashAccountCurrency: data.cash[account.cashAccount]?.currency,
    exchanges: account.exchanges.join(','),
    tradeAccountList: account.exchanges.map(exchange => ({
      exchange,
      brokerId: brokerOf(exchange, account.number),
      tradeEnabledStatus: 1,
    })),
    isTradeEnabled: account.exchanges.length > 0 ? 1 : 0,
    dayMarginEnabled: account.dayMargin ? 1 : 0,
    overNightMarginEnabled: account.overnightMargin ? 1 : 0,
    treasuryEnabled: account.treasury ? 1 : 0,
    // Bonds below the cut-off value; there are no accounts for the larger ones.
    enabledOrderForCutoffValue: account.category === Number(AccountCategory.FIXED_INCOME) ? 0 : undefined,
  };
}
