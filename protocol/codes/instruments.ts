export enum AssetClassTypes {
  Equity = 1,
  Warrent = 2,
  Options = 3,
  Futures = 4,
  MutualFund = 5,
  FixedIncome = 6,
  Forex = 7,
  Index = 8,
  MoneyMarket = 9,
  Commodity = 10,
  StockBorrowing = 11,
  CountryData = 12,
  Alternatives = 13,
  MultiAssets = 14,
  ReatEstate = 15,
  ETF = 16,
  InvestmentStrategy = 17,
  Derivatives = 18,
  Crypto = 20,
  TradermadeCrypto = 21,
  Cfd = 22,
}

export enum InstrumentTypeCode {
  EQUITY = 0,
  INDEX = 7,
  OPTION = 10,
  FOREX = 14,
  SPOT = 98,
  CRYPTO = 125,
}

/** First level of the classification of symbols (`tcl1`). */
export enum AssetCategory {
  Commodities = 1,
  Currencies = 2,
  Equities = 3,
  FixedIncome = 4,
  Funds = 5,
  Index = 6,
  MoneyMarket = 7,
  TradedProducts = 8,
  Crypto = 9,
  CFD = 10,
}

/** Codes of `tcl1` (bonds, funds) and `tcl2` (strategies, ETFs) that mark the products of the investment store. */
export enum StoreProfileType {
  fixedIncome = 4,
  mutualFunds = 5,
  exchangeTradedFunds = 51,
  investmentStrategy = 52,
}
