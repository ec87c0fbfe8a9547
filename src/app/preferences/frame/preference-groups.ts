import { Type, inject } from '@angular/core';
import { Route } from '@angular/router';
import { Entitlements } from '@protocol/codes/accounts';
import { NotificationKind } from '@protocol/codes/notifications';
import { Level2AuthMode } from '@protocol/codes/passwords';
import { WidgetTypes } from '@app/config/views/widget-types';
import { LoginKind } from '@app/constants/customer';
import { InstConfigKey } from '@app/constants/institution-config-keys';
import { InstConfigService } from '@app/core/entitlements/inst-config.service';
import { TranslationKey } from '@app/core/localization/translations';
import { ViewAccess } from '@app/core/navigation/view-access.service';
import { PasswordPolicyResolver } from '@app/stores/trading/passwords/password-policy.resolver';
import { TradeHelperService } from '@app/stores/trading/trade-helper/trade-helper.service';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { UserState } from '@auth/user-state';
import type { NotificationSettings } from '../help/notification-preferences.component';
import {
  PreferenceItemsComponent,
  PreferencesNotificationsComponent,
  PreferencesSecurityComponent,
} from './preference-items.component';

/** How an item is loaded, and whether the customer gets it: the routes do both. */
export type PreferenceItemRoute = Pick<Route, 'loadComponent' | 'data' | 'canMatch'>;

/** A row of the settings, and the page that it opens. */
export interface PreferencePage {
  /** Below "preferences". Other screens lead there too, so it never changes. */
  readonly path: string;
  readonly label: TranslationKey;
  readonly icon: string;
  /** One under the other. */
  readonly items: readonly PreferenceItemRoute[];
  readonly container: Type<unknown>;
  readonly resolve?: Route['resolve'];
  readonly data?: Route['data'];
  /** Called where injection is possible. */
  readonly isOffered?: () => boolean;
}

export interface PreferenceGroup {
  readonly label: TranslationKey;
  readonly subPref: readonly PreferencePage[];
}

const hasUsMarkets = () => UserState.getInstance().isUsEnabled();
const hasTradingPassword = () => {
  const { level2AuthType } = inject(TradeUserDataStore).userEntity;
  return level2AuthType === Level2AuthMode.ONCE || level2AuthType === Level2AuthMode.ALWAYS;
};
const loadPasswordChange = () =>
  import('../passwords/change-password-preference.component').then(file => file.ChangePasswordPreferenceComponent);
const hasCorporateActions = () => !inject(ViewAccess).isRefused(WidgetTypes.CorporateActions);
const hasRiskQuestions = () =>
  inject(TradeHelperService).allowEntitlementToCustomer(Entitlements.STORE) &&
  !inject(InstConfigService).isOn(InstConfigKey.DisableQuestionnaire);
const hasBrackets = () => inject(TradeHelperService).allowEntitlementToCustomer(Entitlements.BRACKET_ORDERS);

/** Everything that customers can set, in the order of the settings page. */
export const preferenceGroups: readonly PreferenceGroup[] = [
  {
    label: 'GENERAL',
    subPref: [
      page('general', 'PREFERRED_LANGUAGE_AND_THEME', 'palette', [
        () => import('../general/general-preference.component').then(file => file.GeneralPreferenceComponent),
        () =>
          import('../general/reset-profile-preference.component').then(file => file.ResetProfilePreferenceComponent),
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
          import('../general/account-summary-decimals-preference.component').then(
            file => file.AccountSummaryDecimalsPreferenceComponent,
          ),
        () =>
          import('../general/portfolio-decimals-preference.component').then(
            file => file.PortfolioDecimalsPreferenceComponent,
          ),
        () =>
          import('../general/preferred-symbol-preference.component').then(
            file => file.PreferredSymbolPreferenceComponent,
          ),
        () =>
          import('../general/trading-interest-preference.component').then(
            file => file.TradingInterestPreferenceComponent,
          ),
      ]),
    ],
  },
  {
    label: 'TRADING',
    subPref: [
      page('order-ticket', 'ORDER_TICKET', 'uni-trade', [
        () => import('../trading/order-ticket-preference.component').then(file => file.OrderTicketPreferenceComponent),
      ]),
      {
        ...page('bracket-order', 'BRACKETS_ORDER', 'arrow-down-up', [
          () => import('../trading/bracket-order-item.component').then(file => file.BracketOrderItemComponent),
        ]),
        isOffered: hasBrackets,
      },
      {
        ...page('risk-profile', 'RISK_ASMNT_QUES', 'gauge', [
          () =>
            import('../trading/risk-profile-preference.component').then(file => file.RiskProfilePreferenceComponent),
        ]),
        isOffered: hasRiskQuestions,
      },
    ],
  },
  {
    label: 'MARKET_DATA',
    subPref: [
      page('subscriptions', 'CURRENT_PACKAGE', 'globe', [
        () =>
          import('../subscriptions/market-data-subscriptions.component').then(
            file => file.MarketDataSubscriptionsComponent,
          ),
      ]),
      page('profiles', 'ADD_EXCHANGES', 'plus', [
        () => import('../subscriptions/add-exchanges.component').then(file => file.AddExchangesComponent),
      ]),
      page('search', 'SEARCH_SETTINGS', 'search', [
        () =>
          import('../markets/search-settings-preference.component').then(
            file => file.SearchSettingsPreferenceComponent,
          ),
      ]),
      page('news-filter', 'NEWS', 'newspaper', [
        () => import('../markets/news-filter-preference.component').then(file => file.NewsFilterPreferenceComponent),
      ]),
      page('depth-levels', 'MARKET_DEPTH_LEVELS', 'chart-bar-decreasing', [
        () =>
          import('../markets/market-depth-levels-preference.component').then(
            file => file.MarketDepthLevelsPreferenceComponent,
          ),
      ]),
      {
        ...page('us-indices', 'US_TOP_PANEL_PREFERENCES', 'uni-gms', [
          () =>
            import('../markets/us-top-panel-indices-preference.component').then(
              file => file.UsTopPanelIndicesPreferenceComponent,
            ),
        ]),
        isOffered: hasUsMarkets,
      },
    ],
  },
  {
    label: 'PROFILE',
    subPref: [
      page('cust-service', 'PERSONAL_DETAILS', 'user-round', [
        () => import('../contacts/contact-details.component').then(file => file.ContactDetailsComponent),
      ]),
      {
        ...page('security', 'PASSWORDS', 'fingerprint', []),
        items: [
          { loadComponent: loadPasswordChange, data: { mode: LoginKind.Login } },
          { loadComponent: loadPasswordChange, data: { mode: LoginKind.Trade }, canMatch: [hasTradingPassword] },
          {
            loadComponent: () =>
              import('../passwords/biometric-trading-preference.component').then(
                file => file.BiometricTradingPreferenceComponent,
              ),
            canMatch: [hasTradingPassword],
          },
        ],
        container: PreferencesSecurityComponent,
        data: { mode: LoginKind.LoginAndTrade },
        resolve: { policy: PasswordPolicyResolver },
      },
      {
        ...page('notifications', 'NOTIFICATIONS', 'bell', []),
        items: [
          notification(NotificationKind.PriceAlerts, 'PRICE_ALERTS', { appNotify: true, email: true }),
          notification(NotificationKind.TradeTransactions, 'TRADE_TRANSACTIONS', { appNotify: false, email: true }),
          {
            loadComponent: () =>
              import('../help/corporate-action-notices-item.component').then(
                file => file.CorporateActionNoticesItemComponent,
              ),
            canMatch: [hasCorporateActions],
          },
        ],
        container: PreferencesNotificationsComponent,
      },
    ],
  },
];

export const preferencePages: readonly PreferencePage[] = preferenceGroups.flatMap(({ subPref }) => subPref);

function page(
  path: string,
  label: TranslationKey,
  icon: string,
  loaders: readonly (() => Promise<Type<unknown>>)[],
): PreferencePage {
  const items = loaders.map(loadComponent => ({ loadComponent }));
  return { path, label, icon, items, container: PreferenceItemsComponent };
}

/** `notifyMedia`: the ways in which the brokerage can tell of it. */
function notification(
  kind: NotificationKind,
  lanKey: TranslationKey,
  notifyMedia: NotificationSettings['notifyMedia'],
): PreferenceItemRoute {
  const settingsObj: NotificationSettings = { kind, lanKey, notifyMedia };
  return {
    loadComponent: () =>
      import('../help/notification-preferences.component').then(file => file.NotificationPreferencesComponent),
    data: { settingsObj },
  };
}
