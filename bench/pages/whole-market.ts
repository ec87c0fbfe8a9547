/*
 * Makes two pages from one recipe, the whole market as a classic list and as tiles. Each start
 * function sets the user's exchange, then hands over a setup callback that adds the stocks to the
 * store and writes the preferences. Those select the exchange as the watchlist and fix its view
 * mode and sort order.
 */
import { readSymbolKeys } from '@protocol/price/symbol-key';
import { GridDisplayMode } from '@app/constants/grids';
import { PreferenceService } from '@app/core/preferences/preference.service';
import { Preferences } from '@app/core/preferences/preferences';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { WatchlistPageComponent } from '@app/watchlists/page/watchlist-page.component';
import { UserState } from '@auth/user-state';
import { applicationPage, fillWindow } from './application-page';
import { StartPage } from './page';

/** The application's watchlist with everything that is traded on an exchange, sorted by what changes most. */
const startMarket =
  (viewMode: GridDisplayMode): StartPage =>
  (host, feedAddress, symbolKeys) => {
    fillWindow(host);
    const pairs = readSymbolKeys(symbolKeys);
    // The first symbol decides the exchange for the whole page, so the symbols should share one;
    // an empty list gives an empty code.
    const exchange = pairs[0]?.[0] ?? '';
    Object.assign(UserState.getInstance(), { exchangeList: [exchange], defaultExchangeList: [exchange] });
    const start = applicationPage(WatchlistPageComponent, 'app-watchlist-page', injector => {
      const store = injector.get(ExchangeDataStore);
      // Creates the stocks that the store does not have yet.
      for (const pair of pairs) store.getOrAddStock(pair).setReferenceData({});
      const preferences = injector.get(PreferenceService);
      preferences.setStringPref(Preferences.SelectedWatchlist, exchange);
      // View settings are kept for each exchange, so the code is part of the name: for NSDQ the
      // mode ends in '.NSDQ.viewMode'.
      const path = `${Preferences.FullMarketWatchlist}.${exchange}`;
      preferences.setNumberPref(`${path}.viewMode`, viewMode);
      preferences.setStringPref(`${path}.sortColumnID`, 'change');
      preferences.setStringPref(`${path}.sortOrder`, 'desc');
      // Tiles have a sort setting of their own. Both are written in either mode, so the mode is
      // all that differs between the two pages.
      preferences.setStringPref(`${path}.tileSortType`, 'perChange');
    });
    return start(host, feedAddress, symbolKeys);
  };

export const startWholeMarket = startMarket(GridDisplayMode.ClassicMode);

/** The same as tiles. */
export const startMarketTiles = startMarket(GridDisplayMode.Tiles);
