import type { Accounts } from '../accounts/accounts';

/**
 * The accounts that a request names, all of the user's when it names none. Nothing comes back when one of them is not
 * his: he must not learn whether it exists.
 */
export function ownAccounts(accounts: Accounts, userId: string, named: unknown): readonly string[] | undefined {
  const own = accounts.customer(userId)?.securityAccounts ?? [];
  const asked = listOf(named);
  if (asked.length === 0) return own;
  return asked.every(account => own.includes(account)) ? asked : undefined;
}

/** Lists travel as lists, a single account also as plain text. */
function listOf(named: unknown): readonly string[] {
  if (Array.isArray(named)) return named.map(String);
  return typeof named === 'string' || typeof named === 'number' ? [String(named)] : [];
}
