import { SeededRandom } from '../clock/random';
import { UnitBar } from './columns';
import { MarketModel } from './listing';
import { Units } from './units';

/** Farthest that old prices lie from today's, as a factor. */
const WIDEST_RANGE = 8;

export interface History {
  /** The trading days before today, oldest first. */
  readonly past: readonly UnitBar[];
  /** Today so far; without volume when nothing has traded yet. */
  readonly today: UnitBar;
}

/** What a history is drawn for. */
export interface HistoryPlan {
  readonly random: SeededRandom;
  readonly units: Units;
  readonly model: MarketModel;
  /** Quantities are multiples of this many units. */
  readonly lot: number;
  readonly dates: readonly number[];
  readonly today: number;
  /** Share of today's session that is over. */
  readonly elapsed: number;
}

export function flatBar(time: number, price: number): UnitBar {
  return { time, open: price, high: price, low: price, close: price, volume: 0 };
}

/** At least four trades' worth, so that a day has room for its open, high, low and close. */
function dayVolume({ random, units, model, lot }: HistoryPlan): number {
  const wanted = units.quantityUnits(model.dailyVolume) * Math.exp(0.35 * random.normal());
  return Math.max(4, Math.round(wanted / lot)) * lot;
}

/** Today's volume up to now; a bar of fewer than four trades is flat. */
function partOfToday(plan: HistoryPlan, full: UnitBar): UnitBar {
  const trades = Math.ceil(plan.model.dailyTrades * plan.elapsed);
  if (plan.elapsed === 0) return flatBar(plan.today, full.close);
  if (trades < 4) return { ...flatBar(plan.today, full.close), volume: trades * plan.lot };
  return { ...full, volume: Math.max(4, Math.round((full.volume * plan.elapsed) / plan.lot)) * plan.lot };
}

/** A day that ends at `close`, drawn backwards. */
function barBefore(plan: HistoryPlan, time: number, close: number, volatility: number): UnitBar {
  const { random, units } = plan;
  const open = units.align(close * Math.exp(-volatility * random.normal()));
  const reach = volatility * 0.6;
  return {
    time,
    open,
    close,
    high: units.align(Math.max(open, close) * (1 + reach * random.next())),
    low: units.align(Math.min(open, close) * (1 - reach * random.next())),
    volume: dayVolume(plan),
  };
}

function closeBefore({ random, units, model }: HistoryPlan, open: number, start: number): number {
  const close = open * Math.exp(model.volatility * 0.3 * random.normal());
  return units.align(Math.min(start * WIDEST_RANGE, Math.max(start / WIDEST_RANGE, close)));
}

/** A random walk backwards from the start price. */
export function walkHistory(plan: HistoryPlan): History {
  const { units, model, dates, elapsed } = plan;
  const start = units.align(units.priceUnits(model.startPrice));
  const full = barBefore(plan, plan.today, start, model.volatility * Math.sqrt(elapsed));
  const today = partOfToday(plan, full);
  const past: UnitBar[] = [];
  let close = elapsed === 0 ? start : closeBefore(plan, today.open, start);
  for (let index = dates.length - 1; index >= 0; index--) {
    const bar = barBefore(plan, dates[index] ?? 0, close, model.volatility);
    past.push(bar);
    close = closeBefore(plan, bar.open, start);
  }
  return { past: past.reverse(), today };
}

/** One price a day and no trades. */
export function fundHistory(plan: HistoryPlan): History {
  const walk = walkHistory({ ...plan, elapsed: 0 });
  const past = walk.past.map(bar => flatBar(bar.time, bar.close));
  const price = plan.units.align(
    (past.at(-1)?.close ?? walk.today.close) * (1 + plan.model.volatility * plan.random.normal()),
  );
  return { past, today: flatBar(plan.today, price) };
}

/** Open, close and extremes of what a day is derived from, each already as a price of the derived symbol. */
export interface DerivedDay {
  readonly open: number;
  readonly close: number;
  readonly others: readonly number[];
}

function derivedBar(plan: HistoryPlan, time: number, day: DerivedDay): UnitBar {
  const [open, close, ...others] = [day.open, day.close, ...day.others].map(price =>
    plan.units.align(plan.units.priceUnits(price)),
  ) as [number, number, ...number[]];
  const high = Math.max(open, close, ...others);
  const low = Math.min(open, close, ...others);
  return { time, open, close, high, low, volume: dayVolume(plan) };
}

/** Days counted from the end: 0 is today, 1 the day before. No day ends the history. */
export function derivedHistory(
  plan: HistoryPlan,
  dayBack: (back: number, date: number) => DerivedDay | undefined,
): History {
  const past: UnitBar[] = [];
  for (let back = 1; back <= plan.dates.length; back++) {
    const date = plan.dates.at(-back) ?? 0;
    const day = dayBack(back, date);
    if (!day) break;
    past.push(derivedBar(plan, date, day));
  }
  const now = dayBack(0, plan.today);
  const today = now && derivedBar(plan, plan.today, now);
  return { past: past.reverse(), today: today ? partOfToday(plan, today) : flatBar(plan.today, past[0]?.close ?? 1) };
}
