export enum AlertType {
  StocksPrices = 0,
  Earnings = 1,
  News = 2,
  Options = 3,
  AnalystRating = 4,
  SupportResistanceBreaking = 5,
  TradingSignals = 6,
  TradingTransactions = 7,
}

/** The form in which the type of an alert travels. */
export enum AlertTypeCode {
  All = 'ALL',
  AdminMessages = 'ADMIN_MESSAGES',
  StocksPrices = 'PRICE',
  Earnings = 'EARNINGS',
  News = 'NEWS',
  Options = 'OPTIONS',
  AnalystRating = 'ANALYSTS_CONSENSUS',
  SupportResistanceBreaking = 'SUPPORT_RESISTANCE',
  TradingSignals = 'TRADING_SIGNALS',
  TradingTransactions = 'TRADING_TRANSACTIONS',
}

/** `MTYPE` of an alert request; the token of its answer begins with it. */
export enum AlertOperation {
  List = 'LIST',
  Acknowledge = 'NOTIFACK',
  NotificationInquiry = 'TRGD',
  Delete = 'DLT',
  Save = 'SAVE',
  NotificationList = 'NOTIFLIST',
  /** Pushed unasked. */
  Notification = 'NOTIF',
  Update = 'UPDATE',
}

export enum AlertChannel {
  Push = 'PUSH',
  Email = 'EMAIL',
  SMS = 'SMS',
}

/** What an alert watches. */
export enum AlertUniverse {
  Symbol = 'symbol',
  Watchlist = 'watchlist',
  Portfolio = 'portfolioList',
}

export enum AlertPriceField {
  Change = 'CHANGE',
  PercentChange = 'PERCHANGE',
  Close = 'CLOSE',
  High = 'HIGH',
  Last = 'LAST',
  Low = 'LOW',
  Open = 'OPEN',
  Volume = 'VOLUME',
  Vwap = 'VWAP',
}

export enum AlertOperator {
  /** Greater or equal. */
  GreaterThan = 'GREATER_THAN',
  LessThan = 'LESS_THAN',
}

export enum AlertPeriod {
  OneMinute = 'MIN1',
  FiveMinutes = 'MIN5',
  TenMinutes = 'MIN10',
  FifteenMinutes = 'MIN15',
  ThirtyMinutes = 'MIN30',
  OneHour = 'MIN60',
  Daily = 'DAILY',
}

export enum AlertExpiry {
  OneWeek = 'ONE_WEEK',
  TwoWeeks = 'TWO_WEEK',
  OneMonth = 'ONE_MONTH',
  TwoMonths = 'TWO_MONTH',
}
