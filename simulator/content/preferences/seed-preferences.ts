import type { PreferenceStore } from './preference-store';

const OWNER = '700123';

function watchlist(id: string, name: string, symbols: readonly string[], type = '') {
  return { id, watchListName: name, displayWLName: name, version: '0', type, symbols };
}

/** Three watchlists of the customer who shows every screen; the first one is every customer's own first list. */
export function seedPreferences(store: PreferenceStore): void {
  const lists = [
    watchlist('12345678', 'My watchlist', ['GLF~1010', 'NSDQ~ACME', 'NSDQ~WRLD', 'NSDQ~BNDX', 'US~SPX5']),
    watchlist('1', 'Around the clock', ['STCFD~XAU', 'US~TEC1', 'US~SPX5']),
    watchlist('2', 'Bonds', ['BOND~B1'], 'fixedIncomeWL'),
  ];
  const names = lists.map(list => list.displayWLName);
  store.save(OWNER, {
    watchList: {
      version: '1',
      sharedWatchlists: lists,
      storeWatchlists: [],
      fullMarketWatchlists: { watchlists: {} },
      definedWatchlists: { version: '0', watchlists: {} },
      selectedWatchList: '12345678',
      mobileWlDisplayMode: '0',
      sortedWatchlistsOrder: names,
      defaultWatchlistOrder: names,
      shrink: {},
      expand: {},
    },
  });
}
