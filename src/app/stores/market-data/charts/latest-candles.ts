import { ChartPeriod } from '@protocol/codes/market-data';
import { TimeIntervals } from '@app/config/time-intervals';
import { groupBy } from '@app/core/collections/group-by';
import { Candle, CandleDates, ReceivedPoint, createCandle, joinPoints, oldestFirst, timeOf } from './candle';

const { MilliSecondPerDay, MiliSecondsPerWeek } = TimeIntervals;

/**
 * What today's trades make of the end of a daily, weekly or monthly series: the last candle renewed, or a new one.
 * Undefined when the series knows the day already. Candles carry the first day of their period.
 */
export function calculateLastPoint(
  points: readonly ReceivedPoint[],
  last: Candle,
  frequency: string,
  dates: CandleDates,
): Candle | undefined {
  const ordered = oldestFirst(points);
  const newest = ordered.at(-1);
  if (!newest) return undefined;
  const day = Math.floor(timeOf(newest) / MilliSecondPerDay) * MilliSecondPerDay;
  if (!(last.utcDateMills < day)) return undefined;
  const today = ordered.filter(point => timeOf(point) >= day);
  return beginsNewCandle(last.utcDateMills, day, frequency)
    ? createCandle(day, joinPoints(today), dates)
    : createCandle(last.utcDateMills, joinPoints(today, last), dates);
}

/** A holiday may have swallowed the first day of a week or month, so it is the distance that counts. */
function beginsNewCandle(last: number, day: number, frequency: string): boolean {
  switch (frequency as ChartPeriod) {
    case ChartPeriod.OneDay:
      return true;
    case ChartPeriod.OneWeek:
      return day >= last + MiliSecondsPerWeek;
    case ChartPeriod.OneMonth:
      return monthOf(day) !== monthOf(last);
    default:
      return false;
  }
}

function monthOf(timeMs: number): string {
  return new Date(timeMs).toISOString().slice(0, 7);
}

/**
 * Candles after the last complete one, from the minutes since. Where nothing was traded there is none. At the beginning of
 * a day none is complete yet.
 */
export function calculateLastCandles(
  points: readonly ReceivedPoint[],
  lastMs: number | undefined,
  lengthMs: number,
  dates: CandleDates,
): Candle[] {
  const ordered = oldestFirst(points);
  const [first] = ordered;
  if (!first) return [];
  const baseMs = lastMs ?? Math.floor(timeOf(first) / lengthMs - 1) * lengthMs;
  const indexOf = (point: ReceivedPoint) => Math.max(1, Math.floor((timeOf(point) - baseMs) / lengthMs));
  const groups = groupBy(ordered, indexOf);
  return [...groups].map(([index, group]) => createCandle(baseMs + index * lengthMs, joinPoints(group), dates));
}
