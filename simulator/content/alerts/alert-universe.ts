/*
 * Tells which symbols an alert concerns, as keys of the form `exchange~symbol`. The returned
 * reader chooses the source by the alert's universe at each call, so it asks for holdings and
 * preferences anew. AlertWatch calls it while it rebuilds its index.
 */
import { listOf, parseRecord } from '@protocol/json';
import type { Accounts } from '../../accounts/accounts';
import type { SymbolKey } from '../../market/instrument';
import type { PreferenceStore } from '../preferences/preference-store';
import { Alert } from './alert';
import type { UniverseReader } from './alert-watch';

/** The symbols behind an alert: its own, those of named watchlists, or what the customer holds. */
export function alertUniverse(accounts: Accounts, preferences: PreferenceStore): UniverseReader {
  return alert => {
    switch (alert.alertUniverse) {
      case 'watchlist':
        return watchlistSymbols(preferences, alert);
      case 'portfolioList':
        return heldSymbols(accounts, alert.userId);
      default:
        // An unknown universe ends here too, and the alert then watches its own symbol.
        return [`${alert.exchange}~${alert.symbolCode}`];
    }
  };
}

function heldSymbols(accounts: Accounts, userId: string): SymbolKey[] {
  const holdings = accounts.holdings(accounts.customer(userId)?.securityAccounts ?? []);
  return holdings.map(({ exchange, symbol }) => `${String(exchange)}~${String(symbol)}`);
}

function watchlistSymbols(preferences: PreferenceStore, { userId, values }: Alert): SymbolKey[] {
  const names = parseRecord(values)?.['watchLists'];
  const lists = preferences.newerThan(userId, {}).watchList?.['sharedWatchlists'];
  // Settings without a list of names, or a customer without shared watchlists, give no symbols
  // instead of an error.
  if (!Array.isArray(names) || !Array.isArray(lists)) return [];
  return (lists as readonly Readonly<Record<string, unknown> | null>[])
    .filter(list => names.includes(list?.['watchListName']))
    .flatMap(list => listOf(list?.['symbols']))
    .filter(key => typeof key === 'string');
}
