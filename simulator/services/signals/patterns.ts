import type { Bar } from '../../market/market';

/** What a chart tells of the way of a price: where it leads, and where that was wrong. */
export interface Pattern {
  readonly kind: 'klp' | 'chp';
  /** 0 while it forms, 1 once the price has left it. */
  readonly completed: 0 | 1;
  readonly name: string;
  readonly direction: 1 | -1;
  readonly target: number;
  readonly stopLoss: number;
  /** Of the candle that shows it. */
  readonly bar: Bar;
  /** Candles since then. */
  readonly age: number;
}

/** Candles in which a price must have held to make a level. */
const LEVEL_WINDOW = 20;
/** A level counts as broken in the candles after it, for so long. */
const FRESH = 3;
/** So near a price approaches its level. */
const NEAR = 0.01;
const TURN_WINDOW = 30;
/** So many candles tell all patterns. */
export const MOST_CANDLES = TURN_WINDOW;
/** Two turns of a double top or bottom lie no farther apart, as a part of their price. */
const SAME_TURN = 0.015;
const SMALLEST_SWING = 0.02;

/** The patterns at the end of a chart, at most one of each kind and direction. */
export function patternsOf(bars: readonly Bar[]): readonly Pattern[] {
  return ([1, -1] as const).flatMap(direction => [
    ...(keyLevel(bars, direction) ?? []),
    ...(doubleTurn(bars, direction) ?? []),
  ]);
}

/** The far end of candles in a direction: highs upwards, lows downwards. */
function extreme(bars: readonly Bar[], direction: 1 | -1): number {
  const prices = bars.map(bar => (direction === 1 ? bar.high : bar.low));
  return direction === 1 ? Math.max(...prices) : Math.min(...prices);
}

/** A price that has just left the range of the last candles, or is about to reach its end. */
function keyLevel(bars: readonly Bar[], direction: 1 | -1): readonly Pattern[] | undefined {
  const last = bars.at(-1);
  if (!last || bars.length < LEVEL_WINDOW + FRESH) return undefined;
  const name = direction === 1 ? 'Resistance' : 'Support';
  for (let age = 0; age < FRESH; age++) {
    const end = bars.length - 1 - age;
    const before = bars.slice(end - LEVEL_WINDOW, end);
    const [bar, former] = [bars[end], bars[end - 1]];
    const level = extreme(before, direction);
    const hasBroken = bar && former && (bar.close - level) * direction > 0 && (former.close - level) * direction <= 0;
    if (!hasBroken) continue;
    const range = Math.abs(level - extreme(before, opposite(direction)));
    const way = { target: level + (direction * range) / 2, stopLoss: level - (direction * range) / 4 };
    return [{ kind: 'klp', completed: 1, name, direction, ...way, bar, age }];
  }
  const before = bars.slice(-LEVEL_WINDOW - 1, -1);
  const level = extreme(before, direction);
  const distance = ((level - last.close) * direction) / last.close;
  if (distance <= 0 || distance > NEAR) return undefined;
  const stopLoss = last.close - direction * (level - last.close) * direction;
  return [{ kind: 'klp', completed: 0, name, direction, target: level, stopLoss, bar: last, age: 0 }];
}

/** A price that has turned twice at the same height, and has then passed the turn between. */
function doubleTurn(bars: readonly Bar[], direction: 1 | -1): readonly Pattern[] | undefined {
  const window = bars.slice(-TURN_WINDOW);
  const last = window.at(-1);
  if (!last || window.length < TURN_WINDOW) return undefined;
  const middle = TURN_WINDOW / 2;
  const turns = [window.slice(0, middle), window.slice(middle)].map(half => extreme(half, opposite(direction)));
  const [first = 0, second = 0] = turns;
  const between = extreme(window.slice(middle - 5, middle + 5), direction);
  const swing = ((between - (first + second) / 2) * direction) / between;
  if (Math.abs(first / second - 1) > SAME_TURN || swing < SMALLEST_SWING) return undefined;
  const completed = (last.close - between) * direction > 0 ? 1 : 0;
  const reach = Math.abs(between - second);
  return [
    {
      kind: 'chp',
      completed,
      name: direction === 1 ? 'Double Bottom' : 'Double Top',
      direction,
      target: between + direction * reach,
      stopLoss: second,
      bar: last,
      age: 0,
    },
  ];
}

function opposite(direction: 1 | -1): 1 | -1 {
  return direction === 1 ? -1 : 1;
}
