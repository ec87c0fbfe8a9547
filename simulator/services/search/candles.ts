import { ChartPeriod } from '@protocol/codes/market-data';
import type { Bar } from '../../market/market';

const MINUTE_MS = 60_000;

const candleMinutes: ReadonlyMap<string, number> = new Map([
  [ChartPeriod.OneMinute, 1],
  [ChartPeriod.FiveMinutes, 5],
  [ChartPeriod.FifteeenMinutes, 15],
  [ChartPeriod.ThirtyMinutes, 30],
  [ChartPeriod.OneHour, 60],
  [ChartPeriod.TwoHours, 120],
]);

const tradingDays: ReadonlyMap<string, number> = new Map([
  [ChartPeriod.OneDay, 1],
  [ChartPeriod.FiveDays, 5],
  [ChartPeriod.OneWeek, 5],
  [ChartPeriod.TwoWeeks, 10],
  [ChartPeriod.OneMonth, 21],
  [ChartPeriod.ThreeMonths, 63],
  [ChartPeriod.SixMonths, 126],
]);

/** Nothing for candles that minutes cannot give. */
export function candleSizeMs(frequency: string): number | undefined {
  const minutes = candleMinutes.get(frequency);
  return minutes === undefined ? undefined : minutes * MINUTE_MS;
}

/** One for a span that minutes cannot give. */
export function daysOf(period: string): number {
  return tradingDays.get(period) ?? 1;
}

export interface IntradayCandles {
  /** Complete candles, oldest first. */
  readonly complete: readonly Bar[];
  /** The minutes after the last complete candle, oldest first. */
  readonly remaining: readonly Bar[];
}

/** Candles of one minute where minutes cannot give the size that is asked for. */
export function intradayCandles(minutes: readonly Bar[], frequency: string, now: number): IntradayCandles {
  const sizeMs = candleSizeMs(frequency) ?? MINUTE_MS;
  const currentStart = Math.floor(now / sizeMs) * sizeMs;
  return {
    complete: joinBars(
      minutes.filter(bar => bar.time < currentStart),
      sizeMs,
    ),
    remaining: minutes.filter(bar => bar.time >= currentStart),
  };
}

/** Joins bars into longer ones that begin at multiples of their length. */
export function joinBars(bars: readonly Bar[], sizeMs: number): Bar[] {
  const joined: Bar[] = [];
  for (const bar of bars) {
    const time = Math.floor(bar.time / sizeMs) * sizeMs;
    const last = joined.at(-1);
    if (last?.time !== time) joined.push({ ...bar, time });
    else {
      joined[joined.length - 1] = {
        ...last,
        high: Math.max(last.high, bar.high),
        low: Math.min(last.low, bar.low),
        close: bar.close,
        volume: last.volume + bar.volume,
      };
    }
  }
  return joined;
}

const barFields: Readonly<Record<string, (bar: Bar) => number>> = {
  date: bar => bar.time,
  openPrice: bar => bar.open,
  highPrice: bar => bar.high,
  lowPrice: bar => bar.low,
  closePrice: bar => bar.close,
  volume: bar => bar.volume,
};

/** A bar under the names of the wire, with the fields asked for, all when none are. */
export function barRecord(bar: Bar, wanted: readonly string[]): Readonly<Record<string, number>> {
  const names = Object.keys(barFields).filter(name => name === 'date' || wanted.length === 0 || wanted.includes(name));
  return Object.fromEntries(names.map(name => [name, barFields[name]?.(bar) ?? 0]));
}
