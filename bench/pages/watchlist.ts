/*
 * Starts the application's watchlist page on one stored list that holds the given symbols. The
 * user's exchanges are set before the page starts; the list itself is written to the preferences
 * by the setup callback.
 */
import { PreferenceService } from '@app/core/preferences/preference.service';
import { Preferences } from '@app/core/preferences/preferences';
import { WatchlistPageComponent } from '@app/watchlists/page/watchlist-page.component';
import { UserState } from '@auth/user-state';
import { applicationPage, fillWindow } from './application-page';
import { StartPage } from './page';

/** The application's own watchlist, whole: with its header, its colours and its range bars. */
export const startWatchlist: StartPage = (host, feedAddress, symbolKeys) => {
  fillWindow(host);
  // Takes the part before '~' and drops repeats: 'NSDQ~S001' and 'NSDQ~S002' leave ['NSDQ'].
  UserState.getInstance().exchangeList = [...new Set(symbolKeys.map(key => key.slice(0, key.indexOf('~'))))];
  const start = applicationPage(WatchlistPageComponent, 'app-watchlist-page', injector => {
    const list = { id: '1', watchListName: 'Measured', symbols: symbolKeys };
    injector.get(PreferenceService).setStringPrefArray(Preferences.SharedWatchlist, [list]);
  });
  return start(host, feedAddress, symbolKeys);
};
