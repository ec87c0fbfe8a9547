/*
 * Computes the figures of a quote from a symbol's tape, book and exchange state, and merges them
 * into a quote that lives on between updates. Four functions each return their own share of the
 * fields, with no field in two of them. writeQuote runs all four, or just the one for the book,
 * and compares before it overwrites, so that the names of changed fields can be collected. Prices
 * and quantities are whole units until the last step, where Units converts them.
 */
import { MarketStatus } from '@protocol/codes/market-data';
import { Book } from './book';
import { ExchangeState } from './exchange-state';
import { Quote } from './market';
import { Tape } from './tape';
import { Units } from './units';

/**
 * Grows by one text for each distinct number, so the keys should be dates and not arbitrary times.
 */
const dateTexts = new Map<number, string>();

/** "YYYYMMDD" of a trading date. */
export function dateText(date: number): string {
  let text = dateTexts.get(date);
  if (text === undefined) {
    text = new Date(date).toISOString().slice(0, 10).replaceAll('-', '');
    dateTexts.set(date, text);
  }
  return text;
}

function two(value: number): string {
  return value < 10 ? `0${value}` : String(value);
}

/** "HHmmss" UTC. */
export function timeText(time: number): string {
  // Seconds since midnight UTC: 34,205 gives 9 hours, 30 minutes and 5 seconds, "093005".
  const second = Math.floor(time / 1000) % 86_400;
  return two(Math.floor(second / 3600)) + two(Math.floor(second / 60) % 60) + two(second % 60);
}

/**
 * The state before the first write. A figure that equals its value here is not reported as changed
 * by that write.
 */
export function emptyQuote(): Quote {
  return {
    marketDate: '',
    lastTradedDate: '',
    lastTradedTime: '',
    marketStatus: MarketStatus.Default,
    updatedLastTradePrice: 0,
    lastTradePrice: 0,
    lastQty: 0,
    change: 0,
    perChange: 0,
    openPrice: 0,
    highPrice: 0,
    lowPrice: 0,
    closePrice: 0,
    previousClosePrice: 0,
    vwap: 0,
    volume: 0,
    turnover: 0,
    trades: 0,
    bestBidPrice: 0,
    bestBidQty: 0,
    bestAskPrice: 0,
    bestAskQty: 0,
    high52: 0,
    low52: 0,
    lifeTimeHigh: 0,
    lifeTimeLow: 0,
    high52Date: '',
    low52Date: '',
    weeklyHigh: 0,
    weeklyLow: 0,
    avgVolume30D: 0,
    dividendYield: '-',
    min: 0,
    max: 0,
    openInterest: 0,
    isSuspended: false,
  };
}

/** What a quote is written from. */
export interface QuoteSource {
  readonly state: ExchangeState;
  /**
   * Converts the figures for display, while priceLimits aligns with the units of the exchange
   * state.
   */
  readonly units: Units;
  /** Units of turnover in one unit of the settlement currency. */
  readonly money: number;
  readonly tape: Tape;
  /**
   * Without a book the best prices, their quantities and the vwap are 0.
   */
  readonly book: Book | undefined;
  readonly isHalted: boolean;
  readonly dividendYield: string;
  readonly openInterest: number;
}

/** Farthest prices of the day in whole units; 0 where the exchange sets no limit. */
export function priceLimits({ exchange, units }: ExchangeState, previousClose: number): { min: number; max: number } {
  const share = exchange.priceLimitPercent / 100;
  // Must come before the calculation: a share of 0 would put both limits at the previous close and
  // pin the price there. With 10 % and a previous close of 5000 units they are about 4500 and
  // 5500.
  if (share === 0) return { min: 0, max: 0 };
  return { min: units.align(previousClose * (1 - share)), max: units.align(previousClose * (1 + share)) };
}

function tradeFigures({ state, units, tape, book, money }: QuoteSource): Partial<Quote> {
  // In whole units, as the percentage below needs it: from 8000 to 8100 the change is 100, and
  // 10,000 × 100 / 8000 = 125 becomes 1.25 %. The previous close must not be 0.
  const change = tape.last - tape.previousClose;
  const price = units.price(tape.last);
  // Rounded to a whole price unit before conversion. The test for volume avoids a division by zero
  // before the first trade of the day.
  const vwap = book && tape.volume > 0 ? Math.round((tape.turnover * units.quantityFactor) / tape.volume) : 0;
  return {
    lastTradedDate: dateText(tape.lastDate),
    lastTradedTime: timeText(tape.lastTime),
    updatedLastTradePrice: price,
    lastTradePrice: price,
    lastQty: units.quantity(tape.lastQuantity),
    change: units.price(change),
    // A fall too small to show is 0, not -0.
    perChange: Math.round((10_000 * change) / tape.previousClose) / 100 + 0,
    openPrice: units.price(tape.open),
    highPrice: units.price(tape.high),
    lowPrice: units.price(tape.low),
    closePrice: state.status === MarketStatus.Close ? price : 0,
    previousClosePrice: units.price(tape.previousClose),
    vwap: units.price(vwap),
    volume: units.quantity(tape.volume),
    turnover: tape.turnover / money,
    trades: tape.trades,
  };
}

function rangeFigures({ state, units, tape, openInterest }: QuoteSource): Partial<Quote> {
  const { past, today } = tape;
  // A tie counts for today, so the date of the high moves to today when the old high is merely
  // reached again; the low works alike.
  const isHigh = today.high >= past.high.high;
  const isLow = today.low <= past.low.low;
  const limits = priceLimits(state, tape.previousClose);
  const high52 = units.price(isHigh ? today.high : past.high.high);
  const low52 = units.price(isLow ? today.low : past.low.low);
  // Without open interest the two lifetime fields are absent from the result, so the quote keeps
  // what it had in them.
  return {
    high52,
    low52,
    ...(openInterest > 0 && { lifeTimeHigh: high52, lifeTimeLow: low52 }),
    high52Date: dateText(isHigh ? today.time : past.high.time),
    low52Date: dateText(isLow ? today.time : past.low.time),
    weeklyHigh: units.price(Math.max(today.high, past.weekHigh)),
    weeklyLow: units.price(Math.min(today.low, past.weekLow)),
    avgVolume30D: Math.round(units.quantity(past.averageVolume)),
    min: units.price(limits.min),
    max: units.price(limits.max),
  };
}

function bookFigures({ units, book }: QuoteSource): Partial<Quote> {
  // An empty side counts as price 0 and quantity 0, which also clears the values of an order that
  // has gone.
  const bid = book?.bestBid;
  const ask = book?.bestAsk;
  return {
    bestBidPrice: units.price(bid?.price ?? 0),
    bestBidQty: units.quantity(bid?.quantity ?? 0),
    bestAskPrice: units.price(ask?.price ?? 0),
    bestAskQty: units.quantity(ask?.quantity ?? 0),
  };
}

function stateFigures({ state, dividendYield, openInterest, isHalted }: QuoteSource): Partial<Quote> {
  return {
    marketDate: dateText(state.date),
    marketStatus: state.status,
    dividendYield,
    openInterest,
    isSuspended: isHalted,
  };
}

/** Which figures may have changed: those of the book alone, or all of them. */
export type QuoteScope = 'book' | 'all';

const allFigures = [stateFigures, tradeFigures, rangeFigures, bookFigures] as const;
const bookOnly = [bookFigures] as const;

/** Writes the figures into the quote and adds the names of those that changed. */
export function writeQuote(quote: Quote, source: QuoteSource, scope: QuoteScope, changed: Set<keyof Quote>): void {
  // The set is only added to, so a caller can gather changes over several writes and has to empty
  // it itself.
  for (const write of scope === 'book' ? bookOnly : allFigures) {
    const figures = write(source);
    for (const name in figures) {
      if (quote[name as keyof Quote] !== figures[name as keyof Quote]) changed.add(name as keyof Quote);
    }
    // Has to follow the comparison, which would otherwise find no difference. The quote is changed
    // in place, so whoever holds the object sees the new figures.
    Object.assign(quote, figures);
  }
}
