export enum AlertCategory {
  All = 0,
  RTA = 1,
  Signals = 2,
  NewsAndAnnouncements = 3,
  PriceAlerts = 4,
  Research = 5,
  News = 6,
  Ann = 7,
}

export enum AlertSubscriptionType {
  TradeTransactions = '1',
  PriceAlerts = '2',
  RealTimeAdvisoryFocusList = '3',
  DailyTechnicalSignals = '4',
  HourlyTechnicalSignals = '5',
  Research = '6',
  News = '7',
  UnusualTradingVolume = '8',
  CashDividends = '9',
  RealTimeAdvisoryResearch = '10',
  EquityResearch = '11',
  TechnicalResearch = '12',
  StrategyAndEconomy = '13',
  DailyReports = '14',
  WeeklyRTASummary = '15',
  WeeklyResearchReportsList = '16',
}

/** Tabs of the message centre. */
export enum MessageTab {
  MarketAlerts = 0,
  MyFocusListAlerts = 1,
  Research = 2,
  FollowUp = 3,
  AdminMessages = 4,
}
