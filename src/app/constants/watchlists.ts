export enum WatchlistKind {
  Custom = 'custom',
  FullMarket = 'fullMarketWL',
  Defined = 'definedWL',
  FixedIncome = 'fixedIncomeWL',
  StoreWatchlist = 'storeWL',
}

export enum LogoFlagMode {
  CompanyLogo = 0,
  CountryFlag = 1,
  Both = 2,
  None = 3,
}

export enum WatchlistZoomLevel {
  LevelOne = 1,
  LevelTwo = 2,
  LevelThree = 3,
}
