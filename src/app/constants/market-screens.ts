export enum MarketOverviewColumn {
  Symbol = '0',
  Last = '1',
  ChangePerChange = '2',
  Chart = '3',
  Range52Percentage = '4',
  PreviousClosePrice = '5',
  DayRange = '6',
  Volume = '7',
  Turnover = '8',
  Trades = '9',
}

export enum TopStockType {
  TopPE = 1,
  TopPB = 2,
  TopDivendYield = 3,
  TopUpsidePotential = 4,
  TopGainers = 5,
  TopLosers = 6,
  TopActiveByVolume = 7,
  TopActiveByTurnover = 8,
  DailyBullishSignals = 9,
  DailyBearishSignals = 10,
  HourlyBullishSignals = 11,
  HourlyBearishSignals = 12,
}

export enum SignalFrequency {
  Daily = 'D',
  Hourly = 'H',
  Daily_Signal = 'daily',
  Hourly_Signal = 'hourly',
}

export enum PriceYtmTypes {
  PriceYTM = 1,
}

/** What a symbol search is for. */
export enum SearchType {
  SymbolSearch = 0,
  CompareChartSymbol = 1,
  NewsSearch = 2,
  FeatureSearch = 3,
}

/** Who opens the symbol search: a screen that wants a symbol, or one that adds it to the watchlist. */
export enum SymbolSearchMode {
  CommonAppSearch = 'commonAppSearch',
  WatchListSymbolAddition = 'watchListSymbolAddition',
}
