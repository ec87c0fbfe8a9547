/*
 * Gives a few known customers their first watchlists by saving them through the store, in the form
 * in which a customer's own save arrives.
 */
import type { PreferenceStore } from './preference-store';

/**
 * Selected for every seeded customer, so each set of lists has to contain a list with this id.
 */
const FIRST = '12345678';

/**
 * The symbols are one comma-separated text, which watchlist splits; a space after a comma would
 * become part of the next symbol.
 */
type ListForm = readonly [id: string, name: string, symbols: string, type?: 'fixedIncomeWL'];

/** The first one is every customer's own first list. */
const fullLists: readonly ListForm[] = [
  [
    FIRST,
    'My watchlist',
    'GLF~1010,NSDQ~ACME,NSDQ~WRLD,NSDQ~BNDX,US~SPX5,GLF~1011,GLF~1021,GLF~1041,SND~2010,NYSE~AMB,NYSE~ALHI',
  ],
  [
    '1',
    'Around the clock',
    'STCFD~XAU,US~TEC1,US~SPX5,ZURAVER~XAU,BINANCE~BOLTUSD,BINANCE~DUNEUSD,STFX~EURUSD,STFX~GBPUSD',
  ],
  ['2', 'Bonds', 'BOND~B1,BOND~B10,BOND~B11,BOND~B14', 'fixedIncomeWL'],
];

/** By user id; the others start with an empty list. */
const listsByUser: Readonly<Record<string, readonly ListForm[]>> = {
  '700123': fullLists,
  '700125': [
    [FIRST, 'قائمتي', 'GLF~1010,GLF~1011,GLF~1016,GLF~1021,GLF~1026,SND~2010,SND~2015,SND~2020'],
    ['1', 'أسهم أمريكية', 'NSDQ~ACME,NSDQ~WRLD,NYSE~AMB,US~SPX5,US~TEC1'],
    ['2', 'الصكوك', 'BOND~B3,BOND~B1,BOND~B14', 'fixedIncomeWL'],
  ],
  '700126': [[FIRST, 'Funds and shares', 'NSDQ~WRLD,NSDQ~BNDX,NSDQ~WATR,GLF~1010,US~SPX5']],
  '700128': fullLists,
};

export function seedPreferences(store: PreferenceStore): void {
  for (const [userId, lists] of Object.entries(listsByUser)) {
    const names = lists.map(([, name]) => name);
    // Version 1 is above the 0 of an empty store, so it is kept as given, and a client that holds
    // no version yet receives the node from newerThan.
    store.save(userId, {
      watchList: {
        version: '1',
        sharedWatchlists: lists.map(watchlist),
        storeWatchlists: [],
        fullMarketWatchlists: { watchlists: {} },
        definedWatchlists: { version: '0', watchlists: {} },
        selectedWatchList: FIRST,
        mobileWlDisplayMode: '0',
        sortedWatchlistsOrder: names,
        defaultWatchlistOrder: names,
        shrink: {},
        expand: {},
      },
    });
  }
}

/**
 * The list's own version starts at 0, apart from the version of the node around it.
 */
function watchlist([id, name, symbols, type]: ListForm) {
  return { id, watchListName: name, displayWLName: name, version: '0', type: type ?? '', symbols: symbols.split(',') };
}
