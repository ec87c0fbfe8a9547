import { dateTimeFormats } from './date-time-formats';
import { marketDataDefaults } from './market-data-defaults';
import { screenerSettings } from './screener-settings';
import { tradingDefaults } from './trading-defaults';
import {
  configurableMenuItems,
  defaultWidget,
  desktopMenuItems,
  mobileMenuItem,
  otherItems,
  replaceableMenuItems,
  webMenuItems,
} from './views/menus';
import { replaceableTabItems, veltaWorkspaceTabItems } from './views/workspace-tabs';

/** Defaults that hold for every institution and user. */
export const UserSettings = {
  /** Least time that a login on one channel may take, in milliseconds. */
  authenticationTimeout: 15_000,
  dateTime: dateTimeFormats,
  marketData: marketDataDefaults,
  defaultTradingRules: tradingDefaults,
  WEB: { screener: screenerSettings },
  systemMeta: { defaultCurrency: 'KWD' },
  /** What the store shows before the user has chosen a product. */
  store: { defaultSymbol: { exchangeCode: 'NSDQ', symbolCode: 'WRLD', level1Type: 8 } },
  defaultWidget,
  mobileMenuItem,
  webMenuItems,
  desktopMenuItems,
  otherItems,
  configurableMenuItems,
  replaceableMenuItems,
  veltaWorkspaceTabItems,
  replaceableTabItems,
} as const;
