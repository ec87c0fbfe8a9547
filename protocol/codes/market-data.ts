/** State of an exchange. */
export enum MarketStatus {
  /** Not reported yet. */
  Default = 0,
  PreOpen = 1,
  Open = 2,
  Close = 3,
  OverNight = 4,
  PreClose = 5,
}

/** Feed level of an exchange; the last two are actions of the subscription screens. */
export enum PriceSubscriptionLevels {
  Delayed = 0,
  LevelOne = 1,
  LevelTwo = 2,
  Unsubscribe = 3,
  Subscribe = 4,
}

/** Field that a snapshot of a list of symbols asks for. */
export enum PriceFieldId {
  LastTradePrice = 11,
}

/** `depthType` of a depth row. */
export enum DepthSide {
  Bid = 0,
  Ask = 1,
}

export enum RequestModes {
  GET = 'GET',
  UPDATE = 'UPDATE',
  POST = 'POST',
}

export enum SpecialExchangeCode {
  /** Spot products. */
  ZURAVER = 'ZURAVER',
  /** Overnight session of the United States. */
  USON = 'USON',
}

export const OVERNIGHT_EXCHANGE: string = SpecialExchangeCode.USON;

/** Spans and candle sizes of charts. */
export enum ChartPeriod {
  OneSecond = '1SC',
  ThirtySecond = '30SC',
  OneMinute = '1MN',
  FiveMinutes = '5MN',
  FifteeenMinutes = '15MN',
  ThirtyMinutes = '30MN',
  OneHour = '1HR',
  TwoHours = '2HR',
  OneDay = '1DY',
  FiveDays = '5DY',
  WeekToDate = 'WT',
  OneWeek = '1WK',
  TwoWeeks = '2WK',
  MonthToDate = 'MT',
  OneMonth = '1MO',
  ThreeMonths = '3MO',
  QuarterToDate = 'QT',
  OneQuarter = '1QR',
  SixMonths = '6MN',
  YearToDate = 'YT',
  OneYear = '1YR',
  TwoYears = '2YR',
  ThreeYears = '3YR',
  FiveYears = '5YR',
  TwentyYears = '20YR',
}

/** Features that an exchange may offer. */
export enum ExchangeFeature {
  TimeAndSales = 2,
  MarketDepthByPrice = 3,
  Chart = 5,
  MarketDepthByOrder = 20,
  MarketTimeAndSales = 23,
  OptionChain = 38,
  TopStocks = 50,
  TradingMatrix = 51,
}

export enum ImageSize {
  Small = 'S',
  Medium = 'M',
  Large = 'L',
}

/** `subCategory` of the global market summary. */
export enum MarketOverviewTab {
  Summary = 0,
  Indices = 1,
  Commodities = 2,
  Currencies = 3,
  Crypto = 4,
  Asia = 5,
  MiddleEast = 6,
  Europe = 7,
  US = 8,
}
