export enum OrderSides {
  Buy = '1',
  Sell = '2',
  ShortSell = '5',
  BuyToCover = '6',
  Disabled = '0',
  /** No side chosen. */
  Default = '',
}

export enum OrderTypes {
  Normal = '0',
  Market = '1',
  Limit = '2',
  Stop = '3',
  StopLimit = '4',
  MarketOnClose = '5',
  TrailingStop = 'P',
  MarketOnOpen = 'S',
  Kie = 'Q',
  Kpy = 'R',
  MarketBestPrice = 'N',
  LimitOnClose = 'B',
  DayMarket = 'a',
  DayLimit = 'b',
  SquareOff = 'c',
  TrailingStopLossLimit = 'y',
  TrailingStopLossMarket = 'z',
  COnditionalOrder = 'e',
  CancelIfNotExcuted = '8',
  MarketToLimit = 'K',
  MarketAtBest = 'Z',
}

/** Time in force. */
export enum TifTypes {
  DAY_ORDER = 0,
  GOOD_TILL_CANCEL = 1,
  AT_THE_OPENING = 2,
  IMMEDIATE_OR_CANCEL = 3,
  FILL_OR_KILL = 4,
  GOOD_TILL_CROSSING = 5,
  GOOD_TILL_DATE = 6,
  AT_THE_CLOSING = 7,
  MONTH = 8,
  SESSION = 9,
  SESSION_1 = 101,
  SESSION_2 = 102,
}

export enum OrderCategory {
  NORMAL = 1,
  OFFLINE = 2,
  CONDITIONAL = 3,
  ALGO = 4,
  DESK = 5,
  CHILD = 6,
  ADVANCE = 7,
  FUTURES_ORDER = 8,
  OPTION_ORDER = 9,
  CFD_ORDER = 10,
  SPOT_ORDER = 12,
  ETF = 14,
  FUND_ORDER = 32,
  INVESTMENT_STRATEGY = 33,
  FIXED_INCOME = 34,
  CRYPTO = 38,
  FOREX = 39,
  US_Treasury = 41,
}

export enum OrderStatus {
  /** Of an order that was never sent. */
  NONE = '',
  PENDING_NEW = 'A',
  QUEUED = '0',
  PARTIALLY_FILLED = '1',
  FILLED = '2',
  CANCELLED = '4',
  AMENDED = '5',
  PENDING_CANCEL = '6',
  REJECTED = '8',
  EXPIRED = 'C',
  ACCEPTED = 'D',
  PENDING_TRIGGER = 'T',
  NEW_WAITING = 'M',
  NEW_WAITING_2 = 'N',
  SEND_TO_BROKER_NEW = 'a',
  SEND_TO_BROKER_CANCEL = 'c',
  PENDING_CANCEL_OFFMKT = 'x',
  PENDING_AMEND_OFFMKT = 'y',
  INVALIDATED_BY_CANCEL = 'p',
  INVALIDATED_BY_AMEND = 'q',
  INVALIDATED_BY_REPLACE = 'r',
  PROCESSING = 'P',
  ORDER_COMPLED = 'F',
}

export enum OrderGroup {
  None = 0,
  Strategy = 1,
}

export enum TradingSession {
  MARKET_HOURS = 'REG',
  PRE_MARKET = 'PRE',
  POST_MARKET = 'POST',
  OVN_MARKET = 'OVERNIGHT',
}

/** Session of an order that may trade outside regular hours too. */
export const ALL_TRADING_SESSIONS = 'ALL';

export enum InvestmentRequestType {
  SUBSCRIBE = 1,
  REDEEM = 2,
  TOPUP = 3,
}

export enum MarginInstrumentKind {
  Futures = 1,
  CFD = 2,
  Forex = 3,
  SpotOrder = 4,
}

/** Buying, and buying back what was sold short. */
export function isPurchase(side: OrderSides | null | undefined): boolean {
  return side === OrderSides.Buy || side === OrderSides.BuyToCover;
}

export function isSale(side: OrderSides | null | undefined): boolean {
  return side === OrderSides.Sell || side === OrderSides.ShortSell;
}

const withoutPrice: ReadonlySet<OrderTypes | null | undefined> = new Set([
  OrderTypes.Market,
  OrderTypes.MarketOnOpen,
  OrderTypes.MarketOnClose,
  OrderTypes.MarketBestPrice,
  OrderTypes.MarketToLimit,
  OrderTypes.MarketAtBest,
  OrderTypes.DayMarket,
  OrderTypes.Stop,
  OrderTypes.TrailingStop,
  OrderTypes.TrailingStopLossMarket,
]);

/** The customer names the worst price at which the order may trade. */
export function hasPrice(type: OrderTypes | null | undefined): boolean {
  return !withoutPrice.has(type);
}

/** The order waits for its stop price. Trailing stops have none of their own. */
export function hasStopPrice(type: OrderTypes | null | undefined): boolean {
  return type === OrderTypes.Stop || type === OrderTypes.StopLimit;
}
