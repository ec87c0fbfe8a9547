import { Type, inject } from '@angular/core';
import { Entitlements } from '@protocol/codes/accounts';
import { TranslationKey } from '@app/core/localization/translations';
import { TradeHelperService } from '@app/stores/trading/trade-helper/trade-helper.service';
import { UserState } from '@auth/user-state';
import {
  PreferenceItemsComponent,
  PreferencesNotificationsComponent,
  PreferencesSecurityComponent,
} from './preference-items.component';

/** A row of the settings, and the page that it opens. */
export interface PreferencePage {
  /** Below "preferences". Other screens lead there too, so it never changes. */
  readonly path: string;
  readonly label: TranslationKey;
  readonly icon: string;
  /** One under the other. A page without any is not offered. */
  readonly items: readonly (() => Promise<Type<unknown>>)[];
  readonly container?: Type<unknown>;
  /** Called where injection is possible. */
  readonly isOffered?: () => boolean;
}

export interface PreferenceGroup {
  readonly label: TranslationKey;
  readonly subPref: readonly PreferencePage[];
}

const hasUsMarkets = () => UserState.getInstance().isUsEnabled();
const hasBrackets = () => inject(TradeHelperService).allowEntitlementToCustomer(Entitlements.BRACKET_ORDERS);

/** Everything that customers can set, in the order of the settings page. */
export const preferenceGroups: readonly PreferenceGroup[] = [
  {
    label: 'GENERAL',
    subPref: [
      page('general', 'PREFERRED_LANGUAGE_AND_THEME', 'palette', [
        () => import('../general/general-preference.component').then(file => file.GeneralPreferenceComponent),
      ]),
      page('session', 'SESSIONS', 'clock', [
        () => import('../general/idle-timeout-preference.component').then(file => file.IdleTimeoutPreferenceComponent),
        () =>
          import('../general/active-sessions-preference.component').then(
            file => file.ActiveSessionsPreferenceComponent,
          ),
      ]),
      page('display', 'DISPLAY', 'monitor', [
        () =>
          import('../general/portfolio-decimals-preference.component').then(
            file => file.PortfolioDecimalsPreferenceComponent,
          ),
      ]),
    ],
  },
  {
    label: 'TRADING',
    subPref: [
      page('order-ticket', 'ORDER_TICKET', 'uni-trade', []),
      {
        ...page('bracket-order', 'BRACKETS_ORDER', 'arrow-down-up', [
          () => import('../trading/bracket-order-item.component').then(file => file.BracketOrderItemComponent),
        ]),
        isOffered: hasBrackets,
      },
    ],
  },
  {
    label: 'MARKET_DATA',
    subPref: [
      page('subscriptions', 'CURRENT_PACKAGE', 'globe', []),
      page('profiles', 'ADD_EXCHANGES', 'plus', []),
      page('search', 'SEARCH_SETTINGS', 'search', []),
      page('news-filter', 'NEWS', 'newspaper', []),
      page('depth-levels', 'MARKET_DEPTH_LEVELS', 'chart-bar-decreasing', [
        () =>
          import('../markets/market-depth-levels-preference.component').then(
            file => file.MarketDepthLevelsPreferenceComponent,
          ),
      ]),
      { ...page('us-indices', 'US_TOP_PANEL_PREFERENCES', 'uni-gms', []), isOffered: hasUsMarkets },
    ],
  },
  {
    label: 'PROFILE',
    subPref: [
      page('cust-service', 'PERSONAL_DETAILS', 'user-round', []),
      { ...page('security', 'PASSWORDS', 'fingerprint', []), container: PreferencesSecurityComponent },
      { ...page('notifications', 'NOTIFICATIONS', 'bell', []), container: PreferencesNotificationsComponent },
    ],
  },
];

export const preferencePages: readonly PreferencePage[] = preferenceGroups.flatMap(({ subPref }) => subPref);

function page(
  path: string,
  label: TranslationKey,
  icon: string,
  items: PreferencePage['items'],
): PreferencePage & { readonly container: Type<unknown> } {
  return { path, label, icon, items, container: PreferenceItemsComponent };
}
