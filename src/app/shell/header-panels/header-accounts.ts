import { PortfolioRecord } from '@protocol/trade/records';
import { AccountValues } from './account-values.service';

export interface HeaderAccount extends PortfolioRecord, AccountValues {
  readonly accountNetWorthFromDefCurrency: number;
}

/** The preferred currency, unless the user has others only. */
export function headerCurrency(preferred: string, currencies: readonly string[]): string {
  return currencies.length && !currencies.includes(preferred) ? (currencies[0] ?? preferred) : preferred;
}

/** Accounts with which something can be done. */
export function isInUse({ buyingPowerVal, accountNetWorth }: AccountValues): boolean {
  return buyingPowerVal > 0 && accountNetWorth > 0;
}

/** The account that the header opens with: the first one in the given currency, or the largest. */
export function firstAccount(
  accounts: readonly HeaderAccount[],
  currency: string | undefined,
): HeaderAccount | undefined {
  if (currency) return accounts.find(({ cashAccountCurrency }) => cashAccountCurrency === currency) ?? accounts[0];
  return accounts.toSorted(
    (one, other) => other.accountNetWorthFromDefCurrency - one.accountNetWorthFromDefCurrency,
  )[0];
}
