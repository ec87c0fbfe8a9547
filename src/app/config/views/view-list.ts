import { WidgetTypes } from './widget-types';

/** Identifiers of views that only menus and workspace tabs open. */
export type MenuViewId =
  | 'research'
  | 'report'
  | 'signals'
  | 'signalDetails'
  | 'alerts'
  | 'screener'
  | 'preferences'
  | 'language'
  | 'marketDepth'
  | 'tradingMatrix'
  | 'marketsRibbonTab'
  | 'portfolioRibbonTab'
  | 'optionsRibbonTab'
  | 'analysisRibbonTab';

export type ViewId = WidgetTypes | MenuViewId;

/** Where a view stands and how menus and tabs name it. */
export interface ViewConfig {
  /** Address without a leading "/" and without a mode; null for an action or a group, which have no page. */
  readonly url: string | null;
  readonly icon: string;
  /** Translation key of the name. */
  readonly tooltip: string;
}

/** Every view once. Routes, menus, workspace tabs and `getWidgetConfig` are made from this list. */
export const viewList: Readonly<Record<ViewId, ViewConfig>> = {
  [WidgetTypes.AboutUs]: view('secure/about-us', 'uni-info', 'ABOUT_US'),
  [WidgetTypes.AccountDetails]: view('secure/account-details', 'wallet', 'ACCOUNT_DETAILS'),
  [WidgetTypes.AccountSummary]: view('secure/account-summary', 'wallet', 'ACCOUNT_SUMMARY'),
  [WidgetTypes.ActiveAlerts]: view('secure/active-alerts', 'bell', 'ACTIVE_ALERTS'),
  [WidgetTypes.AdminMessages]: view('secure/admin-messages', 'mail', 'ADMIN_MESSAGES'),
  [WidgetTypes.AdvOrderTicket]: view('secure/adv-order-ticket', 'uni-trade', 'ORDER_TICKET'),
  [WidgetTypes.AdvancedPortfolio]: view('secure/advanced-portfolio', 'briefcase', 'ADVANCED_PORTFOLIO'),
  [WidgetTypes.Announcements]: view('secure/news-ann/announcements', 'uni-announcements', 'ANNOUNCEMENTS'),
  [WidgetTypes.BracketOrder]: view('secure/bracket-order', 'uni-trade', 'BRACKET_ORDER'),
  [WidgetTypes.CancelOrder]: view('secure/cancel-order', 'circle-x', 'CANCEL_ORDER'),
  [WidgetTypes.CancelTreasuryOrder]: view('secure/cancel-treasury-order', 'circle-x', 'CANCEL_ORDER'),
  [WidgetTypes.Chart]: view('secure/chart', 'uni-chart', 'CHART'),
  [WidgetTypes.ColumnSettings]: view('secure/column-settings', 'columns-3', 'COLUMN_SETTINGS'),
  [WidgetTypes.CorporateActions]: view('secure/corporate-actions', 'calendar', 'CORPORATE_ACTIONS'),
  [WidgetTypes.CorvaneStoreRibbonTab]: view(null, 'store', 'INVESTMENT_STORE'),
  [WidgetTypes.CreateNewWatchlist]: view('secure/create-new-watchlist', 'uni-create-watchlist', 'CREATE_WATCHLIST'),
  [WidgetTypes.DetailQuote]: view('secure/detail-quote', 'uni-detail-quote', 'DETAIL_QUOTE'),
  [WidgetTypes.DetailQuoteNoHeader]: view('secure/detail-quote-no-header', 'uni-detail-quote', 'DETAIL_QUOTE'),
  [WidgetTypes.DynamicOrderTikect]: view('secure/dynamic-order-tikect', 'uni-trade', 'ORDER_TICKET'),
  [WidgetTypes.FixedIncome]: view('secure/store/fixed-income', 'percent', 'FIXED_INCOME'),
  [WidgetTypes.FixedIncomeOrderTicket]: view('secure/fixed-income-order-ticket', 'uni-trade', 'ORDER_TICKET'),
  [WidgetTypes.FixedIncomeStoreProfile]: view('secure/bond-profile', 'file-text', 'BOND_PROFILE'),
  [WidgetTypes.FundOrderCancel]: view('secure/fund-order-cancel', 'circle-x', 'CANCEL_ORDER'),
  [WidgetTypes.FundOrderTicket]: view('secure/fund-order-ticket', 'uni-trade', 'ORDER_TICKET'),
  [WidgetTypes.InitWidget]: view('initWidget', 'plus', 'ADD_WIDGET'),
  [WidgetTypes.LiteOrderTicket]: view('secure/lite-order-ticket', 'uni-trade', 'ORDER_TICKET'),
  [WidgetTypes.LiveContentDetail]: view('secure/live-content-details', 'newspaper', 'NEWS'),
  [WidgetTypes.Logout]: view(null, 'log-out', 'LOGOUT'),
  [WidgetTypes.ManageWatchlists]: view('secure/manage-watchlists', 'list-checks', 'MANAGE_WATCHLISTS'),
  [WidgetTypes.MarketOverview]: view('secure/market-overview', 'uni-gms', 'MARKET_OVERVIEW'),
  [WidgetTypes.MobileOptionChain]: view('secure/mobile-option-chain', 'layers', 'OPTION_CHAIN'),
  [WidgetTypes.MoreWidgets]: view(null, 'ellipsis', 'MORE'),
  [WidgetTypes.News]: view('secure/news-ann/news', 'newspaper', 'NEWS'),
  [WidgetTypes.NewsAnn]: view('secure/news-ann', 'newspaper', 'NEWS_N_ANNOUNCEMENTS'),
  [WidgetTypes.OneStopTrade]: view('secure/one-stop-trade', 'uni-trade', 'ONE_STOP_TRADE'),
  [WidgetTypes.OptionChain]: view('secure/option-chain', 'layers', 'OPTION_CHAIN'),
  [WidgetTypes.OptionExercise]: view('secure/option-exercise', 'circle-check', 'OPTION_EXERCISE'),
  [WidgetTypes.OptionExerciseRequests]: view(
    'secure/option-exercise-requests',
    'list-checks',
    'OPTION_EXERCISE_REQUESTS',
  ),
  [WidgetTypes.OptionOrderTicket]: view('secure/option-order-ticket', 'uni-trade', 'ORDER_TICKET'),
  [WidgetTypes.OptionProfile]: view('secure/option-profile', 'gauge', 'OPTION_PROFILE'),
  [WidgetTypes.OrderDetail]: view('secure/order-detail', 'file-text', 'ORDER_DETAILS'),
  [WidgetTypes.OrderList]: view('secure/order-list', 'list-checks', 'ORDERS'),
  [WidgetTypes.OrderTicket]: view('secure/order-ticket', 'uni-trade', 'ORDER_TICKET'),
  [WidgetTypes.Orders]: view('secure/orders', 'list-checks', 'ORDERS'),
  [WidgetTypes.Portfolio]: view('secure/portfolio', 'briefcase', 'PORTFOLIO'),
  [WidgetTypes.PortfolioBuilder]: view('secure/investment-portfolio-builder', 'layout-grid', 'PORTFOLIO_BUILDER'),
  [WidgetTypes.PortfolioDetails]: view('secure/portfolio/details', 'briefcase', 'DETAIL_VIEW'),
  [WidgetTypes.Pravo]: view(null, 'arrow-up-right', 'TRADE_WITH_PRAVO'),
  [WidgetTypes.QuoteAndChart]: view('secure/quote', 'uni-detail-quote', 'QUOTE'),
  [WidgetTypes.RecurringPayments]: view(
    'secure/trade-requests/requests/recurring',
    'calendar-sync',
    'RECURRING_PAYMENTS',
  ),
  [WidgetTypes.RecurringPaymentsCreation]: view(
    'secure/recurring-payments-creation',
    'calendar-sync',
    'NEW_RECURRING_PAYMENT',
  ),
  [WidgetTypes.RequestsRibbonTab]: view(null, 'file-text', 'REQUESTS'),
  [WidgetTypes.ScreenerResults]: view('secure/screener-results', 'uni-filter', 'SCREENER_RESULTS'),
  [WidgetTypes.SendInquiry]: view('secure/send-inquiry', 'mail', 'SEND_INQUIRY'),
  [WidgetTypes.StockProfile]: view('secure/stock-profile', 'uni-stock-profile', 'STOCK_PROFILE'),
  [WidgetTypes.StockProfileMobile]: view('secure/stock-profile/mobile', 'uni-stock-profile', 'STOCK_PROFILE'),
  [WidgetTypes.Store]: view('secure/store', 'store', 'INVESTMENT_STORE'),
  [WidgetTypes.StoreETFs]: view('secure/store/etfs', 'chart-pie', 'ETFS'),
  [WidgetTypes.StoreFAQ]: view('secure/store/faq', 'circle-question-mark', 'FAQ'),
  [WidgetTypes.StoreFunds]: view('secure/store/funds', 'coins', 'FUNDS'),
  [WidgetTypes.StoreList]: view('secure/store/list', 'table-2', 'ALL_PRODUCTS'),
  [WidgetTypes.StoreOverview]: view('secure/store/overview', 'store', 'STORE_OVERVIEW'),
  [WidgetTypes.StoreProfile]: view('secure/store-profile', 'file-text', 'PRODUCT_PROFILE'),
  [WidgetTypes.StoreProviders]: view('secure/store/providers', 'user-round', 'PROVIDERS'),
  [WidgetTypes.StoreStrategies]: view('secure/store/strategies', 'sparkles', 'INVESTMENT_STRATEGIES'),
  [WidgetTypes.SymbolSearch]: view('secure/symbol-search', 'search', 'SEARCH'),
  [WidgetTypes.TimeAndSales]: view('secure/time-and-sales', 'history', 'TIME_N_SALES'),
  [WidgetTypes.Trade]: view('secure/trading', 'uni-trade', 'TRADE'),
  [WidgetTypes.TradeRequests]: view('secure/trade-requests', 'arrow-down-up', 'TRADE_REQUESTS'),
  [WidgetTypes.TradingRibbonTab]: view(null, 'uni-trade', 'TRADING'),
  [WidgetTypes.UsTreasurySavings]: view('secure/us-treasury-savings', 'landmark', 'US_TREASURY_SAVINGS'),
  [WidgetTypes.WatchList]: view('secure/watch-list', 'uni-watchlist', 'WATCHLIST'),
  [WidgetTypes.WorkspaceDefault]: view('secure/workspace/workspaceDefault', 'monitor', 'DAY_TRADING'),
  research: view('secure/my-alerts/research', 'file-text', 'RESEARCH_REPORTS'),
  report: view('secure/report', 'file-text', 'REPORT_PREVIEW'),
  signals: view('secure/signals', 'gauge', 'SIGNALS'),
  signalDetails: view('secure/signals/details', 'gauge', 'SIGNAL_DETAILS'),
  alerts: view('secure/my-alerts/latest', 'bell', 'ALERTS'),
  screener: view('secure/screener', 'uni-filter', 'SCREENER'),
  preferences: view('secure/preferences', 'uni-settings', 'PREFERENCES'),
  language: view(null, 'languages', 'LANGUAGE'),
  marketDepth: view(null, 'chart-bar-decreasing', 'MARKET_DEPTH'),
  tradingMatrix: view(null, 'table-2', 'TRADING_MATRIX'),
  marketsRibbonTab: view(null, 'uni-markets', 'MARKETS'),
  portfolioRibbonTab: view(null, 'briefcase', 'PORTFOLIO'),
  optionsRibbonTab: view(null, 'layers', 'OPTIONS'),
  analysisRibbonTab: view(null, 'uni-chart', 'RESEARCH'),
};

function view(url: string | null, icon: string, tooltip: string): ViewConfig {
  return { url, icon, tooltip };
}
