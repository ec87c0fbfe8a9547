import { SeededRandom } from '../clock/random';
import { Book, BookEntry, PendingFill } from './book';
import { ExchangeState } from './exchange-state';
import { Listing } from './listing';
import { Quote } from './market';
import { emptyQuote, QuoteScope, QuoteSource, writeQuote } from './quote-writer';
import { Tape, UnitTrade } from './tape';

/** What a symbol has to tell when its figures agree again. */
export interface News {
  readonly trades: readonly UnitTrade[];
  readonly fills: readonly PendingFill[];
}

/** A symbol with its trades and its quote. Indices and funds have no book. */
export class MarketSymbol implements QuoteSource {
  readonly quote: Quote = emptyQuote();
  readonly book: Book | undefined = undefined;
  readonly money: number;
  isHalted = false;
  dividendYield = '-';
  openInterest = 0;
  /** Shares now for one at the start of the market. */
  splits = 1;
  private readonly changed = new Set<keyof Quote>();

  constructor(
    readonly listing: Listing,
    readonly state: ExchangeState,
    readonly tape: Tape,
    readonly random: SeededRandom,
    readonly units = state.units,
  ) {
    const { priceFactor, multiplier } = listing.instrument;
    this.money = Math.round((units.priceFactor * priceFactor) / multiplier);
  }

  get key(): string {
    return this.listing.instrument.key;
  }

  split(factor: number): void {
    this.tape.split(price => this.units.align(price / factor), factor);
    this.splits *= factor;
  }

  /** Brings the quote up to date; what changed is kept until `takeChanges()`. */
  refresh(scope: QuoteScope = 'all'): void {
    writeQuote(this.quote, this, scope, this.changed);
  }

  takeChanges(): (keyof Quote)[] {
    const names = [...this.changed];
    this.changed.clear();
    return names;
  }
}

interface TradingRules {
  /** Smallest quantity that is ordered, in units. */
  readonly lot: number;
  /** Where the price should stand at that time, in units; without it the price walks by itself. */
  readonly target: ((time: number) => number) | undefined;
  readonly now: number;
}

/** A symbol that is bought and sold in a book of its own. */
export class TradedSymbol extends MarketSymbol {
  override readonly book = new Book();
  readonly lot: number;
  readonly target: TradingRules['target'];
  /** Price, in units, around which simulated participants trade. */
  fair: number;
  /** How far a test has pushed a derived price from what it is derived from. */
  push = 0;
  movedAt: number;
  private trades: UnitTrade[] = [];
  private fills: PendingFill[] = [];

  constructor(
    listing: Listing,
    state: ExchangeState,
    tape: Tape,
    random: SeededRandom,
    { lot, target, now }: TradingRules,
  ) {
    super(listing, state, tape, random);
    this.lot = lot;
    this.target = target;
    this.fair = tape.last;
    this.movedAt = now;
  }

  /** Trades what can be traded at once and gives the rest. */
  take(isBuy: boolean, limit: number, quantity: number, time: number): number {
    const { executions, fills, left } = this.book.match(isBuy, limit, quantity);
    for (const { price, quantity: taken, splits } of executions) {
      const turnover = this.units.turnover(price, taken);
      const trade: UnitTrade = { time, price, quantity: taken, turnover, isBuy, splits };
      this.tape.add(trade);
      this.trades.push(trade);
    }
    this.fills.push(...fills);
    return left;
  }

  /** Trades an order as far as it goes and puts the rest in the book. */
  submit(entry: BookEntry, time: number): void {
    entry.quantity = this.takeFor(entry, time);
    if (entry.quantity > 0) this.book.rest(entry);
  }

  /** Trades an order as far as it goes, tells its customer and gives the rest. */
  takeFor({ isBuy, price: limit, quantity, onFill }: BookEntry, time: number): number {
    const before = this.trades.length;
    const left = this.take(isBuy, limit, quantity, time);
    if (onFill) {
      const own = this.trades.slice(before);
      this.fills.push(...own.map(trade => ({ listener: onFill, price: trade.price, quantity: trade.quantity })));
    }
    return left;
  }

  takeNews(): News {
    const news = { trades: this.trades, fills: this.fills };
    this.trades = [];
    this.fills = [];
    return news;
  }
}
