/*
 * Checks the market from outside, through the `Market` interface, on a virtual clock and a seeded
 * random source, so that runs can be repeated. The central tool is `expectAgreement`, which reads
 * quote, depth, day bars, minute bars and trades of one symbol and demands that they tell the same
 * story. The first group runs simulated trading, changes of day and currency rates; the second
 * places orders and records their fills. Events are off unless a test asks for them, so in the
 * second group prices move only through the test's own calls.
 */
import { MarketStatus } from '@protocol/codes/market-data';
import { SeededRandom } from '../clock/random';
import { VirtualClock } from '../clock/virtual-clock';
import { joinBars } from '../services/search/candles';
import { createMarket, MarketOptions } from './create-market';
import { Bar, BookOrder, Market } from './market';

/**
 * Months count from 0 in `Date.UTC`, so this is 4 June 2025, 15:30 UTC, or 11:30 in New York.
 */
const WEDNESDAY_NOON = Date.UTC(2025, 5, 4, 15, 30);
const HOUR_MS = 3_600_000;
const ACME = 'NSDQ~ACME';

/**
 * Every call builds its own clock and random source with the same seed, so two markets started
 * alike can be compared. The options are spread last and override the event rate of 0.
 */
function start(options: MarketOptions = {}, time = WEDNESDAY_NOON): { clock: VirtualClock; market: Market } {
  const clock = new VirtualClock(time);
  return { clock, market: createMarket(clock, new SeededRandom(7), { eventsPerSecond: 0, ...options }) };
}

/**
 * Six decimals take away floating-point noise: 0.1 and 0.2 give 0.3, which lets callers compare
 * with `toBe`.
 */
function sum(values: readonly number[]): number {
  return Number(values.reduce((total, value) => total + value, 0).toFixed(6));
}

/**
 * Joins bars into one: first open, highest high, lowest low, last close, added volume. The bars
 * must be oldest first. An empty list gives a high of -Infinity, which matches no real day.
 */
function span(bars: readonly Bar[]): Omit<Bar, 'time'> {
  return {
    open: bars[0]?.open ?? 0,
    high: Math.max(...bars.map(bar => bar.high)),
    low: Math.min(...bars.map(bar => bar.low)),
    close: bars.at(-1)?.close ?? 0,
    volume: sum(bars.map(bar => bar.volume)),
  };
}

/**
 * Leaves out the time because a day bar starts at 00:00 UTC, and neither a quote nor joined
 * minutes carry that moment.
 */
function withoutTime({ open, high, low, close, volume }: Bar): Omit<Bar, 'time'> {
  return { open, high, low, close, volume };
}

/** Compares everything that the market says of a symbol. */
function expectAgreement(market: Market, key: string): void {
  const quote = market.quote(key);
  // The last day bar is today's, the one before it the previous trading day's.
  const today = market.dayBars(key).at(-1);
  const yesterday = market.dayBars(key).at(-2);
  if (!quote || !today) throw new Error(`${key} is not there`);
  expect(quote.lastTradePrice, key).toBe(today.close);
  expect(quote.previousClosePrice, key).toBe(yesterday?.close);
  expect(quote.change, key).toBeCloseTo(quote.lastTradePrice - quote.previousClosePrice, 6);
  const depth = market.depth(key);
  // An empty side has no first level; the quote must then show 0 for both price and quantity.
  expect([quote.bestBidPrice, quote.bestBidQty], key).toEqual([
    depth.bids[0]?.price ?? 0,
    depth.bids[0]?.quantity ?? 0,
  ]);
  expect([quote.bestAskPrice, quote.bestAskQty], key).toEqual([
    depth.asks[0]?.price ?? 0,
    depth.asks[0]?.quantity ?? 0,
  ]);
  // Bid and ask must not even be equal, since orders at the same price would have traded with each
  // other.
  if (depth.bids[0] && depth.asks[0]) expect(depth.bids[0].price, key).toBeLessThan(depth.asks[0].price);
  // Without volume there is no trading day to rebuild from minutes and trades. It also keeps
  // `countOfToday` from giving 0, for which `slice(-0)` would return the minutes of all days.
  if (quote.volume === 0) return;
  expect(withoutTime(today), key).toEqual({
    open: quote.openPrice,
    high: quote.highPrice,
    low: quote.lowPrice,
    close: quote.lastTradePrice,
    volume: quote.volume,
  });
  const minutes = market.minuteBars(key);
  expectMinutes(minutes.slice(-countOfToday(minutes, quote.volume)), today, key);
  const trades = market.trades(key);
  // A symbol may have volume but list no trades of its own; the remaining checks need at least
  // one.
  if (trades.length === 0) return;
  expect(trades.at(-1)?.price, key).toBe(quote.lastTradePrice);
  expect(trades.length, key).toBe(quote.trades);
  // The trades carry rounded fractions, so sums are compared within a tolerance, while last price,
  // count and high must match exactly.
  expect(sum(trades.map(trade => trade.quantity)), key).toBeCloseTo(quote.volume, 6);
  expect(sum(trades.map(trade => trade.turnover)), key).toBeCloseTo(quote.turnover, 3);
  expect(Math.max(...trades.map(trade => trade.price)), key).toBe(quote.highPrice);
}

/** Newest minutes whose volumes make up today's. */
function countOfToday(minutes: readonly Bar[], volume: number): number {
  // Walks back from the newest minute: for a volume of 300 and last minutes of 50, 120 and 130,
  // `left` goes 170, 50, 0 and the count is 3. The 1e-6 stops leftover rounding from taking in a
  // minute of yesterday, and the length check ends the loop if the volumes never add up.
  let count = 0;
  for (let left = volume; left > 1e-6 && count < minutes.length; count++) left -= minutes.at(-1 - count)?.volume ?? 0;
  return count;
}

/**
 * Prices must match exactly; the volume is set to 0 in both and compared apart, because adding
 * many fractions leaves noise.
 */
function expectMinutes(minutes: readonly Bar[], day: Bar, key: string): void {
  const joined = span(minutes);
  expect({ ...joined, volume: 0 }, key).toEqual({ ...withoutTime(day), volume: 0 });
  expect(joined.volume, key).toBeCloseTo(day.volume, 5);
}

describe('market', () => {
  it('keeps all figures of every kind of symbol in agreement over 100,000 events', () => {
    const { clock, market } = start({ alwaysOpen: true, eventsPerSecond: 5000 });
    const options = market.symbolsOf('OPRA').filter(({ key }) => key.includes('ACME'));
    for (const { key } of options) market.quote(key);
    let events = 0;
    // Runs inside the event, so it catches figures that disagree for a moment between two updates.
    // Checking each 500th event keeps the cost down.
    market.on('depth', ({ key }) => {
      if (++events % 500 === 0) expectAgreement(market, key);
    });
    // Measures processor time, which other programs on the machine disturb less than elapsed time.
    // The checks in the listener count too.
    const before = process.cpuUsage();
    // 20 seconds at 5000 events a second make the 100,000 of the title.
    clock.advance(20_000);
    const { user, system } = process.cpuUsage(before);
    // `cpuUsage` counts in microseconds.
    const seconds = (user + system) / 1_000_000;
    process.stdout.write(`market: ${Math.round(events / seconds)} events a second\n`);
    expect(events / seconds).toBeGreaterThan(5000);
    // Every fifteenth symbol of each exchange, starting with the first, so each exchange that has
    // symbols is sampled.
    const keys = market.exchangeCodes.flatMap(code => market.symbolsOf(code).filter((_, index) => index % 15 === 0));
    for (const { key } of keys) expectAgreement(market, key);
  }, 30_000);

  it.each([
    ['before the first session of the week', '2025-06-08T05:00:00Z'],
    ['in the first second of the US session', '2025-06-04T08:00:01Z'],
    ['at night', '2025-06-05T03:00:00Z'],
    ['on a Saturday', '2025-06-07T12:00:00Z'],
  ])('agrees when it starts %s', (_, time) => {
    // `alwaysOpen` stays unset here, so the start time decides which exchanges trade.
    const { clock, market } = start({ eventsPerSecond: 500 }, Date.parse(time));
    clock.advance(2000);
    const keys = market.exchangeCodes.flatMap(code => market.symbolsOf(code).filter((_, index) => index % 40 === 0));
    for (const { key } of keys) expectAgreement(market, key);
    expect(market.quote(ACME)?.lastTradePrice).toBeGreaterThan(0);
  });

  it('gives exchanges and indices the sums of their symbols', () => {
    const { clock, market } = start({ alwaysOpen: true, eventsPerSecond: 1000 });
    market.quote('GLF~GALL');
    clock.advance(5000);
    // Leaves out the index, whose own volume would otherwise be counted on top of its members'.
    const shares = market.symbolsOf('GLF').filter(({ assetClass }) => assetClass === 1);
    const quotes = shares.map(({ key }) => market.quote(key));
    const figures = market.exchange('GLF');
    expect(figures?.volume).toBe(sum(quotes.map(quote => quote?.volume ?? 0)));
    expect(figures?.turnover).toBeCloseTo(sum(quotes.map(quote => quote?.turnover ?? 0)), 2);
    // If a symbol belonged to neither sub-market, or to both, the two parts would not add up to
    // the whole.
    const parts = [market.exchange('GLF`PM'), market.exchange('GLF`MM')];
    expect(sum(parts.map(part => part?.trades ?? 0))).toBe(figures?.trades);
    expect(market.quote('GLF~GALL')?.volume).toBeLessThan(figures?.volume ?? 0);
  });

  it('repeats itself with the same seed, clock and requests', () => {
    const run = (): string[] => {
      const { clock, market } = start({ alwaysOpen: true, eventsPerSecond: 500 });
      const events: string[] = [];
      // Trades are recorded in full, quotes by key and names of changed fields, in the order in
      // which they arrive; a different order alone fails the test.
      market.on('trade', trade => events.push(JSON.stringify(trade)));
      market.on('quote', ({ key, changed }) => events.push(key + changed.join()));
      clock.advance(4000);
      return events;
    };
    const first = run();
    // Guards against a false pass, as two empty lists would be equal too.
    expect(first.length).toBeGreaterThan(1000);
    expect(run()).toEqual(first);
  });

  it('gives a symbol the same past whichever is asked for first', () => {
    const one = start().market;
    const other = start().market;
    // Asking for a total and an index first makes this market touch many symbols in another order.
    // If their pasts drew on one shared random sequence, the bars below would differ.
    other.exchange('NSDQ');
    other.quote('US~SPX5');
    for (const key of ['NYSE~' + (one.symbolsOf('NYSE')[3]?.symbolCode ?? ''), ACME, 'US~SPX5', 'BOND~B1']) {
      expect(other.minuteBars(key)).toEqual(one.minuteBars(key));
      expect(other.dayBars(key)).toEqual(one.dayBars(key));
      expect(other.quote(key)).toEqual(one.quote(key));
    }
  });

  it.each([0, 24, 72])('tells the newest days and long candles without the rest of the past, %i hours on', hours => {
    const { clock, market } = start();
    // From Wednesday, 24 hours lead to Thursday and 72 to Saturday, so a day without a regular
    // session is covered as well.
    clock.shift(hours * HOUR_MS);
    clock.advance(1000);
    for (const key of [...market.symbolsOf('SND').slice(0, 9), ...market.symbolsOf('USON').slice(0, 3)].map(
      s => s.key,
    )) {
      // The order matters: the short ways are asked before `dayBars` and `minuteBars`, so they
      // have to answer without the full past.
      const days = market.newestDays(key, 30);
      const candles = market.candles(key, HOUR_MS, 8);
      expect(days).toEqual(market.dayBars(key).slice(-30));
      expect(candles).toEqual(joinBars(market.minuteBars(key, 8), HOUR_MS));
      // Asked again once the full past has been read: the answer must not change.
      expect(market.candles(key, HOUR_MS, 8)).toEqual(candles);
    }
  });

  it('ends a day with its last price and starts the next without trades', () => {
    const { clock, market } = start();
    // A copy, so that later changes to the quote cannot reach the values compared below.
    const before = { ...market.quote(ACME) };
    const minutes = market.minuteBars(ACME);
    clock.shift(24 * HOUR_MS);
    clock.advance(1000);
    const after = market.quote(ACME);
    expect(after).toMatchObject({
      marketDate: '20250605',
      previousClosePrice: before.lastTradePrice,
      volume: 0,
      trades: 0,
    });
    expect(market.dayBars(ACME).at(-2)).toMatchObject({ close: before.lastTradePrice, volume: before.volume });
    // No events run, so the new day has no minute yet and the newest one is still yesterday's.
    expect(market.minuteBars(ACME).at(-1)).toEqual(minutes.at(-1));
    expect(market.trades(ACME)).toEqual([]);
  });

  it('lists new option expiries when old ones have passed', () => {
    const { clock, market } = start();
    const expiries = (isLong: boolean): string[] => {
      // True picks the contracts on ACME, false those on everything else.
      const contracts = market.symbolsOf('OPRA').filter(({ extra }) => (extra['underlingStock'] === 'ACME') === isLong);
      // Many contracts share an expiry, so the set keeps each date once; as year, month and day
      // the texts sort by time.
      return [...new Set(contracts.map(({ extra }) => String(extra['optionDate'])))].sort();
    };
    expect(expiries(false)).toEqual(['20250606', '20250613', '20250620', '20250718']);
    expect(expiries(true)).toHaveLength(14);
    // Leads to Monday 9 June, past the expiry of 6 June. The count of 14 must hold, so passed
    // dates are replaced.
    clock.shift(5 * 24 * HOUR_MS);
    clock.advance(1000);
    expect(expiries(false)).toContain('20250815');
    expect(expiries(true)).toHaveLength(14);
  });

  it('converts between any two currencies, in both directions and from minor units', () => {
    const { market } = start();
    const rate = market.rate('KWD', 'SAR');
    // With 0 digits `toBeCloseTo` accepts anything less than 0.5 away, which leaves room for the
    // rate to move.
    expect(rate).toBeCloseTo(12.2, 0);
    expect(market.rate('SAR', 'KWD') * rate).toBeCloseTo(1, 8);
    expect(market.rate('KWF', 'KWD')).toBe(0.001);
    expect(market.rate('KWD', 'XXX')).toBe(0);
  });

  it('keeps the exchange rate of a past day', () => {
    const { market, clock } = start({ alwaysOpen: true, eventsPerSecond: 300 });
    const yesterday = clock.now() - 24 * HOUR_MS;
    const [then, today] = [market.rate('EUR', 'KWD', yesterday), market.rate('EUR', 'KWD')];
    // The clock must run here, since the rate of now has to move while yesterday's stays as first
    // told.
    clock.advance(61_000);
    expect(market.rate('EUR', 'KWD')).not.toBe(today);
    expect(market.rate('EUR', 'KWD', yesterday)).toBe(then);
  });
});

describe('orders in the book', () => {
  interface Fill {
    readonly id: string;
    readonly price: number;
    readonly quantity: number;
  }

  // Gives orders that buy 100 ACME at market unless `rest` says otherwise, and one shared list of
  // their fills in the order told.
  function desk(market: Market): { fills: Fill[]; order: (id: string, rest: Partial<BookOrder>) => BookOrder } {
    const fills: Fill[] = [];
    const order = (id: string, rest: Partial<BookOrder>): BookOrder => ({
      id,
      key: ACME,
      side: 'BUY',
      quantity: 100,
      limit: 0,
      onFill: ({ price, quantity }) => {
        // Checked inside the callback, because a fill may be told only once the symbol's figures
        // agree again.
        expectAgreement(market, ACME);
        fills.push({ id, price, quantity });
      },
      ...rest,
    });
    return { fills, order };
  }

  it('fills by price, then by time, and tells of it when the figures agree', () => {
    const { market } = start();
    const { fills, order } = desk(market);
    market.place(order('first', { limit: 100 }));
    market.place(order('second', { limit: 100 }));
    market.place(order('better', { limit: 100.5 }));
    // Trading down to 100 reaches the bid of 100.5 first, then the two at 100 in the order of
    // placing. Each fills at its own limit.
    market.tradeTo(ACME, 100);
    expect(fills.map(({ id, price }) => [id, price])).toEqual([
      ['better', 100.5],
      ['first', 100],
      ['second', 100],
    ]);
    expect(market.quote(ACME)?.lastTradePrice).toBe(100);
  });

  it('lets a smaller order keep its place and gives back what was left', () => {
    const { market } = start();
    const { fills, order } = desk(market);
    market.place(order('first', { limit: 100 }));
    market.place(order('second', { limit: 100 }));
    // The result is what still stands, not what was taken away; taking out an order a second time
    // gives 0.
    expect(market.reduce('first', 40)).toBe(40);
    expect(market.withdraw('second')).toBe(100);
    expect(market.withdraw('second')).toBe(0);
    // The price goes below the limit, so the whole level at 100 trades, and the fill of 40 shows
    // that the reduced quantity counted.
    market.tradeTo(ACME, 99.5);
    expect(fills).toEqual([{ id: 'first', price: 100, quantity: 40 }]);
  });

  it('stops an order at market at 5 % and leaves nothing of it in the book', () => {
    const { market } = start();
    const { fills, order } = desk(market);
    // Read before placing, as the order itself moves the last price. From 200 the highest fill
    // allowed would be 210.
    const last = market.quote(ACME)?.lastTradePrice ?? 0;
    // 0 means that nothing rests in the book, not that the whole quantity was filled.
    expect(market.place(order('huge', { quantity: 1e8 }))).toBe(0);
    expect(fills.length).toBeGreaterThan(3);
    expect(Math.max(...fills.map(fill => fill.price))).toBeLessThanOrEqual(last * 1.05);
    expect(market.withdraw('huge')).toBe(0);
  });

  it('keeps orders while the market is closed or the symbol halted, and fills them at the better price afterwards', () => {
    const { market } = start();
    const { fills, order } = desk(market);
    const bid = market.quote(ACME)?.bestBidPrice;
    market.halt(ACME, true);
    // A limit of 90 lies below the bid and would trade at once; during the halt all 100 wait
    // instead.
    expect(market.place(order('halted', { side: 'SELL', limit: 90 }))).toBe(100);
    expect(fills).toEqual([]);
    market.halt(ACME, false);
    // The seller gets the bid, not the lower limit of 90.
    expect(fills).toEqual([{ id: 'halted', price: bid, quantity: 100 }]);
    market.setStatus('NSDQ', MarketStatus.Close);
    const ask = market.quote(ACME)?.bestAskPrice;
    expect(market.place(order('closed', { limit: 110 }))).toBe(100);
    // `undefined` lifts the forced state, and the waiting buy order fills at the ask, below its
    // limit of 110.
    market.setStatus('NSDQ', undefined);
    expect(fills.at(-1)).toEqual({ id: 'closed', price: ask, quantity: 100 });
  });

  it('takes fractions of a share and of a coin', () => {
    const { market } = start();
    const { fills, order } = desk(market);
    market.place(order('share', { quantity: 0.25 }));
    market.place(order('coin', { key: 'BINANCE~ORBUSD', quantity: 0.0015 }));
    // Compared without tolerance, so fractions must come through the book unchanged.
    expect(fills.map(({ quantity }) => quantity)).toEqual([0.25, 0.0015]);
    expectAgreement(market, 'BINANCE~ORBUSD');
  });
});
