import { SeededRandom } from '../clock/random';
import { UnitBar } from './columns';
import { Session } from './trading-calendar';
import { Units } from './units';

export interface PathTrade {
  readonly time: number;
  readonly price: number;
  readonly quantity: number;
}

type TakeTrade = (time: number, price: number, quantity: number) => void;

/** What a day bar is spread over. */
export interface PathPlan {
  readonly bar: UnitBar;
  readonly session: Session;
  readonly count: number;
  /** Quantities are multiples of this many units. */
  readonly lot: number;
}

/** Where the path touches the day's extremes: the far one from the open last, as most days go. */
function turningPoints(random: SeededRandom, count: number): readonly [first: number, second: number] {
  const first = random.integer(1, Math.max(1, count - 3));
  return [first, random.integer(first + 1, count - 2)];
}

function prices(random: SeededRandom, { bar, count }: PathPlan, units: Units): number[] {
  if (count < 4) return Array.from({ length: count }, () => bar.close);
  const [first, second] = turningPoints(random, count);
  const isHighFirst = random.chance(0.5);
  const path = [bar.open];
  const anchors: readonly (readonly [index: number, price: number])[] = [
    [first, isHighFirst ? bar.high : bar.low],
    [second, isHighFirst ? bar.low : bar.high],
    [count - 1, bar.close],
  ];
  const noise = (bar.high - bar.low) / 6;
  for (const [end, target] of anchors) {
    while (path.length < end) {
      const last = path.at(-1) ?? bar.open;
      const drift = (target - last) / (end - path.length + 1);
      const price = units.align(last + drift + noise * random.normal() * 0.3);
      path.push(Math.min(bar.high, Math.max(bar.low, price)));
    }
    if (path.length === end) path.push(target);
  }
  return path;
}

/** How many trades a volume can be made of. */
export function tradeCount(wanted: number, volume: number, lot: number): number {
  return Math.min(Math.ceil(wanted), Math.round(volume / lot));
}

/**
 * Trades that add up to the bar: they begin at its open, end at its close, touch its high and low and share its volume.
 * With fewer than four trades the bar must be flat. They are handed on one by one, since there may be millions.
 */
export function drawTrades(random: SeededRandom, plan: PathPlan, units: Units, take: TakeTrade): void {
  const { session, count, lot, bar } = plan;
  const path = prices(random, plan, units);
  const weights: number[] = [];
  for (let index = 0; index < count; index++) weights.push(0.1 + random.next() ** 3);
  const sum = weights.reduce((total, weight) => total + weight, 0);
  const lots = Math.round(bar.volume / lot) - count;
  const spacing = (session.end - session.start) / count;
  let left = lots;
  for (let index = 0; index < count; index++) {
    const share = index === count - 1 ? left : Math.min(left, Math.floor((lots * (weights[index] ?? 0)) / sum));
    left -= share;
    const time = Math.floor(session.start + (index + random.next()) * spacing);
    take(time, path[index] ?? bar.close, (1 + share) * lot);
  }
}

export function sessionPath(random: SeededRandom, plan: PathPlan, units: Units): PathTrade[] {
  const trades: PathTrade[] = [];
  drawTrades(random, plan, units, (time, price, quantity) => trades.push({ time, price, quantity }));
  return trades;
}
