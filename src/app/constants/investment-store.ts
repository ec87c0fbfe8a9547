export enum InvestmentKind {
  ETF = 'ETF',
  STRATEGY = 'STRATEGY',
  FUNDS = 'FUNDS',
  FIXED_INCOME = 'FIXED_INCOME',
}

/** The lists of products, by their names in the file that says how each is filtered. */
export enum StoreWatchlistTypes {
  watchlist = 'store_watchlist',
  exchangeTradedFunds = 'store_etf',
  mutualFunds = 'store_mf',
  investmentStrategy = 'store_strategy',
  fixedIncome = 'store_fi',
}

/** Products that an institution offers: ETFs, strategies, funds; "O" stands for a missing one. */
export enum StoreEnabledLevels {
  NotAvailable = 'OOO',
  ETFStrategiesFund = 'ESF',
  ETFStrategiesOnly = 'ESO',
  ETFFundOnly = 'EOF',
  ETFOnly = 'EOO',
  StrategiesFundOnly = 'OSF',
  StrategiesOnly = 'OSO',
  FundOnly = 'OOF',
}

/** Descriptions of the store's master data. */
export enum StoreMasterDataType {
  storeManagers = 0,
  storeManagerCountry = 1,
  assetClasses = 2,
  level2Types = 3,
  level3Types = 4,
  strategyStyles = 5,
  goals = 6,
  countries = 7,
  gicsL1 = 8,
  gicsL2 = 9,
}

/** What is asked of the store's overview. */
export enum StoreOverviewDataKind {
  AllData = 0,
  /** A product that the user adds to the comparison. */
  SymbolData = 1,
  /** The same as at first, beside another index. */
  BenchmarkChanged = 2,
}
