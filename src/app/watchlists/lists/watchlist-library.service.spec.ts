/*
 * Checks in which order the library offers markets, own lists and lists of the house. Each test
 * starts with two markets, two own lists and an order kept by names; the tests then keep new
 * orders by ids while lists and markets come and go, and compare the ids or names that result.
 */
import { TestBed } from '@angular/core/testing';
import { MasterDataSegment } from '@protocol/codes/master-data-segments';
import { LocalizationService } from '@app/core/localization/localization.service';
import { PreferenceService } from '@app/core/preferences/preference.service';
import { Preferences } from '@app/core/preferences/preferences';
import { SharedWatchlists } from '@app/core/preferences/shared-watchlists.service';
import { PriceMasterDataStore } from '@app/stores/market-data/master-data/price-master-data-store';
import { PriceSurroundings } from '@app/stores/market-data/testing';
import { UserState } from '@auth/user-state';
import { WatchlistLibrary } from './watchlist-library.service';

const FIRST = '12345678';

describe('WatchlistLibrary', () => {
  const userState = UserState.getInstance();
  let library: WatchlistLibrary;
  let preferences: PreferenceService;
  let watchlists: SharedWatchlists;

  beforeEach(() => {
    userState.defaultExchangeList = ['GLF', 'NSDQ'];
    preferences = TestBed.inject(PreferenceService);
    preferences.setStringPrefArray(Preferences.SharedWatchlist, [
      { id: FIRST, watchListName: 'My watchlist' },
      { id: '1', watchListName: 'Gold' },
    ]);
    // The reverse of the order in which the lists are stored, so a result that ignored it would be
    // noticed.
    preferences.setStringPrefArray(Preferences.SortedWatchlistsOrder, ['Gold', 'My watchlist']);
    library = TestBed.inject(WatchlistLibrary);
    watchlists = TestBed.inject(SharedWatchlists);
  });

  afterEach(() => {
    // The instance is shared between tests, so the markets must not stay behind.
    userState.defaultExchangeList = [];
  });

  const order = () => library.allWatchlists().map(({ id }) => id);

  it('takes the order that another edition has kept by names, in whatever language they are read', () => {
    // The shown name of the first list now differs from the kept "My watchlist", so matching by
    // shown names would lose its place.
    vi.spyOn(TestBed.inject(LocalizationService), 'language', 'get').mockReturnValue({
      ...TestBed.inject(LocalizationService).language,
      MY_WATCHLIST: 'قائمتي',
    });
    expect(
      library
        .allWatchlists()
        .map(({ displayWLName }) => displayWLName)
        .slice(0, 2),
    ).toEqual(['Gold', 'قائمتي']);
  });

  it('offers the lists of the house, also one without a country', () => {
    const lists = [
      { id: 'D1', description: 'Banks', countryCode: 'KW' },
      { id: 'D2', description: 'Steel' },
    ];
    new PriceSurroundings().loadSegments({ [MasterDataSegment.WatchListDef]: lists });
    Object.assign(TestBed.inject(PriceMasterDataStore), { isSystemDataLoaded: () => true });
    // Only lists of the house have this field, so markets and own lists drop out. The code KW is
    // expected in lower case, and a missing one as an empty string.
    const found = library.allWatchlists().flatMap(list => ('cssCountryCode' in list ? [list.cssCountryCode] : []));
    expect(found).toEqual(['kw', '']);
  });

  it('keeps an order by ids, with what is hidden today in its place and what is new at the end', () => {
    library.keepOrder(['NSDQ', FIRST, 'GLF', '1']);
    userState.defaultExchangeList = ['NSDQ'];
    // GLF is hidden now and holds the third place of NSDQ, FIRST, GLF, 1. The three visible ids
    // fill the other places in their new order, which gives 1, NSDQ, GLF, FIRST.
    library.keepOrder(['1', 'NSDQ', FIRST]);
    userState.defaultExchangeList = ['GLF', 'NSDQ'];
    expect(order()).toEqual(['1', 'NSDQ', 'GLF', FIRST]);
    const names = preferences.getPrefAsStringArray(Preferences.SortedWatchlistsOrder);
    expect(names?.filter(name => name !== '-')).toEqual(['Gold', 'My watchlist']); // no market has a name yet
    watchlists.create('New');
    // The new list's id is one above 12345678, the highest in use; no kept order names it, so it
    // comes last.
    expect(order().at(-1)).toBe('12345679');
  });

  it('gives a new list no place that a deleted one has left', () => {
    // With 12345678 gone, 1 is the highest id left, so Silver gets 2.
    watchlists.delete(FIRST);
    watchlists.create('Silver');
    library.keepOrder(['2', '1', 'GLF', 'NSDQ']);
    watchlists.delete('2');
    // Copper gets the id 2 again, which stood first in the kept order. It must still come last, so
    // the deleted list's place may not pass to it.
    watchlists.create('Copper');
    expect(order()).toEqual(['1', 'GLF', 'NSDQ', '2']);
  });
});
