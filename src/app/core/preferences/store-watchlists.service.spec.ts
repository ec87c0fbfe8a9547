import { TestBed } from '@angular/core/testing';
import { LocalizationService } from '../localization/localization.service';
import { PreferenceService } from './preference.service';
import { Preferences } from './preferences';
import { StoreWatchlists } from './store-watchlists.service';

describe('StoreWatchlists', () => {
  const symbols = (watchlists: StoreWatchlists) => watchlists.lists().map(list => list.symbols);

  beforeEach(() => {
    const language = { STORE_WATCHLIST: 'Store' };
    TestBed.configureTestingModule({ providers: [{ provide: LocalizationService, useValue: { language } }] });
  });

  it('makes the first list for the first product', () => {
    const watchlists = TestBed.inject(StoreWatchlists);
    expect([watchlists.selected(), watchlists.offered().isStoreWL]).toEqual([undefined, true]);
    expect([watchlists.add('NSDQ~WRLD'), watchlists.add('NSDQ~WRLD')]).toEqual([true, false]);
    expect(watchlists.selected()).toMatchObject({ id: '1', symbols: ['NSDQ~WRLD'], isStoreWL: true });
  });

  it('changes the selected list, and the first one when that is gone', () => {
    const watchlists = TestBed.inject(StoreWatchlists);
    for (const name of ['A', 'B', ' a ', '']) watchlists.create(name);
    watchlists.add('NSDQ~B');
    expect(symbols(watchlists)).toEqual([[], ['NSDQ~B']]);
    TestBed.inject(PreferenceService).setStringPref(Preferences.SelectedStoreWatchlist, '9');
    watchlists.add('NSDQ~A');
    watchlists.add('NSDQ~C');
    watchlists.remove('NSDQ~A');
    expect(symbols(watchlists)).toEqual([['NSDQ~C'], ['NSDQ~B']]);
    watchlists.removeAll();
    expect(symbols(watchlists)).toEqual([[], ['NSDQ~B']]);
  });
});
