import { NotificationKind } from '@protocol/codes/notifications';
import { InstrumentTypeKey } from '@app/constants/instruments';
import { Preferences } from '@app/core/preferences/preferences';

/** What the pages of the settings write. Watchlists, workspaces, columns and payments under way belong to others. */
export const resetSettings: readonly string[] = [
  Preferences.ActiveTheme,
  Preferences.EnableInformativeIcons,
  Preferences.DepthDisplayLevel,
  Preferences.AccountSummaryDecimals,
  Preferences.PortfolioDecimalPlaces,
  Preferences.preferredSymbol,
  Preferences.topBarIndexDisplaySelection,
  Preferences.AppHeaderDefaultExchange,
  Preferences.AppUSIndicesHeaderSelectedList,
  Preferences.OrderTicketBuyOrderContract,
  Preferences.OrderTicketBuyOrderCurrency,
  Preferences.OrderTicketBuyOrderPriceOption,
  Preferences.OrderTicketBuyOrderQuantityOption,
  Preferences.OrderTicketBuyOrderShares,
  Preferences.OrderTicketBuyOrderValue,
  Preferences.OrderTicketOutsideRTHOption,
  Preferences.OrderTicketSellOrderPriceOption,
  Preferences.OrderTicketSellOrderQuantityOption,
  Preferences.OrderTicketShowPriceEmpty,
  Preferences.OrderTicketShowQtyEmpty,
  Preferences.NewsFilterCategory,
  Preferences.NewsFilterCountry,
  Preferences.SearchSelectedExchanges,
  ...Object.values(InstrumentTypeKey).map(key => `${Preferences.TCLSearchSettingOptions}.${key}`),
  ...Object.values(NotificationKind).flatMap(kind =>
    ['app', 'email'].map(way => `${Preferences.NotificationSettings}.${kind}.${way}`),
  ),
];
