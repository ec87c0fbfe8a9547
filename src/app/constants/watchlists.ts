export enum WatchlistKind {
  Custom = 'custom',
  FullMarket = 'fullMarketWL',
  Defined = 'definedWL',
  FixedIncome = 'fixedIncomeWL',
  StoreWatchlist = 'storeWL',
}

export enum WatchlistZoomLevel {
  LevelOne = 1,
  LevelTwo = 2,
  LevelThree = 3,
}

/** The columns by the fields that they show. Stored in the customer's watchlists, so none is ever renamed. */
export enum WatchlistColumn {
  Checkbox = 'checkbox',
  Symbol = 'dispCode',
  SymbolDescription = 'shortDesc',
  Exchange = 'exchangeisplayCode',
  Last = 'updatedLastTradePrice',
  Change = 'change',
  PerChange = 'perChange',
  Bid = 'bestBidPrice',
  BidQty = 'bestBidQty',
  Ask = 'bestAskPrice',
  AskQty = 'bestAskQty',
  Volume = 'volume',
  DayRange = 'dayRangePercentage',
  LastQty = 'lastQty',
  Open = 'openPrice',
  PreviousClose = 'previousClosePrice',
  High = 'highPrice',
  Low = 'lowPrice',
  Vwap = 'vwap',
  Trades = 'trades',
  Turnover = 'turnover',
  Min = 'min',
  Max = 'max',
  AverageVolume = 'avgVolume30D',
  DividendYield = 'dividendYield',
  High52 = 'high52',
  Low52 = 'low52',
  Currency = 'displayCurrency',
  Isin = 'isin',
  Ytm = 'ytm',
  Coupon = 'couponRate',
  Maturity = 'maturity',
}

/** The list of all bonds that the institution offers; settings are stored under this id. */
export const ALL_BONDS = 'Bonds / Sukuk';

/** What a list stores in place of column and direction when the customer wants his own order. */
export const NO_SORT = 'none';
