import type { Accounts, TradeRecord } from '../accounts/accounts';

/** Texts that stand for all accounts. */
const ALL: readonly string[] = ['', '*', 'ALL'];

const accountFields = [
  'securityAccountList',
  'securityAccountNumber',
  'portfolioID',
  'cashAccounts',
  'cashAccountNumber',
  'fromCashAccount',
  'toCashAccount',
  'fromSecurityAccount',
  'toSecurityAccount',
] as const;
const userFields = ['userId', 'customerNumber'] as const;

/** The securities accounts that a request names, all of the user's when it names none. */
export function askedAccounts(accounts: Accounts, userId: string, named: unknown): readonly string[] {
  const asked = namesIn(named);
  return asked.length > 0 ? asked : (accounts.customer(userId)?.securityAccounts ?? []);
}

/**
 * Whether every account and every customer that a request names is the user's own. What is not there counts like what
 * belongs to somebody else: nobody must learn whether it exists.
 */
export function concernsOnly(accounts: Accounts, userId: string, data: TradeRecord): boolean {
  return (
    accountFields.every(field => namesIn(data[field]).every(account => accounts.owns(userId, account))) &&
    userFields.every(field => namesIn(data[field]).every(named => named === userId))
  );
}

/** Names travel as a list, as one text, or as a text with commas. */
function namesIn(named: unknown): readonly string[] {
  const texts = Array.isArray(named) ? named.map(String) : isName(named) ? String(named).split(',') : [];
  return texts.filter(text => !ALL.includes(text.toUpperCase()));
}

function isName(value: unknown): value is string | number {
  return typeof value === 'string' || typeof value === 'number';
}
