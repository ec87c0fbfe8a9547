import { LogoFlagMode } from '@app/constants/logo-flag-mode';
import { WatchlistColumn, WatchlistKind } from '@app/constants/watchlists';

/** How a watchlist shows its symbols. */
export interface WatchlistSettings {
  readonly stickyColumn?: WatchlistColumn;
  /** Devices have stored it as a text too. */
  readonly flagMode?: LogoFlagMode | string;
}

/** One of the lists that the customer has made. */
export interface StoredWatchlist extends WatchlistSettings {
  readonly id: string;
  readonly type?: string;
}

/** Where each list stands among all that are stored: its settings are saved by that number. */
export function sharedWatchlistIndexes(
  lists: readonly (StoredWatchlist | null)[],
  withFixedIncome: boolean,
): ReadonlyMap<number, number> {
  const indexes = new Map<number, number>();
  for (const [index, list] of lists.entries()) {
    const id = Number(list?.id);
    if (id && (withFixedIncome || list?.type !== WatchlistKind.FixedIncome)) indexes.set(id, index);
  }
  return indexes;
}
