import { WidgetTypes } from '@app/config/views/widget-types';
import { watchedLoaders } from '@app/core/navigation/missing-files';
import { ViewLoaders } from '@app/core/navigation/view-loaders';

const optionChain = () =>
  import('@app/options/chain/option-chain-panel.component').then(file => file.OptionChainPanelComponent);
const accountSummary = () =>
  import('@app/portfolio/account/account-summary-widget.component').then(file => file.AccountSummaryWidgetComponent);

const productList = () =>
  import('@app/store/lists/store-watchlist-page.component').then(file => file.StoreWatchlistPageComponent);

/**
 * Where the component of each view is loaded from. Routes, dialogs, workspaces and menus know by it which screens
 * exist: a view without an entry is announced as not available yet.
 */
export const viewLoaders: ViewLoaders = watchedLoaders({
  marketDepth: () =>
    import('@app/market-widgets/depth/order-book-container.component').then(file => file.OrderBookContainerComponent),
  tradingMatrix: () =>
    import('@app/market-widgets/trades/trading-matrix.component').then(file => file.TradingMatrixComponent),
  [WidgetTypes.Chart]: () =>
    import('@app/market-widgets/chart/chart-layout.component').then(file => file.ChartLayoutComponent),
  lightChart: () => import('@app/widget-framework/charts/light-chart.component').then(file => file.LightChartComponent),
  [WidgetTypes.DetailQuote]: () =>
    import('@app/market-widgets/quote/detail-quote.component').then(file => file.DetailQuoteComponent),
  [WidgetTypes.DetailQuoteNoHeader]: () =>
    import('@app/market-widgets/quote/detail-quote.component').then(file => file.DetailQuoteComponent),
  [WidgetTypes.StockProfile]: () =>
    import('@app/widget-framework/layouts/layout-one-by-one.component').then(file => file.LayoutOneByOneComponent),
  [WidgetTypes.StockProfileMobile]: () =>
    import('@app/market-widgets/symbol-page/phone-symbol-page.component').then(file => file.PhoneSymbolPageComponent),
  [WidgetTypes.QuoteAndChart]: () =>
    import('@app/market-widgets/symbol-page/phone-symbol-page.component').then(file => file.PhoneSymbolPageComponent),
  [WidgetTypes.TimeAndSales]: () =>
    import('@app/market-widgets/trades/time-and-sales.component').then(file => file.TimeAndSalesComponent),
  [WidgetTypes.MarketOverview]: () =>
    import('@app/market-widgets/markets/market-overview.component').then(file => file.MarketOverviewComponent),
  pageOfOne: () =>
    import('@app/widget-framework/layouts/layout-one-by-one.component').then(file => file.LayoutOneByOneComponent),
  [WidgetTypes.News]: () =>
    import('@app/market-widgets/news/news-announcements.component').then(file => file.NewsAnnouncementsComponent),
  [WidgetTypes.NewsAnn]: () =>
    import('@app/widget-framework/layouts/layout-one-by-one.component').then(file => file.LayoutOneByOneComponent),
  [WidgetTypes.LiveContentDetail]: () =>
    import('@app/market-widgets/news/live-content-details.component').then(file => file.LiveContentDetails),
  [WidgetTypes.OneStopTrade]: () =>
    import('@app/widget-framework/workspace/one-stop/one-stop-trading.component').then(
      file => file.OneStopTradingComponent,
    ),
  [WidgetTypes.LiteOrderTicket]: () =>
    import('@app/order-entry/lite-ticket/lite-order-ticket.component').then(file => file.LiteOrderTicketComponent),
  [WidgetTypes.FixedIncomeOrderTicket]: () =>
    import('@app/order-entry/bond-ticket/fixed-income-order-ticket.component').then(
      file => file.FixedIncomeOrderTicketComponent,
    ),
  [WidgetTypes.FundOrderTicket]: () =>
    import('@app/order-entry/fund-ticket/fund-order-ticket.component').then(file => file.FundOrderTicketComponent),
  [WidgetTypes.OptionOrderTicket]: () =>
    import('@app/order-entry/option-ticket/option-order-ticket.component').then(
      file => file.OptionOrderTicketComponent,
    ),
  [WidgetTypes.OrderTicket]: () =>
    import('@app/order-entry/classic-ticket/order-ticket.component').then(file => file.OrderTicketComponent),
  [WidgetTypes.AdvOrderTicket]: () =>
    import('@app/order-entry/advanced-ticket/adv-order-ticket.component').then(file => file.AdvOrderTicketComponent),
  [WidgetTypes.BracketOrder]: () =>
    import('@app/order-entry/bracket-order/bracket-order.component').then(file => file.BracketOrderComponent),
  [WidgetTypes.DynamicOrderTikect]: () =>
    import('@app/order-entry/wrapper/order-ticket-wrapper.component').then(file => file.OrderTicketWrapperComponent),
  [WidgetTypes.OptionExercise]: () =>
    import('@app/options/exercise/option-exercise.component').then(file => file.OptionExerciseComponent),
  [WidgetTypes.OptionExerciseRequests]: () =>
    import('@app/options/exercise/option-exercise-requests.component').then(
      file => file.OptionExerciseRequestsComponent,
    ),
  [WidgetTypes.OptionChain]: optionChain,
  [WidgetTypes.MobileOptionChain]: optionChain,
  [WidgetTypes.OptionProfile]: () =>
    import('@app/options/profile/option-profile.component').then(file => file.OptionProfileComponent),
  optionList: () => import('@app/options/chain/option-list.component').then(file => file.OptionListComponent),
  optionMidPriceChart: () =>
    import('@app/options/profile/option-profile-mid-price-chart.component').then(
      file => file.OptionProfileMidPriceChartComponent,
    ),
  optionProfileOverview: () =>
    import('@app/options/profile/option-profile-overview.component').then(file => file.OptionProfileOverviewComponent),
  [WidgetTypes.OrderList]: () =>
    import('@app/order-book/order-list/order-list.component').then(file => file.OrderListComponent),
  [WidgetTypes.Orders]: () =>
    import('@app/order-book/page/orders-page.component').then(file => file.OrdersPageComponent),
  [WidgetTypes.OrderDetail]: () =>
    import('@app/order-book/detail/order-detail.component').then(file => file.OrderDetailComponent),
  [WidgetTypes.CancelOrder]: () =>
    import('@app/order-book/cancel/cancel-order.component').then(file => file.CancelOrderComponent),
  [WidgetTypes.CancelTreasuryOrder]: () =>
    import('@app/order-book/cancel/cancel-order.component').then(file => file.TreasuryCancelOrderComponent),
  [WidgetTypes.FundOrderCancel]: () =>
    import('@app/order-book/cancel/cancel-order.component').then(file => file.CancelOrderComponent),
  [WidgetTypes.AccountDetails]: accountSummary,
  [WidgetTypes.AccountSummary]: accountSummary,
  [WidgetTypes.Portfolio]: () =>
    import('@app/portfolio/holdings/portfolio-holdings-grid.component').then(
      file => file.PortfolioHoldingsGridComponent,
    ),
  portfolioPage: () => import('@app/portfolio/page/portfolio-page.component').then(file => file.PortfolioPageComponent),
  [WidgetTypes.AdvancedPortfolio]: () =>
    import('@app/portfolio/advanced/advanced-portfolio-layout.component').then(
      file => file.AdvancedPortfolioLayoutComponent,
    ),
  [WidgetTypes.FixedIncomeStoreProfile]: () =>
    import('@app/fixed-income/profile/layout-fixed-income-profile.component').then(
      file => file.LayoutFixedIncomeProfileComponent,
    ),
  bondCampaign: () =>
    import('@app/fixed-income/campaign/bond-service-campaign.component').then(
      file => file.BondServiceCampaignComponent,
    ),
  fixedIncomeChart: () =>
    import('@app/fixed-income/profile/fixed-income-price-history-chart.component').then(
      file => file.FixedIncomePriceHistoryChartComponent,
    ),
  fixedIncomePricing: () =>
    import('@app/fixed-income/profile/fixed-income-indicative-price.component').then(
      file => file.FixedIncomeIndicativePriceComponent,
    ),
  [WidgetTypes.PortfolioBuilder]: () =>
    import('@app/fixed-income/builder/landing/portfolio-builder-layout.component').then(
      file => file.PortfolioBuilderLayoutComponent,
    ),
  [WidgetTypes.PortfolioDetails]: () =>
    import('@app/portfolio/holdings/holding-details.component').then(file => file.HoldingDetailsComponent),
  [WidgetTypes.ColumnSettings]: () =>
    import('@app/widget-framework/column-settings/column-settings.component').then(
      file => file.ColumnSettingsComponent,
    ),
  [WidgetTypes.UsTreasurySavings]: () =>
    import('@app/order-entry/treasury-bills/us-treasury-saving.component').then(file => file.UsTreasurySavingComponent),
  [WidgetTypes.WatchList]: () =>
    import('@app/watchlists/page/watchlist-page.component').then(file => file.WatchlistPageComponent),
  [WidgetTypes.CreateNewWatchlist]: () =>
    import('@app/watchlists/manage/create-watchlist.component').then(file => file.CreateWatchlistComponent),
  [WidgetTypes.ManageWatchlists]: () =>
    import('@app/watchlists/manage/manage-watchlists.component').then(file => file.ManageWatchlistsComponent),
  [WidgetTypes.SymbolSearch]: () =>
    import('@app/watchlists/search/app-search.component').then(file => file.AppSearchComponent),
  screener: () =>
    import('@app/watchlists/screener/screener-layout.component').then(file => file.ScreenerLayoutComponent),
  [WidgetTypes.ScreenerResults]: () =>
    import('@app/watchlists/screener/screener-results.component').then(file => file.ScreenerResultsComponent),
  companyScores: () =>
    import('@app/research/scores/us-overview-scores.component').then(file => file.UsOverviewScoresComponent),
  signals: () =>
    import('@app/research/signals/signals-dashboard.component').then(file => file.SignalsDashboardComponent),
  signalDetails: () =>
    import('@app/research/signals/signals-details.component').then(file => file.SignalsDetailsComponent),
  alerts: () =>
    import('@app/watchlists/alerts/notifications/alerts-page.component').then(file => file.AlertsPageComponent),
  [WidgetTypes.ActiveAlerts]: () =>
    import('@app/watchlists/alerts/active/active-alerts.component').then(file => file.ActiveAlertsComponent),
  [WidgetTypes.AdminMessages]: () =>
    import('../admin-messages/admin-messages.component').then(file => file.AdminMessagesComponent),
  [WidgetTypes.TradeRequests]: () =>
    import('@app/cash/page/trade-requests.component').then(file => file.TradeRequestsComponent),
  [WidgetTypes.RecurringPayments]: () =>
    import('@app/cash/recurring/recurring-payments.component').then(file => file.RecurringPaymentsComponent),
  [WidgetTypes.RecurringPaymentsCreation]: () =>
    import('@app/cash/recurring/recurring-payment-creation.component').then(
      file => file.RecurringPaymentCreationComponent,
    ),
  [WidgetTypes.Pravo]: () => import('@app/cash/partner/pravo-trade.component').then(file => file.PravoTradeComponent),
  [WidgetTypes.CorporateActions]: () =>
    import('@app/cash/corporate-actions/corporate-actions-list.component').then(
      file => file.CorporateActionsListComponent,
    ),
  corporateActionNotices: () =>
    import('@app/cash/corporate-actions/corporate-action-settings.component').then(
      file => file.CorporateActionSettingsComponent,
    ),
  upcomingCorporateActionEvents: () =>
    import('@app/cash/corporate-actions/upcoming-corporate-action-events.component').then(
      file => file.UpcomingCorporateActionEventsComponent,
    ),
  alertCriterion: () =>
    import('@app/watchlists/alerts/criterion/alert-criterion.component').then(file => file.AlertCriterionComponent),
  preferences: () => import('@app/preferences/frame/preferences.component').then(file => file.PreferencesComponent),
  [WidgetTypes.AboutUs]: () => import('@app/preferences/help/about-us.component').then(file => file.AboutUsComponent),
  [WidgetTypes.SendInquiry]: () =>
    import('@app/preferences/help/help-support-inquiry.component').then(file => file.HelpSupportInquiryComponent),
  report: () => import('@app/research/reports/report-view.component').then(file => file.ReportViewComponent),
  research: () => import('@app/research/reports/research-list.component').then(file => file.ResearchListComponent),
  sideDetail: () =>
    import('@app/research/messages/side-detail-composite.component').then(file => file.SideDetailCompositeComponent),
  riskQuestionnaire: () =>
    import('@app/store/questionnaire/risk-questionnaire-popup.component').then(
      file => file.RiskQuestionnairePopupComponent,
    ),
  contactDetails: () =>
    import('@app/preferences/contacts/contact-details.component').then(file => file.ContactDetailsComponent),
  marketDataSubscriptions: () =>
    import('@app/preferences/subscriptions/market-data-subscriptions.component').then(
      file => file.MarketDataSubscriptionsComponent,
    ),
  marketDepthLevels: () =>
    import('@app/preferences/markets/market-depth-levels-preference.component').then(
      file => file.MarketDepthLevelsPreferenceComponent,
    ),
  newsFilterPreferences: () =>
    import('@app/preferences/markets/news-filter-preference.component').then(
      file => file.NewsFilterPreferenceComponent,
    ),
  orderTicketPreferences: () =>
    import('@app/preferences/trading/order-ticket-preference.component').then(
      file => file.OrderTicketPreferenceComponent,
    ),
  watchlistPreferences: () =>
    import('@app/watchlists/manage/watchlist-preferences.component').then(file => file.WatchlistPreferencesComponent),
  builtPortfolios: () =>
    import('@app/fixed-income/builder/landing/built-portfolios.component').then(file => file.BuiltPortfoliosComponent),
  closedPositions: () =>
    import('@app/order-book/closed-positions/closed-positions.component').then(file => file.ClosedPositionsComponent),
  [WidgetTypes.Store]: () => import('@app/store/page/store-page.component').then(file => file.StorePageComponent),
  [WidgetTypes.StoreProfile]: () =>
    import('@app/store/profile/layout-store-profile.component').then(file => file.LayoutStoreProfileComponent),
  [WidgetTypes.StoreOverview]: () =>
    import('@app/store/overview/store-overview.component').then(file => file.StoreOverviewComponent),
  [WidgetTypes.StoreList]: productList,
  [WidgetTypes.StoreETFs]: productList,
  [WidgetTypes.StoreStrategies]: productList,
  [WidgetTypes.StoreFunds]: productList,
  [WidgetTypes.FixedIncome]: productList,
  [WidgetTypes.StoreProviders]: () =>
    import('@app/store/lists/store-providers.component').then(file => file.StoreProvidersComponent),
  [WidgetTypes.StoreFAQ]: () => import('@app/store/page/store-faq.component').then(file => file.StoreFaqComponent),
  dialogBox: () =>
    import('@app/widget-framework/message-dialog/dialog-box.component').then(file => file.DialogBoxComponent),
  widgetPopup: () =>
    import('@app/widget-framework/popup/widget-popup.component').then(file => file.WidgetPopupComponent),
  maximisedWidget: () =>
    import('@app/widget-framework/widget/maximised-widget-dialog.component').then(
      file => file.MaximisedWidgetDialogComponent,
    ),
  manageWorkspace: () =>
    import('../workspace-tabs/manage-workspace-popup.component').then(file => file.ManageWorkspacePopupComponent),
  publicMenu: () => import('../public-layout/public-menu.component').then(file => file.PublicMenuComponent),
  serviceAgreement: () =>
    import('../popups/service-agreement-popup.component').then(file => file.ServiceAgreementPopupComponent),
});
