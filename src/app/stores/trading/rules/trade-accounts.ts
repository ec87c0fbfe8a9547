import { AccountCategory } from '@protocol/codes/accounts';
import { PortfolioRecord, TradeAccountRecord } from '@protocol/trade/records';
import { ExecutingBrokerRecord } from '@protocol/trade/user-record';

/** Portfolios whose products are ordered on tickets of their own. */
const managed: ReadonlySet<AccountCategory | undefined> = new Set([
  AccountCategory.INVESTMENT,
  AccountCategory.FIXED_INCOME,
  AccountCategory.PORTFOLIO_BUILDER,
]);

/** The portfolios for stocks, options and other instruments of a market. */
export function tradingPortfolios(portfolios: readonly PortfolioRecord[]): readonly PortfolioRecord[] {
  return portfolios.filter(portfolio => !managed.has(portfolio.accountCategory) && isOpen(portfolio));
}

/** The portfolios for managed products or for bonds. */
export function portfoliosOf(
  portfolios: readonly PortfolioRecord[],
  category: AccountCategory,
): readonly PortfolioRecord[] {
  return portfolios.filter(portfolio => portfolio.accountCategory === category && !!portfolio.isTradeEnabled);
}

export function tradingOn(
  portfolios: readonly PortfolioRecord[],
  exchangeCode: string | undefined,
): readonly PortfolioRecord[] {
  if (!exchangeCode) return portfolios;
  return portfolios.filter(portfolio => !!tradeAccount(portfolio, exchangeCode)?.tradeEnabledStatus);
}

export function tradeAccount(
  portfolio: PortfolioRecord | null | undefined,
  exchangeCode: string,
): TradeAccountRecord | undefined {
  return portfolio?.tradeAccountList?.find(({ exchange }) => exchange === exchangeCode);
}

/** Codes of the exchanges of all accounts, or of those that may trade, each once. */
export function tradedExchanges(portfolios: readonly PortfolioRecord[], onlyEnabled = false): readonly string[] {
  const accounts = portfolios.flatMap(({ tradeAccountList = [] }) => tradeAccountList);
  const wanted = accounts.filter(({ tradeEnabledStatus }) => !onlyEnabled || tradeEnabledStatus);
  return [...new Set(wanted.map(({ exchange }) => exchange))];
}

/** One of the brokers who serve the portfolios there exercises options. */
export function canExerciseOptions(
  portfolios: readonly PortfolioRecord[],
  brokers: readonly ExecutingBrokerRecord[],
  exchangeCode: string,
): boolean {
  const ids = new Set(portfolios.map(portfolio => String(tradeAccount(portfolio, exchangeCode)?.brokerId)));
  return brokers.some(
    ({ exchange, brokerId, isOptionExerciseEnabled }) =>
      exchange === exchangeCode && !!isOptionExerciseEnabled && ids.has(String(brokerId)),
  );
}

function isOpen({ isTradeEnabled, tradeAccountList = [] }: PortfolioRecord): boolean {
  return !!isTradeEnabled && tradeAccountList.some(({ tradeEnabledStatus }) => tradeEnabledStatus);
}
