import { LogoFlagMode } from './logo-flag-mode';
import { WatchlistColumn, WatchlistZoomLevel } from './watchlists';

/** Choices of the watchlist settings; labels are translation keys, `widgetId` names the view that an entry opens. */
export const WatchlistSettingsOptions = {
  stickyColumnProps: [
    { id: WatchlistColumn.Symbol, label: 'SYMBOL' },
    { id: WatchlistColumn.SymbolDescription, label: 'SYMBOL_DESCRIPTION' },
  ],
  countryFlagCompanyLogoProps: [
    { id: LogoFlagMode.CompanyLogo, label: 'LOGO', enabled: true, class: 'with-logo-flag' },
    { id: LogoFlagMode.CountryFlag, label: 'FLAG', enabled: true, class: 'with-logo-flag' },
    { id: LogoFlagMode.Both, label: 'BOTH', enabled: false, class: 'none-logo-flag' },
    { id: LogoFlagMode.None, label: 'NONE', enabled: true, class: 'none-logo-flag' },
  ],
  zoomLevels: [
    { id: WatchlistZoomLevel.LevelOne, label: 'TWO_COLUMNS' },
    { id: WatchlistZoomLevel.LevelTwo, label: 'THREE_COLUMNS' },
    { id: WatchlistZoomLevel.LevelThree, label: 'FOUR_COLUMNS' },
  ],
  customProps: {
    wlSpecific: [{ label: 'MANAGE_COLUMNS', widgetId: 'columnSettings', icon: 'uni-detail-quote' }],
    general: [
      { label: 'NEW_WATCHLIST', widgetId: 'createWatchlist', icon: 'uni-create-watchlist' },
      { label: 'MANAGE_WATCHLISTS', widgetId: 'manageWatchlists', icon: 'uni-settings' },
    ],
  },
  mobileWlDisplayModes: [
    { id: '0', label: 'DROP_DOWN' },
    { id: '1', label: 'TABS' },
  ],
  sortTypes: [
    { id: 'dispCode', lanKey: 'SYMBOL' },
    { id: 'lastTradedPrice', lanKey: 'LAST' },
    { id: 'perChange', lanKey: 'CHG_PER' },
    { id: 'turnover', lanKey: 'TURNOVER' },
    { id: 'trades', lanKey: 'TRADES' },
  ],
} as const;
