import { TestBed } from '@angular/core/testing';
import { PreferenceService } from './preference.service';
import { Preferences } from './preferences';
import { SharedWatchlists } from './shared-watchlists.service';

describe('SharedWatchlists', () => {
  it('adds a symbol to the chosen list once, whatever lists are not shown', () => {
    const preferenceService = TestBed.inject(PreferenceService);
    const bonds = { id: '1', watchListName: 'Bonds', type: 'fixedIncomeWL', symbols: ['GLF~1'] };
    const lists = [bonds, { id: '2', watchListName: 'A', symbols: ['GLF~2'] }, { id: '3' }];
    preferenceService.setStringPrefArray(Preferences.SharedWatchlist, lists);
    const watchlists = TestBed.inject(SharedWatchlists);
    expect(watchlists.getGeneralLists().map(({ id }) => id)).toEqual(['2', '3']);
    expect(['2', '2', '3', 'gone'].map(id => watchlists.addToSharedWatchlist(id, 'GLF~9'))).toEqual([
      true,
      false,
      true,
      false,
    ]);
    const stored = preferenceService.getPrefAsStringArray<readonly { symbols?: unknown }[]>(
      Preferences.SharedWatchlist,
    );
    expect(stored?.map(({ symbols }) => symbols)).toEqual([['GLF~1'], ['GLF~2', 'GLF~9'], ['GLF~9']]);
  });
});
