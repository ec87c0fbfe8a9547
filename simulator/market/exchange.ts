import { MarketStatus } from '@protocol/codes/market-data';
import { TimeZone } from '../clock/time-zone';

export interface Text {
  readonly EN: string;
  readonly AR: string;
}

/** What is traded there, which decides how prices arise and what the client shows. */
export type ExchangeKind =
  | 'regional'
  | 'us'
  | 'overnight'
  | 'indices'
  | 'options'
  | 'funds'
  | 'bonds'
  | 'crypto'
  | 'cfd'
  | 'currencies'
  | 'metals';

/** A market state and the local minute of the trading day from which it holds; beyond 1440 is the next calendar day. */
export interface SessionState {
  readonly status: MarketStatus;
  readonly startMin: number;
}

export interface Calendar {
  /** Days with a session, 0 is Sunday. */
  readonly weekdays: readonly number[];
  /** Holidays that return every year, "MMDD". */
  readonly holidays: readonly string[];
  /** In the order of the day; the last one lasts until the next session begins. */
  readonly states: readonly SessionState[];
  /** States in which orders meet. */
  readonly tradingStates: readonly MarketStatus[];
}

/** Prices from `minPrice` up to `maxPrice` (-1: no end) move in steps of `tickValue`. */
export interface TickBand {
  readonly minPrice: number;
  readonly maxPrice: number;
  readonly decimalPlaces: number;
  readonly tickValue: number;
}

export interface SubMarket {
  readonly marketID: string;
  readonly longDesc: Text;
  readonly isDefault: boolean;
}

export interface Exchange {
  readonly exchangeCode: string;
  readonly kind: ExchangeKind;
  readonly longDesc: Text;
  /** Currency in which prices are quoted, and the one in which amounts are paid. */
  readonly currency: string;
  readonly settlementCurrency: string;
  /** Units of `currency` in one of `settlementCurrency`. */
  readonly priceFactor: number;
  readonly countryCode: string;
  readonly timeZone: TimeZone;
  readonly calendar: Calendar;
  readonly subMarkets: readonly SubMarket[];
  readonly tickBands: readonly TickBand[];
  /** Usual decimals of a price; the tick band of a price may say otherwise. */
  readonly decimalPlaces: number;
  /** Decimals of a quantity: 0 where only whole units trade. */
  readonly quantityDecimals: number;
  /** Minutes by which the exchange publishes late. */
  readonly delayTime: number;
  /** Farthest price from the previous close, in per cent; 0 is no limit. */
  readonly priceLimitPercent: number;
}
