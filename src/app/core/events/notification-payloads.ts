import { Channels } from '@protocol/codes/connections';
import { SymbolKey } from '@protocol/price/symbol-key';
import { OrderTicketCommunicationType } from '@app/constants/order-tickets';
import { PortfolioDecimalOption } from '@app/constants/portfolio';
import { NotificationTypes } from './notification-types';

export type SnackBarPanelClass = 'snack-success' | 'snack-fail' | 'snack-info' | 'snack-warning';

export interface SnackBarMessage {
  /** An empty list takes away what is on screen. */
  readonly data: string | readonly string[];
  readonly panelClass?: SnackBarPanelClass;
  /** Of each text, where they tell of different things. */
  readonly signs?: readonly SnackBarPanelClass[];
  /** Display time in milliseconds; `TimeIntervals.Infinite` keeps the message until it is closed. */
  readonly interval?: number;
  /** Read when there is no `interval`. */
  readonly duration?: number;
  /** Screen readers hear it from the field that it is about. */
  readonly isSpokenByField?: boolean;
}

export interface SymbolReference {
  readonly exchangeCode: string;
  readonly symbolCode: string;
}

export interface SymbolChange extends Partial<SymbolReference> {
  readonly type?: NotificationTypes.SymbolChangeForActiveRouteOnly;
  /** Linked widgets don't load the symbol again. */
  readonly noUpdateNeeded?: boolean;
  readonly widgetId?: string;
  readonly outletId?: string;
  readonly orderSide?: string;
  readonly rightClick?: boolean;
  readonly widgetType?: string;
  readonly symbolData?: SymbolReference;
  readonly prefChanged?: boolean;
  readonly profileNavigation?: boolean;
  readonly selectedWatchlist?: unknown;
  readonly invokeFromChartSearch?: boolean;
  readonly assetClass?: number;
}

/** Both fields always travel: a listener tells a lost channel from a phone that gave up. */
export interface ConnectionFailure {
  readonly channel: Channels;
  readonly mobileDisconnect: boolean;
}

/** The back button of the phone, where only the page that is shown knows what it means. */
export type BackButtonPress =
  | { readonly isNivraLogginBackButtonPressed: true }
  /** `url`: the parts of the address that is shown. */
  | { readonly BackButtonPressed: true; readonly url: readonly string[] };

export interface OrderTicketMessage {
  readonly type: OrderTicketCommunicationType;
  /** The workspace area whose ticket has started the order. */
  readonly invokedOutletId?: string;
  /** What the ticket shows next. */
  readonly exgSym?: readonly [exchangeCode: string, symbolCode: string];
  /** Nobody had answered in time: the customer has been back in the form meanwhile. */
  readonly isLate?: boolean;
}

/** What the header of the portfolio page has chosen for all its tabs. */
export interface CashAccountChange {
  /** Or "ALL". */
  readonly cashAccount: string;
  readonly newCurrency: string;
  readonly prevCurrency: string;
  readonly decimalPlaces: PortfolioDecimalOption;
  /** Only the button for the filter was pressed. */
  readonly isToggleChange: boolean;
}

/**
 * The payload of each event. An event that carries what only a higher folder knows is declared there, by adding its
 * member to this interface in a `declare module` block; without one its payload is `unknown`.
 */
export interface NotificationPayloads {
  [NotificationTypes.SnackBar]: SnackBarMessage;
  [NotificationTypes.SnackBarClosed]: { readonly isClosed: true };
  [NotificationTypes.AlertPopUp]: SnackBarMessage;
  [NotificationTypes.AdminMessage]: object;
  [NotificationTypes.AppReady]: { readonly status: 'ready' };
  [NotificationTypes.LanguageChange]: string;
  /** The translation key of the reason. */
  [NotificationTypes.DataServiceDisconnect]: string;
  [NotificationTypes.FailedEstablishConnection]: ConnectionFailure;
  [NotificationTypes.TradeRefreshTokenIssue]: boolean;
  [NotificationTypes.AppNetwordDisconnection]: boolean;
  [NotificationTypes.BackButtonPressed]: BackButtonPress;
  [NotificationTypes.SymbolChange]: SymbolChange | undefined;
  [NotificationTypes.OrderDetailsUpdated]: boolean;
  [NotificationTypes.OrderTicketCommunication]: OrderTicketMessage;
  [NotificationTypes.FaceliftNewWidgetNavigation]: { readonly id: string; readonly exgSym?: SymbolKey };
  [NotificationTypes.FixedIncomeSymbolSelected]: { readonly isFixedIncome: boolean };
  [NotificationTypes.ExchangeChange]: string;
  /** A watchlist, or how it is shown, has changed. */
  [NotificationTypes.WatchlistSettingsUpdate]: { readonly selectedWatchlist: string };
  [NotificationTypes.CashAccountOrCurrencyChanged]: CashAccountChange;
  [NotificationTypes.PortfolioCurrencyChanged]: string;
  [NotificationTypes.PortfolioDecimalsChanged]: number;
}

export type PayloadOf<K extends NotificationTypes> = K extends keyof NotificationPayloads
  ? NotificationPayloads[K]
  : unknown;
