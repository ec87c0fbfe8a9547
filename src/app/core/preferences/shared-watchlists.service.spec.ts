import { TestBed } from '@angular/core/testing';
import { NotificationTypes } from '../events/notification-types';
import { NotificationService } from '../events/notification.service';
import { PreferenceService } from './preference.service';
import { Preferences } from './preferences';
import { SharedWatchlists } from './shared-watchlists.service';
import { SharedWatchlist } from './watchlist-entry';

const named = (id: string, watchListName: string, symbols: readonly string[], type = ''): SharedWatchlist => ({
  id,
  watchListName,
  displayWLName: watchListName,
  symbols,
  type,
});

describe('SharedWatchlists', () => {
  let preferenceService: PreferenceService;
  let watchlists: SharedWatchlists;

  beforeEach(() => {
    preferenceService = TestBed.inject(PreferenceService);
    preferenceService.setStringPrefArray(Preferences.SharedWatchlist, [
      named('1', 'Bonds', ['GLF~1'], 'fixedIncomeWL'),
      named('2', 'A', ['GLF~2']),
      { id: '3', watchListName: 'B' },
    ]);
    preferenceService.setStringPrefArray(Preferences.SortedWatchlistsOrder, ['A', 'Bonds', 'B']);
    watchlists = TestBed.inject(SharedWatchlists);
  });

  const stored = () => preferenceService.getPrefAsStringArray<readonly SharedWatchlist[]>(Preferences.SharedWatchlist);
  const order = () => preferenceService.getPrefAsStringArray(Preferences.SortedWatchlistsOrder);

  it('adds and removes single symbols of the chosen list, whatever lists are not shown', () => {
    expect(watchlists.getGeneralLists().map(({ id }) => id)).toEqual(['2', '3']);
    const add = (id: string) => watchlists.addToSharedWatchlist(id, 'GLF~9');
    expect(['2', '2', '3', 'gone'].map(add)).toEqual([true, false, true, false]);
    const remove = () => watchlists.removeFromSharedWatchlist('2', 'GLF~2');
    expect([remove(), remove()]).toEqual([true, false]);
    expect(stored()?.map(({ symbols }) => symbols)).toEqual([['GLF~1'], ['GLF~9'], ['GLF~9']]);
  });

  it('remembers which symbols are crypto assets', () => {
    watchlists.addToSharedWatchlist('2', 'BINANCE~X', true);
    expect(stored()?.[1]?.crypto).toEqual(['BINANCE~X']);
    watchlists.removeFromSharedWatchlist('2', 'BINANCE~X');
    expect(stored()?.[1]?.crypto).toEqual([]);
  });

  it('makes, renames and deletes lists without touching the others', () => {
    const heard: (string | undefined)[] = [];
    const { WatchlistSettingsUpdate } = NotificationTypes;
    const hear = (event: { readonly selectedWatchlist: string } | null) => heard.push(event?.selectedWatchlist);
    TestBed.inject(NotificationService).listen(WatchlistSettingsUpdate, hear, true);

    expect(watchlists.create('C')?.id).toBe('4');
    expect(watchlists.create('C')).toBeUndefined();
    watchlists.rename('2', 'Z');
    watchlists.delete('3');
    expect(stored()?.map(({ watchListName }) => watchListName)).toEqual(['Bonds', 'Z', 'C']);
    expect(order()).toEqual(['Z', 'Bonds', 'C']);
    expect(heard).toEqual(['4', '2', '3']);
  });

  it('reads the sound part of damaged lists, and leaves the rest as it is stored when others change', () => {
    const damaged = [null, 'list', { id: '5' }, { id: '6', watchListName: 'D', symbols: [null, 7, 'GLF~6', 'x'] }];
    const unreadable = {
      id: '7',
      watchListName: 'E',
      symbols: 'GLF~7',
      columns: [null, { id: 'LAST', width: '90' }],
      sortOrder: {},
    };
    preferenceService.setStringPrefArray(Preferences.SharedWatchlist, [...damaged, unreadable]);
    preferenceService.setStringPrefArray(Preferences.SortedWatchlistsOrder, { damaged: true });
    expect(watchlists.lists()).toEqual([
      { id: '6', watchListName: 'D', symbols: ['GLF~6'] },
      { id: '7', watchListName: 'E', columns: [{ id: 'LAST', width: 90 }] },
    ]);
    expect(['6', '7'].map(id => watchlists.isEmpty(id))).toEqual([false, false]);
    const { lists } = watchlists;
    const kept = () => preferenceService.getStoredList(Preferences.SharedWatchlist);
    watchlists.delete(watchlists.create('F')?.id ?? '');
    expect(lists()).toHaveLength(2);
    expect(kept()).toEqual([damaged[2], damaged[3], unreadable]); // what has no id is dropped with each save
    expect(preferenceService.getPrefAsStringArray(Preferences.SortedWatchlistsOrder)).toBeUndefined();
  });
});
