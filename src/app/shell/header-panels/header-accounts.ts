import { PortfolioRecord } from '@protocol/trade/records';
import { groupBy } from '@app/core/collections/group-by';
import { generateKey } from '@app/core/formatting/keys';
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
  return buyingPowerVal !== 0 && accountNetWorth > 0;
}

/** What is held in an account, under the names that the account details give it. */
export function heldParts({ holdings, wealth, savings }: AccountValues) {
  const others = [
    { label: 'WEALTH', amount: wealth },
    { label: 'US_TREASURY_SAVINGS', amount: savings },
  ] as const;
  const held = others.filter(({ amount }) => amount !== 0);
  return holdings !== 0 || !held.length ? [{ label: 'HOLDINGS', amount: holdings } as const, ...held] : held;
}

/** Cash that several accounts trade with. */
export interface SharedCash {
  readonly cashAccountNumber: string;
  readonly amount: number;
  readonly accounts: readonly HeaderAccount[];
}

/** It stands in rows of its own, so that the rows add up to what the customer has. */
export function findSharedCash(accounts: readonly HeaderAccount[]): readonly SharedCash[] {
  const keyOf = ({ cashAccountNumber = '', cashAccountCurrency = '' }: HeaderAccount) =>
    generateKey(cashAccountNumber, cashAccountCurrency);
  return [...groupBy(accounts, keyOf).values()].flatMap(sharing => {
    const [first, second] = sharing;
    const { cashAccountNumber, cash: amount = 0 } = first ?? {};
    return second && cashAccountNumber ? [{ cashAccountNumber, amount, accounts: sharing }] : [];
  });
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
