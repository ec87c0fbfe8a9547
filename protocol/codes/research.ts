export enum AnalystRating {
  Strong_Sell = 0,
  Sell = 1,
  Hold = 2,
  Buy = 3,
  Strong_Buy = 4,
}

export enum TrendStrength {
  StrongBullish = 2,
  Bullish = 1,
  Neutral = 0,
  Bearish = -1,
  StrongBearish = -2,
}

/** Columns of the screener. */
export enum ScreenerResultField {
  symbol = '_symbol',
  exchange = '_exchange',
  symbolDes = '_companyDesc',
  lastTradedPrice = '_price',
  change = '_change',
  pctChange = '_pctChange',
  wk52High = '_wk52High',
  wk52Low = '_wk52Low',
  marketCap = '_marketCapUSD',
  gics = '_gics',
  sector = '_sector',
  currency = '_currency',
  volume = '_volume',
  country = '_country',
  decimals = '_decimals',
}
