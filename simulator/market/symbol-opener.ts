/*
 * Opens a symbol with a past already behind it: day bars, today's trades on a tape and, where it
 * has a book, the first orders. A listing and a time become a `HistoryPlan`; the history drawn
 * from it fills a `Tape`, and `sessionPath` breaks today's bar into single trades. Derived symbols
 * fetch what they follow through `context.symbol`, which may open it in turn. The draws for one
 * symbol come from a generator forked by its key, so their order is part of the result.
 */
import { SeededRandom } from '../clock/random';
import { UnitBar } from './columns';
import { ExchangeState } from './exchange-state';
import { derivedHistory, DerivedDay, flatBar, fundHistory, History, HistoryPlan, walkHistory } from './history';
import { IndexFormula, IndexSymbol } from './index-symbol';
import { Listing, OptionTerms } from './listing';
import { optionPrice } from './option-pricing';
import { refill } from './participants';
import { MINUTE_MS } from './past-minutes';
import { sessionPath, tradeCount } from './session-path';
import { Tape } from './tape';
import { MarketSymbol, TradedSymbol } from './traded-symbol';
import { DAY_MS, Session } from './trading-calendar';
import { Units } from './units';
import { YieldCurve } from './yield-curve';

const HISTORY_DAYS = 500;
/** Contracts are listed for about two months before they are first asked for. */
const OPTION_DAYS = 40;
/** Points of the line of an index until now: several a minute, or its candles are flat. */
const INDEX_POINTS = 2000;

/** What a symbol is made from. */
export interface OpeningContext {
  readonly random: SeededRandom;
  /** When the market started, and the time now. */
  readonly startedAt: number;
  readonly now: () => number;
  readonly curve: YieldCurve;
  readonly state: (exchangeCode: string) => ExchangeState;
  /** Another symbol, opened if need be. */
  readonly symbol: (key: string) => MarketSymbol;
}

/** A symbol in the making. */
interface Opening {
  readonly listing: Listing;
  readonly state: ExchangeState;
  readonly plan: HistoryPlan;
  readonly context: OpeningContext;
  readonly session: Session;
}

/**
 * Gives a symbol its past, the trades of today and a filled book. What has a price of its own is made as of the market's
 * start, whenever it is first asked for; the rest follows what it is derived from.
 */
export function openSymbol(listing: Listing, context: OpeningContext): MarketSymbol {
  const state = context.state(listing.instrument.exchangeCode);
  const isDerived = ['index', 'follows', 'option'].includes(listing.model.source.kind);
  const opening = prepare(listing, state, context, isDerived ? context.now() : context.startedAt);
  const symbol = listing.model.source.kind === 'index' ? openIndex(opening) : openListed(opening);
  // A symbol made as of the market's start may stand on an earlier date than its exchange. One
  // `startDay` closes that bar and goes straight to the current date.
  if (symbol.tape.date < state.date) symbol.tape.startDay(state.date);
  return symbol;
}

/**
 * The newest days of a symbol that moves by itself, today last, as they will stand once it is opened: that takes far
 * longer.
 */
export function drawNewestDays(listing: Listing, context: OpeningContext, count: number): readonly UnitBar[] {
  const state = context.state(listing.instrument.exchangeCode);
  // Time and fork key are those of `openSymbol`, but the plan has fewer dates: the bars match only
  // if `walkHistory` gives the same newest days for any number of dates.
  const { plan } = prepare(listing, state, context, context.startedAt, count);
  const { past, today } = walkHistory(plan);
  const bars = [...past, tradesOfToday(plan, today) > 0 ? today : flatBar(today.time, today.close)];
  if (today.time < state.date) bars.push(flatBar(state.date, today.close));
  // A `count` of 5 gives five past bars, today and perhaps one day more, of which the last five
  // are kept.
  return bars.slice(-count);
}

export function unitsOf({ model }: Listing, { levelUnits, units }: ExchangeState): Units {
  return model.source.kind === 'index' ? levelUnits : units;
}

function prepare(
  listing: Listing,
  state: ExchangeState,
  context: OpeningContext,
  time: number,
  days = listing.model.source.kind === 'option' ? OPTION_DAYS : HISTORY_DAYS,
): Opening {
  const { model, instrument } = listing;
  const { calendar } = state;
  const today = calendar.date(time);
  const { start, end } = calendar.currentSession(today);
  // `elapsed` stays at 0 before the session and at 1 after it: for 13:30 to 20:00, a time of 15:27
  // gives 117 / 390 = 0.3. The lot is at least 1, even if the minimum quantity comes to zero
  // units.
  const plan: HistoryPlan = {
    random: context.random.fork(instrument.key),
    units: unitsOf(listing, state),
    model,
    lot: Math.max(1, state.units.quantityUnits(instrument.equityMinQty)),
    dates: calendar.datesBefore(today, days),
    today,
    elapsed: Math.min(1, Math.max(0, (time - start) / (end - start))),
  };
  // The session is cut at `time`, so that no replayed trade lies after the moment the symbol is
  // made as of.
  return { listing, state, plan, context, session: { start, end: Math.min(time, end) } };
}

/**
 * The order matters: today's trades go on the tape first, because `TradedSymbol` takes its `fair`
 * price from `tape.last`, and `refill` needs the finished symbol. A fund leaves early, having no
 * book to fill.
 */
function openListed(opening: Opening): MarketSymbol {
  const { listing, state, plan, context } = opening;
  const { source, dailyVolume } = listing.model;
  const history = drawHistory(plan, listing, context);
  const tape = new Tape(history);
  replayToday(tape, history.today, opening);
  if (source.kind === 'fund') return new MarketSymbol(listing, state, tape, plan.random);
  const symbol = new TradedSymbol(listing, state, tape, plan.random, {
    lot: plan.lot,
    target: target(listing, state, context),
    now: context.now(),
  });
  if (source.kind === 'option') {
    symbol.openInterest = dailyVolume * plan.random.integer(5, 20);
    // An option that has expired by now starts halted, and `SymbolPicker` then passes over it.
    symbol.isHalted = source.terms.expiry <= context.now();
  }
  refill(symbol);
  return symbol;
}

function drawHistory(plan: HistoryPlan, { model }: Listing, { symbol, curve, ...context }: OpeningContext): History {
  const { source } = model;
  const now = context.now();
  switch (source.kind) {
    case 'follows': {
      const underlying = symbol(source.underlying);
      return derivedHistory(plan, back => valuedDay(underlying, back, price => price));
    }
    case 'option': {
      const underlying = symbol(source.terms.underlying);
      // A past day is valued at the midnight UTC that ends its date and today at the present
      // moment, so older bars have more time left until expiry.
      return derivedHistory(plan, (back, date) =>
        valuedDay(underlying, back, price => optionPrice(source.terms, price, back === 0 ? now : date + DAY_MS)),
      );
    }
    case 'bond':
      // The open is the curve's price twelve hours before the close: a past day that closes at
      // midnight UTC opens at noon.
      return derivedHistory(plan, (back, date) => {
        const close = back === 0 ? now : date + DAY_MS;
        return {
          open: curve.price(source.terms, close - DAY_MS / 2),
          close: curve.price(source.terms, close),
          others: [],
        };
      });
    case 'fund':
      return fundHistory(plan);
    default:
      return walkHistory(plan);
  }
}

/** A day of another symbol with each of its prices turned into one of ours. */
function valuedDay(underlying: MarketSymbol, back: number, value: (price: number) => number): DerivedDay | undefined {
  // `days` holds finished days only, so today comes from `today` and a `back` of 1 is the newest
  // finished bar. Days are matched by position, not by date.
  const bar = back === 0 ? underlying.tape.today : underlying.tape.days.at(-back);
  if (!bar) return undefined;
  const { units } = underlying;
  // High and low are passed on without saying which is which, since the value may fall as the
  // price rises: a put is worth least at the underlying's high.
  return {
    open: value(units.price(bar.open)),
    close: value(units.price(bar.close)),
    others: [value(units.price(bar.high)), value(units.price(bar.low))],
  };
}

/** Where a derived price should stand, in units of its own exchange. */
function target(
  { model }: Listing,
  { units }: ExchangeState,
  { symbol, curve }: OpeningContext,
): ((time: number) => number) | undefined {
  const { source } = model;
  // Keeps the fraction: a price of 12.345 at a factor of 100 gives 1234.5 units, not a whole
  // number.
  const exact = (price: number): number => price * units.priceFactor;
  if (source.kind === 'bond') return time => exact(curve.price(source.terms, time));
  if (source.kind === 'follows') {
    const underlying = symbol(source.underlying);
    return () => exact(underlying.units.price(underlying.tape.last));
  }
  return source.kind === 'option' ? optionTarget(source.terms, symbol(source.terms.underlying), exact) : undefined;
}

/**
 * Holds on to the underlying's tape, not its price, so each call sees the latest trade. The target
 * also depends on `time` and can move while the underlying stands still.
 */
function optionTarget(
  terms: OptionTerms,
  { state, tape }: MarketSymbol,
  exact: (price: number) => number,
): (time: number) => number {
  return time => exact(optionPrice(terms, state.units.price(tape.last), time));
}

/**
 * Shared by `drawNewestDays` and `replayToday`, so that both agree on whether today has traded.
 */
function tradesOfToday({ model, elapsed, lot }: HistoryPlan, { volume }: UnitBar): number {
  return tradeCount(model.dailyTrades * elapsed, volume, lot);
}

/** Puts the trades of which today's bar is made on the tape. */
function replayToday(tape: Tape, bar: UnitBar, { plan, state, session }: Opening): void {
  // Until something trades today, the last trade counts as made one second before the previous
  // session ended.
  tape.lastTime = state.calendar.session(tape.lastDate).end - 1000;
  const count = tradesOfToday(plan, bar);
  if (count === 0) return;
  tape.reserve(count, Math.ceil((session.end - session.start) / MINUTE_MS));
  for (const { time, price, quantity } of sessionPath(
    plan.random,
    { bar, session, count, lot: plan.lot },
    plan.units,
  )) {
    // A rise is taken for a buy, a fall for a sale, and an equal price is decided by chance. This
    // has to come before `add`, which overwrites `tape.last`.
    const isBuy = price > tape.last || (price === tape.last && plan.random.chance(0.5));
    tape.add({ time, price, quantity, turnover: plan.units.turnover(price, quantity), isBuy, splits: 1 });
  }
}

function openIndex(opening: Opening): IndexSymbol {
  const { listing, state, plan, context } = opening;
  const { source, startPrice } = listing.model;
  const formula = new IndexFormula(startPrice, source.kind === 'index' ? source.members.map(context.symbol) : []);
  const { past, today } = derivedHistory(plan, back => formula.day(back));
  // `past` runs from the oldest day while `pastVolume` counts back from today: of 500 bars, the
  // first asks for 500 and the last for 1.
  const withVolume = past.map((bar, index) => ({ ...bar, volume: formula.pastVolume(past.length - index) }));
  const tape = new Tape({ past: withVolume, today });
  // Replaces the close taken from the history. It stands if the members have no volume yet;
  // otherwise the replay moves it on.
  tape.last = plan.units.align(plan.units.priceUnits(formula.now()));
  replayMembers(tape, formula, opening);
  return new IndexSymbol(listing, state, tape, plan.random, formula);
}

/** Today's level, minute by minute, with the totals of all members. */
function replayMembers(tape: Tape, formula: IndexFormula, { state, plan, session }: Opening): void {
  tape.lastTime = state.calendar.session(tape.lastDate).end - 1000;
  const totals = formula.totals();
  const day = formula.day(0);
  if (totals.volume === 0 || !day) return;
  const count = Math.min(INDEX_POINTS, tradeCount(totals.trades, totals.volume, plan.lot));
  const prices = [day.open, day.close, ...day.others].map(price => plan.units.align(plan.units.priceUnits(price)));
  // Fewer than four points cannot show open, high, low and close separately, so the whole bar
  // shrinks to the close, `prices[1]`.
  const [open = 0, close = 0] = count < 4 ? [prices[1], prices[1]] : prices;
  const extremes = count < 4 ? [close] : prices;
  const bar = {
    time: tape.date,
    open,
    close,
    high: Math.max(...extremes),
    low: Math.min(...extremes),
    volume: totals.volume,
  };
  for (const { time, price, quantity } of sessionPath(
    plan.random,
    { bar, session, count, lot: plan.lot },
    plan.units,
  )) {
    tape.addFigures(time, price, quantity, 0);
  }
  // The points were added without turnover, and each counted as one trade. With 90,000 member
  // trades and 2,000 points, `trades` would stay at 2,000 if it were not replaced here.
  tape.turnover = totals.turnover;
  tape.trades = totals.trades;
}
