/*
 * Joins the parts of the simulated market and answers requests by symbol key, exchange code or
 * order id. Reads go to the symbol board, and bars kept in units are turned into prices on the way
 * out. Orders go to the desk, which hands the symbol concerned to the trading floor to be
 * announced. Board, floor, desk and currency rates take their time from one clock, so an answer
 * depends on when it is asked for. A daily run ends matured bonds, and a callback from the floor
 * renews the option contracts.
 */
import { Clock } from '../clock/clock';
import { eachDay } from '../clock/each-day';
import { SeededRandom } from '../clock/random';
import { plannedActions } from '../seed/corporate-actions';
import { exchanges } from './exchanges';
import { createListings } from '../seed/instruments';
import { newOptionListings } from '../seed/instruments-options';
import { bondPrice, bondYield } from './bond-pricing';
import { toBar } from './columns';
import { CorporateCalendar } from './corporate-actions';
import { CurrencyRates } from './currency-rates';
import { Listeners } from './listeners';
import { BondTerms } from './listing';
import { Bar, BookOrder, CorporateAction, Depth, ExchangeFigures, Market, MarketEvents, Quote, Trade } from './market';
import { depthOf, exchangeFigures, tradesOfExchange, tradesOfSymbol } from './market-views';
import { optionPrice } from './option-pricing';
import { OrderDesk } from './order-desk';
import { tradeAt } from './participants';
import { pastCandles, pastMinutes } from './past-minutes';
import { SymbolBoard } from './symbol-board';
import { TradingFloor } from './trading-floor';
import { MarketSymbol, TradedSymbol } from './traded-symbol';

/**
 * Left out, the options mean exchanges that follow their calendars and 200 events per second.
 */
export interface MarketOptions {
  /** Keeps every exchange open at any hour. */
  readonly alwaysOpen?: boolean;
  /** Events over all symbols; 0 leaves the market to the orders of customers. */
  readonly eventsPerSecond?: number;
}

/**
 * One shared answer for unknown keys, so nobody may put orders into its arrays.
 */
const noDepth: Depth = { bids: [], asks: [], bidOrders: [], askOrders: [] };

class SimulatedMarket implements Market {
  readonly startedAt: number;
  readonly exchangeCodes = exchanges.map(({ exchangeCode }) => exchangeCode);
  private readonly listeners = new Listeners<MarketEvents>();
  private readonly board: SymbolBoard;
  private readonly floor: TradingFloor;
  private readonly desk: OrderDesk;
  private readonly rates: CurrencyRates;

  /**
   * The order matters: listings and corporate actions go into the board, the board into the floor.
   * The callbacks of floor and desk reach for `this` when they are called, so they may name parts
   * that are built before or after them.
   */
  constructor(
    private readonly clock: Clock,
    random: SeededRandom,
    options: MarketOptions,
  ) {
    // Reads the clock at each call; passing a number instead would freeze the time for board, desk
    // and rates.
    const now = (): number => clock.now();
    this.startedAt = now();
    const listings = createListings(random.fork('listings'), now());
    const corporateActions = new CorporateCalendar(plannedActions(now()), now());
    const isAlwaysOpen = options.alwaysOpen ?? false;
    this.board = new SymbolBoard({ exchanges, listings, corporateActions, random, isAlwaysOpen, now });
    // With `??` an explicit 0 stays 0 and gives a market without events of its own; `||` would
    // turn it into 200.
    const eventsPerSecond = options.eventsPerSecond ?? 200;
    this.floor = new TradingFloor(clock, this.board, this.listeners, random.fork('floor'), eventsPerSecond, state => {
      if (state.exchange.kind === 'options') this.renewOptions();
    });
    this.desk = new OrderDesk(now, symbol => {
      this.floor.announce(symbol);
    });
    // Takes a function rather than a list, so the pairs are looked up afresh whenever the rates
    // are read.
    this.rates = new CurrencyRates(() => this.symbolsIn('STFX'), now);
    eachDay(clock, () => {
      this.endBonds();
    });
  }

  get instruments(): Market['instruments'] {
    return this.board.instruments;
  }

  symbolsOf(exchangeCode: string): ReturnType<Market['symbolsOf']> {
    return this.board.symbolsOf(exchangeCode);
  }

  /**
   * Refreshes the symbol before handing out its quote, so the order of the two lines matters. An
   * unknown key gives undefined.
   */
  quote(key: string): Readonly<Quote> | undefined {
    const symbol = this.board.find(key);
    symbol?.refresh();
    return symbol?.quote;
  }

  exchange(exchangeCode: string): ExchangeFigures | undefined {
    return exchangeFigures(this.board, exchangeCode, this.clock.now());
  }

  depth(key: string): Depth {
    const symbol = this.board.find(key);
    return symbol ? depthOf(symbol) : noDepth;
  }

  trades(key: string, last?: number): readonly Trade[] {
    const symbol = this.board.find(key);
    return symbol ? tradesOfSymbol(symbol, last) : [];
  }

  tradesOf(exchangeCode: string, last?: number): readonly Trade[] {
    return tradesOfExchange(this.board, exchangeCode, last);
  }

  /**
   * Finished days first, then the running day as the last bar. It is added even when nothing has
   * traded today.
   */
  dayBars(key: string): readonly Bar[] {
    const symbol = this.board.find(key);
    return symbol ? [...symbol.tape.days.toBars(symbol.units), toBar(symbol.tape.today, symbol.units)] : [];
  }

  newestDays(key: string, count: number): readonly Bar[] {
    const units = this.board.units(key);
    return units ? this.board.newestDays(key, count).map(bar => toBar(bar, units)) : [];
  }

  /**
   * `days` includes today: with 5, four past days are requested and today's minutes follow them.
   */
  minuteBars(key: string, days = 5): readonly Bar[] {
    const symbol = this.board.find(key);
    if (!symbol) return [];
    return [...pastMinutes(symbol, days - 1), symbol.tape.minutes].flatMap(bars => bars.toBars(symbol.units));
  }

  /**
   * Counts days as `minuteBars` does. Today's minutes are joined on their own, so no candle mixes
   * them with those of a past day; a `sizeMs` of 300000 makes candles of five minutes.
   */
  candles(key: string, sizeMs: number, days = 5): readonly Bar[] {
    const symbol = this.board.find(key);
    if (!symbol) return [];
    return [...pastCandles(symbol, days - 1, sizeMs), symbol.tape.minutes.joined(sizeMs)].flatMap(bars =>
      bars.toBars(symbol.units),
    );
  }

  /**
   * Prices an option anew from the minutes of its underlying, each at the time of its bar, so
   * there are bars even where the contract itself has not traded. Other symbols, and unknown keys,
   * fall back to `minuteBars`.
   */
  midPriceBars(key: string, days?: number): readonly Bar[] {
    const { instrument, model } = this.board.listing(key) ?? {};
    if (model?.source.kind !== 'option') return this.minuteBars(key, days);
    const { terms } = model.source;
    return this.minuteBars(terms.underlying, days).map(({ time, ...bar }) => {
      const price = (share: number) => Number(optionPrice(terms, share, time).toFixed(instrument?.decimalPlaces));
      const [high, low] = [price(bar.high), price(bar.low)]; // a put is worth most when the share is worth least
      const ends = { open: price(bar.open), close: price(bar.close) };
      // A put worth 2 at the share's high and 6 at its low gets a high of 6 and a low of 2. The
      // volume is 0 because these prices are computed, not traded.
      return { time, ...ends, high: Math.max(high, low), low: Math.min(high, low), volume: 0 };
    });
  }

  corporateActions(key: string): readonly CorporateAction[] {
    const symbol = this.board.find(key);
    return symbol ? this.board.corporateActions.of(symbol) : [];
  }

  usualVolume(key: string): number {
    return this.board.listing(key)?.model.dailyVolume ?? 0;
  }

  /**
   * The same `time` picks the date of repayment and discounts to it, so a yield for a past moment
   * uses the call date that still lay ahead then. Anything but a bond gives 0.
   */
  bondYield(key: string, price: number, time = this.clock.now()): number {
    const terms = this.yieldTerms(key, time);
    return terms ? bondYield(terms, price, time) : 0;
  }

  bondPrice(key: string, yieldPercent: number): number {
    const terms = this.yieldTerms(key, this.clock.now());
    return terms ? bondPrice(terms, yieldPercent, this.clock.now()) : 0;
  }

  /**
   * The step depends on the price, hence the way through units: price to units, tick in units,
   * tick back to a price. An unknown key gives 0.
   */
  tickSize(key: string, price: number): number {
    const units = this.board.units(key);
    return units ? units.price(units.tick(units.priceUnits(price))) : 0;
  }

  rate(from: string, to: string, time?: number): number {
    return this.rates.rate(from, to, time);
  }

  /**
   * Throws a RangeError for a symbol without a book, before the desk sees the order.
   */
  place(order: BookOrder): number {
    return this.desk.place(this.tradable(order.key), order);
  }

  withdraw(orderId: string): number {
    return this.desk.withdraw(orderId);
  }

  reduce(orderId: string, quantity: number): number {
    return this.desk.reduce(orderId, quantity);
  }

  /**
   * Moves the price to a valid tick before trading there. This trade bypasses the desk and its
   * callback, so the floor has to be told here.
   */
  tradeTo(key: string, price: number): void {
    const symbol = this.tradable(key);
    tradeAt(symbol, symbol.units.align(symbol.units.priceUnits(price)), this.clock.now());
    this.floor.announce(symbol);
  }

  /**
   * Sets the flag first, so that the floor finds the new value when it reopens the symbol. Symbols
   * without a book can be halted too.
   */
  halt(key: string, halted: boolean): void {
    const symbol = this.board.require(key);
    symbol.isHalted = halted;
    this.floor.reopen(symbol);
  }

  /**
   * `hold` merely notes the status, and the exchange takes it over when it next follows the clock;
   * hence the call to the floor. Undefined hands the exchange back to its calendar.
   */
  setStatus(exchangeCode: string, status: number | undefined): void {
    this.board.state(exchangeCode).hold(status);
    this.floor.followCalendars();
  }

  setRate(eventsPerSecond: number): void {
    this.floor.setRate(eventsPerSecond);
  }

  on<K extends keyof MarketEvents>(event: K, listener: (event: MarketEvents[K]) => void): () => void {
    return this.listeners.on(event, listener);
  }

  private symbolsIn(exchangeCode: string): MarketSymbol[] {
    return this.board.symbolsOf(exchangeCode).map(({ key }) => this.board.require(key));
  }

  /**
   * Narrows a symbol to one that can take orders; an index, whose level is computed from its
   * members, is refused.
   */
  private tradable(key: string): TradedSymbol {
    const symbol = this.board.require(key);
    if (symbol instanceof TradedSymbol) return symbol;
    throw new RangeError(`${key} has no book: its price follows from others`);
  }

  /** As if the issuer paid the bond back as soon as he may. */
  private yieldTerms(key: string, time: number): BondTerms | undefined {
    const source = this.board.listing(key)?.model.source;
    if (source?.kind !== 'bond') return undefined;
    // Without a call date the 0 is never later than `time`, so maturity counts. With a call at 150
    // and maturity at 300, time 100 gives 150 and time 200 gives 300.
    const { callDate = 0, maturity } = source.terms;
    return { ...source.terms, maturity: callDate > time ? callDate : maturity };
  }

  /**
   * Runs once a day, so a bond that matures between two runs is ended by the later one. Maturity
   * exactly now counts as due.
   */
  private endBonds(): void {
    const now = this.clock.now();
    const isDue = ({ model: { source } }: MarketSymbol['listing']) =>
      source.kind === 'bond' && source.terms.maturity <= now;
    // `filter` has made a list of its own, so ending a bond cannot disturb the loop.
    for (const { instrument } of this.symbolListings('BOND').filter(isDue)) {
      this.board.end(instrument.key);
      this.halt(instrument.key, true);
      // Comes last, so listeners find the bond already ended and halted.
      this.listeners.emit('maturity', { key: instrument.key });
    }
  }

  /** Lists the next expiry when one has passed, and takes the contracts off that have ended. */
  private renewOptions(): void {
    const now = this.clock.now();
    // Read before the removal below: the new listings are worked out from the old ones, including
    // those that have just ended.
    const listings = this.symbolListings('OPRA');
    const ended = listings
      .filter(({ model }) => model.source.kind === 'option' && model.source.terms.expiry <= now)
      .map(({ instrument }) => instrument.key);
    // Marks contracts that are already open as halted, for whoever still holds the symbol after
    // the board has dropped it.
    for (const key of ended) {
      const symbol = this.board.opened.get(key);
      if (symbol) symbol.isHalted = true;
    }
    this.board.remove(ended);
    this.board.add(
      newOptionListings(listings, now, key => {
        // Hands over the last price as money, converted with the symbol's own units.
        const { listing, units, tape } = this.board.require(key);
        return { listing, price: units.price(tape.last) };
      }),
    );
  }

  /**
   * Keys without a listing drop out, as `flatMap` flattens the empty array to nothing.
   */
  private symbolListings(exchangeCode: string): MarketSymbol['listing'][] {
    return this.board.symbolsOf(exchangeCode).flatMap(({ key }) => this.board.listing(key) ?? []);
  }
}

/** The market behind every quote, order and chart. The same seed, clock and requests give the same market. */
export function createMarket(clock: Clock, random: SeededRandom, options: MarketOptions = {}): Market {
  return new SimulatedMarket(clock, random, options);
}
