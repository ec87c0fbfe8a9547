import { Instrument, SymbolKey } from './instrument';

/** The figures of a symbol, under the names of the price protocol's fields. Prices are in the quoted unit. */
export interface Quote {
  marketDate: string;
  lastTradedDate: string;
  lastTradedTime: string;
  marketStatus: number;
  updatedLastTradePrice: number;
  lastTradePrice: number;
  lastQty: number;
  change: number;
  perChange: number;
  openPrice: number;
  highPrice: number;
  lowPrice: number;
  closePrice: number;
  previousClosePrice: number;
  vwap: number;
  volume: number;
  /** Money, in the settlement currency. */
  turnover: number;
  trades: number;
  bestBidPrice: number;
  bestBidQty: number;
  bestAskPrice: number;
  bestAskQty: number;
  high52: number;
  low52: number;
  /** Of contracts, which live for less than a year. */
  lifeTimeHigh: number;
  lifeTimeLow: number;
  high52Date: string;
  low52Date: string;
  weeklyHigh: number;
  weeklyLow: number;
  avgVolume30D: number;
  dividendYield: string;
  min: number;
  max: number;
  openInterest: number;
  isSuspended: boolean;
}

export interface Trade {
  readonly key: SymbolKey;
  readonly sequence: number;
  /** Milliseconds since 1970. */
  readonly time: number;
  readonly price: number;
  readonly quantity: number;
  /** What was paid, in the settlement currency. */
  readonly turnover: number;
  readonly side: 'BUY' | 'SELL';
  readonly splits: number;
}

export interface DepthLevel {
  readonly price: number;
  readonly quantity: number;
  readonly splits: number;
}

export interface DepthOrder {
  readonly price: number;
  readonly quantity: number;
  readonly marketMaker: string;
}

/** Each side best first. */
export interface Depth {
  readonly bids: readonly DepthLevel[];
  readonly asks: readonly DepthLevel[];
  readonly bidOrders: readonly DepthOrder[];
  readonly askOrders: readonly DepthOrder[];
}

export interface Bar {
  /** Start of the bar: day bars at 00:00 UTC of the trading date, milliseconds since 1970. */
  readonly time: number;
  readonly open: number;
  readonly high: number;
  readonly low: number;
  readonly close: number;
  readonly volume: number;
}

/** Something that changed a share or paid its holders. Day bars are adjusted for splits. */
export interface CorporateAction {
  /** Code of `CorporateActionType`. */
  readonly type: number;
  readonly announced: number;
  readonly effective: number;
  readonly paid: number;
  /** A share, in the quoted unit. */
  readonly dividendAmount?: number;
  /** New shares for one old share. */
  readonly splitFactor?: number;
  /** Set when the holders may choose. */
  readonly election?: {
    /** The last moment for a choice. */
    readonly deadline: number;
    readonly options: readonly ElectionOption[];
  };
}

export interface ElectionOption {
  readonly id: string;
  readonly code: string;
  readonly name: string;
  /** What holders get who choose nothing. */
  readonly isDefault: boolean;
  /** How much of it one share entitles to. */
  readonly rate: number;
  /** What is paid for one new share, in the quoted unit. */
  readonly price?: number;
}

export interface ExchangeFigures {
  readonly exchangeCode: string;
  readonly marketDate: string;
  readonly marketTime: string;
  readonly marketStatus: number;
  /** State number to "HHmm" UTC. */
  readonly marketStates: Readonly<Record<string, string>>;
  readonly turnover: number;
  readonly volume: number;
  readonly trades: number;
  readonly averageTurnover5D: number;
  readonly averageVolume5D: number;
  readonly averageTrades5D: number;
  readonly delayTime: number;
}

/** An order of a customer as the book knows it; limit 0 means "at market". */
export interface BookOrder {
  /** Unique among all orders in the market. */
  readonly id: string;
  readonly key: SymbolKey;
  readonly side: 'BUY' | 'SELL';
  readonly quantity: number;
  /** Worst price that the order accepts, in the quoted unit. */
  readonly limit: number;
  /** Told of each fill, after the figures of the symbol agree again. */
  readonly onFill: (fill: { readonly price: number; readonly quantity: number; readonly time: number }) => void;
}

export interface MarketEvents {
  /** A symbol's figures changed; `changed` names the fields. */
  quote: { readonly key: SymbolKey; readonly quote: Readonly<Quote>; readonly changed: readonly (keyof Quote)[] };
  trade: Trade;
  depth: { readonly key: SymbolKey };
  /** It takes effect now: what was held until now counts. The day has not begun to trade. */
  corporateAction: { readonly key: SymbolKey; readonly action: CorporateAction };
  /** A bond is paid back to those who hold it now, and trades no more. */
  maturity: { readonly key: SymbolKey };
  exchange: { readonly exchangeCode: string; readonly changed: readonly (keyof ExchangeFigures)[] };
}

/**
 * One market behind quotes, depth, trades, charts and indices. Whatever is read between two events agrees with
 * everything else of the same symbol.
 */
export interface Market {
  readonly startedAt: number;
  readonly instruments: ReadonlyMap<SymbolKey, Instrument>;
  readonly exchangeCodes: readonly string[];
  /** Symbols of one exchange in the order of their codes. */
  symbolsOf(exchangeCode: string): readonly Instrument[];
  quote(key: SymbolKey): Readonly<Quote> | undefined;
  /** A sub-market is asked for by exchange code, grave accent and market id. */
  exchange(exchangeCode: string): ExchangeFigures | undefined;
  depth(key: SymbolKey): Depth;
  /** Trades of today, oldest first; with `last` only that many of the newest. */
  trades(key: SymbolKey, last?: number): readonly Trade[];
  tradesOf(exchangeCode: string, last?: number): readonly Trade[];
  /** Oldest first; the last one is today. */
  dayBars(key: SymbolKey): readonly Bar[];
  /** The last of them: the quick way where many symbols are looked at that nobody else may ever see. */
  newestDays(key: SymbolKey, count: number): readonly Bar[];
  /** Minutes of the last trading days with today, of five unless more are wanted, oldest first. */
  minuteBars(key: SymbolKey, days?: number): readonly Bar[];
  /** The same in longer bars: quicker than joining minutes. */
  candles(key: SymbolKey, sizeMs: number, days?: number): readonly Bar[];
  /** Minute bars of what a contract is worth between bid and ask, also where nobody has traded it. */
  midPriceBars(key: SymbolKey, days?: number): readonly Bar[];
  /** Newest first, with those that are still to come. */
  corporateActions(key: SymbolKey): readonly CorporateAction[];
  /** Of a day, as long as the symbol is listed. */
  usualVolume(key: SymbolKey): number;
  /** Yearly yield of a bond in per cent at that price and time, and the price at that yield; 0 for anything else. */
  bondYield(key: SymbolKey, price: number, time?: number): number;
  bondPrice(key: SymbolKey, yieldPercent: number): number;
  /** Price step at that price. */
  tickSize(key: SymbolKey, price: number): number;
  /** Amount in `from` times this is the amount in `to`, now or at that time; 0 for an unknown pair. */
  rate(from: string, to: string, time?: number): number;

  /**
   * Trades what can be traded at once, places the rest in the book, in price and time order, and gives the quantity left
   * there. Fills are told before it returns. An order at market stops at 5 % from the last price and never stands in the
   * book. While nothing trades, orders with a limit wait there.
   */
  place(order: BookOrder): number;
  /** Takes an order out of the book and gives the quantity that was left of it. */
  withdraw(orderId: string): number;
  /** Makes an order in the book smaller without losing its place and gives the quantity that stands there now. */
  reduce(orderId: string, quantity: number): number;
  /** Trades the symbol to that price. */
  tradeTo(key: SymbolKey, price: number): void;
  halt(key: SymbolKey, halted: boolean): void;
  setStatus(exchangeCode: string, status: number | undefined): void;
  /** Events a second over all symbols. */
  setRate(eventsPerSecond: number): void;

  on<K extends keyof MarketEvents>(event: K, listener: (event: MarketEvents[K]) => void): () => void;
}
