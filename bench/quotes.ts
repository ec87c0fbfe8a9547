/*
 * Plays trades on a set of made-up quotes and encodes them as field frames. The constructor opens
 * each quote at a random price; next() then picks one, trades it, stores the result and returns a
 * frame with what changed. Because the stored quotes move along, snapshots and last prices tell
 * the state after the latest trade. All draws come from one seeded source, so adding, removing or
 * reordering a draw changes everything after it.
 */
import { PriceMessageTypes } from '@protocol/price/message-types';
import { writeFieldFrame } from '@protocol/price/field-frame';
import { SeededRandom } from '../simulator/clock/random';
import { Market } from './market';

const EXCHANGE = 'NSDQ';
/** As many as one screen shows without scrolling, so that every page has the same work. */
const SYMBOLS = 40;

interface Quote {
  readonly exchangeCode: string;
  readonly symbolCode: string;
  readonly previousClosePrice: number;
  readonly openPrice: number;
  highPrice: number;
  lowPrice: number;
  lastTradePrice: number;
  lastQty: number;
  change: number;
  perChange: number;
  bestBidPrice: number;
  bestBidQty: number;
  bestAskPrice: number;
  bestAskQty: number;
  volume: number;
  turnover: number;
  vwap: number;
  trades: number;
}

/**
 * Rounds to two decimals, which removes the noise of binary fractions: 0.1 + 0.2 becomes 0.3.
 */
const cents = (value: number) => Math.round(value * 100) / 100;

/** What a day of trading leaves as it is. */
const boundsAround = (price: number) => ({
  low52: cents(price * 0.6),
  high52: cents(price * 1.5),
  weeklyLow: cents(price * 0.9),
  weeklyHigh: cents(price * 1.1),
  min: cents(price * 0.8),
  max: cents(price * 1.2),
  avgVolume30D: 2_500_000,
  dividendYield: '1.50',
});

/** Quotes that move the same way in every run, written as the price back end writes them. */
export class Quotes implements Market {
  readonly shownIn = '[role=row]';

  private readonly random = new SeededRandom(1);
  private readonly quotes: readonly Quote[];

  constructor(symbolCount = SYMBOLS) {
    // Field initialisers run before this body, so the random source that opening() draws from
    // exists.
    this.quotes = Array.from({ length: symbolCount }, (_, index) => this.opening(index));
  }

  get keys(): string[] {
    // The exchange and the symbol joined by '~', such as 'NSDQ~S001'.
    return this.quotes.map(quote => `${quote.exchangeCode}~${quote.symbolCode}`);
  }

  snapshots(): string[] {
    return this.quotes.map(quote =>
      writeFieldFrame(PriceMessageTypes.SnapshotSymbol, {
        ...quote,
        ...boundsAround(quote.previousClosePrice),
        isSnapshotFrame: true,
      }),
    );
  }

  /** The next trade of any symbol, with the fields that a trade changes. */
  next(): string {
    const quote = this.random.pick(this.quotes);
    // Moves by whole cents and stops at 1: from 1.02 a draw of -5 would give 0.97, which becomes
    // 1. The floor keeps prices and the bids below them above zero.
    const price = cents(Math.max(1, quote.lastTradePrice + this.random.integer(-5, 5) / 100));
    const quantity = this.random.integer(1, 50) * 10;
    const volume = quote.volume + quantity;
    const turnover = quote.turnover + quantity * price;
    // High and low are included only when the trade passes them, since spreading false adds
    // nothing. Changes are measured against the previous close: from 50 to 50.50 gives 0.5 and 1
    // percent. The average price is turnover over volume: 100 shares at 50.02 and 100 at 50.04
    // give 10006 / 200 = 50.03.
    const changes = {
      ...(price > quote.highPrice && { highPrice: price }),
      ...(price < quote.lowPrice && { lowPrice: price }),
      lastTradePrice: price,
      lastQty: quantity,
      change: cents(price - quote.previousClosePrice),
      perChange: cents((price / quote.previousClosePrice - 1) * 100),
      bestBidPrice: cents(price - 0.01),
      bestBidQty: this.random.integer(1, 90) * 10,
      bestAskPrice: cents(price + 0.01),
      bestAskQty: this.random.integer(1, 90) * 10,
      volume,
      turnover,
      vwap: cents(turnover / volume),
      trades: quote.trades + 1,
    };
    // Has to follow the calculation, which needs the old high, low and totals; the next trade of
    // this symbol builds on the new ones.
    Object.assign(quote, changes);
    const { exchangeCode, symbolCode } = quote;
    // Both codes go along although they never change, since the receiver finds the row by them.
    return writeFieldFrame(PriceMessageTypes.SnapshotSymbol, { exchangeCode, symbolCode, ...changes });
  }

  /** What a screen has to show: the last price of every symbol. */
  lastPrices(): { symbol: string; price: string }[] {
    // Fixed to two decimals as text, so 20.5 reads '20.50'.
    return this.quotes.map(quote => ({ symbol: quote.symbolCode, price: quote.lastTradePrice.toFixed(2) }));
  }

  lastTexts(): string[][] {
    return this.lastPrices().map(({ symbol, price }) => [symbol, price]);
  }

  private opening(index: number): Quote {
    // Drawn in cents and divided, so the price has at most two decimals and lies between 20 and
    // 400.
    const price = this.random.integer(2_000, 40_000) / 100;
    // Index 0 becomes 'S001' and index 39 'S040'. Nothing has traded yet, so the average is set to
    // the price; turnover over volume would be 0 / 0.
    return {
      exchangeCode: EXCHANGE,
      symbolCode: `S${String(index + 1).padStart(3, '0')}`,
      previousClosePrice: price,
      openPrice: price,
      highPrice: price,
      lowPrice: price,
      lastTradePrice: price,
      lastQty: 100,
      change: 0,
      perChange: 0,
      bestBidPrice: cents(price - 0.01),
      bestBidQty: 100,
      bestAskPrice: cents(price + 0.01),
      bestAskQty: 100,
      volume: 0,
      turnover: 0,
      vwap: price,
      trades: 0,
    };
  }
}
