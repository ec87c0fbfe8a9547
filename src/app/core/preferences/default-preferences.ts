import { DepthDisplayLevels } from '@app/constants/depth-display-levels';
import { Theme } from '@app/constants/screens';
import { LogoFlagMode } from '@app/constants/logo-flag-mode';
import { PreferenceTree } from './preference-tree';
import { Preferences } from './preferences';

/** The list that every customer starts with; it fills itself from the institution's symbols. */
const FIRST_WATCHLIST = '12345678';
/** As it is stored; until the customer renames it, he reads it in his language. */
export const FIRST_WATCHLIST_NAME = 'My watchlist';

/** What holds until the user chooses otherwise. What isn't here is unset. */
export const defaultPreferences: PreferenceTree = {
  watchList: {
    version: '0',
    sharedWatchlists: [
      {
        id: FIRST_WATCHLIST,
        watchListName: FIRST_WATCHLIST_NAME,
        displayWLName: FIRST_WATCHLIST_NAME,
        version: '0',
        type: '',
        symbols: [],
      },
    ],
    storeWatchlists: [],
    fullMarketWatchlists: { version: '0', watchlists: {} },
    definedWatchlists: { version: '0', watchlists: {} },
    symbolSettings: { version: '0' },
    selectedWatchList: FIRST_WATCHLIST,
    mobileWlDisplayMode: '0',
    sortedWatchlistsOrder: [FIRST_WATCHLIST_NAME],
    defaultWatchlistOrder: [FIRST_WATCHLIST_NAME],
    shrink: {},
    expand: {},
  },
  sharedPreferences: {
    version: '0',
    display: {
      version: '0',
      enableInformativeIcons: true,
      depthDisplayLevel: DepthDisplayLevels.ShowAllLevels,
      selectedWatchlistFlagType: LogoFlagMode.None,
    },
    analysis: { version: '0', attributionChartDefaultValue: 1 },
    // A quantity that is proposed may be all that is on offer.
    orderTicket: { version: '0', showQtyEmpty: true },
  },
  WEB: { version: '0', display: { version: '0', activeTheme: Theme.DARK } },
  MOB: { version: '0' },
};

export interface PreferenceOverride {
  /** A path of `Preferences`, which may lead further inside. */
  readonly key: string;
  readonly value: unknown;
}

/** Where institutions start differently, by customisation code or its first two parts. */
export const preferenceOverrides: Readonly<Record<string, readonly PreferenceOverride[] | undefined>> = {
  'CVP.DEMO': [{ key: Preferences.PortfolioDefaultCurrency, value: 'KWD' }],
};
