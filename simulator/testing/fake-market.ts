/*
 * Plays the market for tests of orders and accounts. Instruments, quotes, price levels and
 * standing orders are kept in memory by symbol, and they change only through calls. An incoming
 * order is matched at once against the levels that a test has offered, and what is left stands
 * until a test crosses, reduces or withdraws it. Fills go to the order's own `onFill`, while
 * changes of quotes and sessions go to the listeners.
 */
import { MarketStatus } from '@protocol/codes/market-data';
import type { Instrument, SymbolKey } from '../market/instrument';
import type { Bar, BookOrder, DepthLevel, ExchangeFigures, Market, MarketEvents, Quote } from '../market/market';

/**
 * Not read-only, because `place` takes the filled quantity out of the level.
 */
interface Level {
  price: number;
  quantity: number;
}

/**
 * The quote and the lists are changed in place and never replaced, so whoever holds the quote sees
 * later prices in it. In `orders`, `quantity` stays as placed and `left` goes down.
 */
interface FakeSymbol {
  readonly instrument: Instrument;
  readonly quote: Quote;
  readonly bids: Level[];
  readonly asks: Level[];
  readonly orders: (BookOrder & { left: number })[];
}

type SymbolForm = Pick<Instrument, 'key'> & Partial<Instrument>;

const FIGURES = { lastTradePrice: 0, bestBidPrice: 0, bestAskPrice: 0, min: 0, max: 0 };

/** A market that does nothing by itself: tests set its prices, its book and its sessions. */
export class FakeMarket implements Partial<Market> {
  readonly instruments = new Map<SymbolKey, Instrument>();
  readonly exchangeCodes: readonly string[] = [];
  /**
   * Each direction has its own rate, and the two are not inverse: 100 USD become 30 KWD, and these
   * become 97.5 USD. A mix-up of directions therefore shows in the numbers.
   */
  rates: Readonly<Record<string, number>> = { 'USD>KWD': 0.3, 'KWD>USD': 3.25 };
  /** The clock of the test. */
  now = (): number => 0;
  private readonly symbols = new Map<SymbolKey, FakeSymbol>();
  private readonly statuses = new Map<string, MarketStatus>();
  private readonly listeners: { readonly event: keyof MarketEvents; readonly listener: (event: never) => void }[] = [];
  /**
   * One date for all exchanges.
   */
  private date = '20250604';

  /** As the interface that the brokerage knows; members that these tests never reach are missing. */
  get market(): Market {
    return this as unknown as Market;
  }

  add(form: SymbolForm, last: number): this {
    const [exchangeCode = '', symbolCode = ''] = form.key.split('~');
    const shortDesc = { EN: symbolCode, AR: symbolCode };
    // The form comes last, so it can replace the defaults and also the codes taken from its key.
    const instrument = { ...DEFAULTS, exchangeCode, symbolCode, shortDesc, ...form } as Instrument;
    const quote = { ...FIGURES, lastTradePrice: last, previousClosePrice: last } as Quote;
    this.instruments.set(form.key, instrument);
    this.symbols.set(form.key, { instrument, quote, bids: [], asks: [], orders: [] });
    return this;
  }

  /** Replaces what the other participants offer; each side best first, as price and quantity. */
  offer(key: SymbolKey, side: 'bids' | 'asks', ...levels: readonly (readonly [number, number])[]): void {
    const symbol = this.get(key);
    // Empties the list and fills it again in place. A new offer does not fill orders that already
    // stand; `cross` does that.
    symbol[side].splice(0, Infinity, ...levels.map(([price, quantity]) => ({ price, quantity })));
    this.refresh(symbol);
  }

  /** Somebody else sells into the standing orders, or buys from them. */
  cross(key: SymbolKey, side: 'BUY' | 'SELL', price: number, quantity: number): void {
    const symbol = this.get(key);
    let left = quantity;
    // Goes through a copy, because `fill` removes finished orders from the list. Orders are served
    // by time, not by price, and each at its own limit: selling 300 at 249 into two buy orders of
    // 200 at 250 fills 200 and then 100, both at 250. What finds no order is dropped.
    for (const order of [...symbol.orders]) {
      const meets = order.side !== side && (side === 'SELL' ? order.limit >= price : order.limit <= price);
      const filled = meets ? Math.min(left, order.left) : 0;
      if (filled > 0) this.fill(symbol, order, order.limit, filled);
      left -= filled;
    }
  }

  trade(key: SymbolKey, price: number): void {
    const symbol = this.get(key);
    // Moves the last price alone; levels and standing orders stay untouched.
    symbol.quote.lastTradePrice = price;
    this.emit('quote', { key, quote: symbol.quote, changed: ['lastTradePrice'] });
  }

  setSession(exchangeCode: string, status: MarketStatus, date = this.date): void {
    // The date moves for all exchanges although the status is set for one. Without a date the
    // current one stays.
    this.date = date;
    this.statuses.set(exchangeCode, status);
    this.emit('exchange', { exchangeCode, changed: ['marketStatus'] });
  }

  quote(key: SymbolKey): Readonly<Quote> | undefined {
    const symbol = this.symbols.get(key);
    // An unknown symbol gives undefined here, while the methods that go through `get` throw.
    if (!symbol) return undefined;
    const { marketDate, marketStatus } = this.exchange(symbol.instrument.exchangeCode);
    return Object.assign(symbol.quote, { marketDate, marketStatus });
  }

  exchange(exchangeCode: string): ExchangeFigures {
    // An exchange counts as open until a test sets its session.
    const marketStatus = this.statuses.get(exchangeCode) ?? MarketStatus.Open;
    return { exchangeCode, marketDate: this.date, marketStatus } as ExchangeFigures;
  }

  depth(key: SymbolKey): ReturnType<Market['depth']> {
    // Gives copies, so a caller cannot change the levels of the book.
    const levels = (side: Level[]): DepthLevel[] => side.map(level => ({ ...level, splits: 1 }));
    const { bids, asks } = this.get(key);
    return { bids: levels(bids), asks: levels(asks), bidOrders: [], askOrders: [] };
  }

  /** No past: reports value earlier days at the price of now. */
  dayBars(): readonly Bar[] {
    return [];
  }

  tickSize(key: SymbolKey): number {
    return key.startsWith('GLF') ? 0.5 : 0.01;
  }

  rate(from: string, to: string): number {
    // A pair without a rate gives 0, so a forgotten rate makes the converted amount vanish instead
    // of throwing.
    return from === to ? 1 : (this.rates[`${from}>${to}`] ?? 0);
  }

  place(order: BookOrder): number {
    const symbol = this.get(order.key);
    const entry = { ...order, left: order.quantity };
    // The order must stand in the list before it is matched. `fill` removes a finished order by
    // its index, and for one that is missing the index -1 would remove the last order instead.
    symbol.orders.push(entry);
    // Takes the levels in the order given, at their prices. Buying 1000 at up to 250 from 600 at
    // 249.5 and 600 at 250 fills 600 and 400, leaves 200 in the second level and returns 0.
    // `onFill` runs before this method returns.
    for (const level of order.side === 'BUY' ? symbol.asks : symbol.bids) {
      const meets = order.side === 'BUY' ? level.price <= order.limit : level.price >= order.limit;
      const quantity = meets ? Math.min(entry.left, level.quantity) : 0;
      if (quantity === 0) continue;
      level.quantity -= quantity;
      this.fill(symbol, entry, level.price, quantity);
    }
    // Emptied levels go only after the loop, so that none is skipped while it runs.
    this.refresh(symbol);
    return entry.left;
  }

  withdraw(orderId: string): number {
    // Gives what was left before the withdrawal, or 0 when the order no longer stands.
    return this.reduce(orderId, 0, true);
  }

  /**
   * `quantity` is what shall be left, not what is taken off. At 0 or below the order leaves the
   * book. The result is the new rest, or the old one for a withdrawal.
   */
  reduce(orderId: string, quantity: number, isWithdrawn = false): number {
    for (const { orders } of this.symbols.values()) {
      const index = orders.findIndex(order => order.id === orderId);
      const order = orders[index];
      if (!order) continue;
      const before = order.left;
      order.left = quantity;
      if (quantity <= 0) orders.splice(index, 1);
      return isWithdrawn ? before : quantity;
    }
    return 0;
  }

  /** What stands in the book for customers, in the order of their time. */
  standing(key: SymbolKey): readonly number[] {
    return this.get(key).orders.map(order => order.left);
  }

  on<K extends keyof MarketEvents>(event: K, listener: (event: MarketEvents[K]) => void): () => void {
    this.listeners.push({ event, listener });
    return () => undefined;
  }

  private fill(symbol: FakeSymbol, order: BookOrder & { left: number }, price: number, quantity: number): void {
    // The book and the last price are brought up to date before `onFill`, so a handler that looks
    // at the market or withdraws the order finds the state after the fill. No quote event is sent
    // from here.
    order.left -= quantity;
    if (order.left <= 0) symbol.orders.splice(symbol.orders.indexOf(order), 1);
    symbol.quote.lastTradePrice = price;
    order.onFill({ price, quantity, time: this.now() });
  }

  private refresh(symbol: FakeSymbol): void {
    for (const side of [symbol.bids, symbol.asks])
      side.splice(0, Infinity, ...side.filter(level => level.quantity > 0));
    // The first level counts as the best one, so the order in which a test offers them matters. An
    // empty side has the price 0.
    symbol.quote.bestBidPrice = symbol.bids[0]?.price ?? 0;
    symbol.quote.bestAskPrice = symbol.asks[0]?.price ?? 0;
    this.emit('quote', { key: symbol.instrument.key, quote: symbol.quote, changed: ['bestBidPrice', 'bestAskPrice'] });
  }

  private get(key: SymbolKey): FakeSymbol {
    const symbol = this.symbols.get(key);
    if (!symbol) throw new RangeError(`Unknown symbol ${key}`);
    return symbol;
  }

  private emit<K extends keyof MarketEvents>(event: K, value: MarketEvents[K]): void {
    for (const entry of this.listeners) {
      // Listeners of all events share one list. The comparison of names is what makes the cast to
      // this event's type hold.
      if (entry.event === event) (entry.listener as (event: MarketEvents[K]) => void)(value);
    }
  }
}

/**
 * Stands below the class but is read only when `add` runs, after the module has loaded.
 */
const DEFAULTS: Partial<Instrument> = {
  assetClass: 1,
  currency: 'USD',
  settlementCurrency: 'USD',
  priceFactor: 1,
  multiplier: 1,
  equityMinQty: 1,
  isSuspended: false,
  extra: {},
};
