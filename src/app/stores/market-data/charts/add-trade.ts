import { TimeIntervals } from '@app/config/time-intervals';
import { readDate } from '@app/core/formatting/date-pattern';
import { Candle, CandleDates, createCandle } from './candle';

const { MilliSecondPerDay: DAY } = TimeIntervals;

export interface ChartTrade {
  readonly price: number;
  readonly timeMs: number;
}

/**
 * When a trade was made. Its day ("YYYYMMDD") is that of the exchange, its time ("HHmmss") that of UTC: around midnight
 * they belong to different days. Where the day is that of UTC too, the evening in America would come out a day late.
 */
export function momentOfTrade(day: string, time: string, offsetMs: number, now: number): number {
  const dayStart = readDate(day, 'YYYYMMDD') - offsetMs;
  const sinceStart = (readDate(`${day} ${time}`, 'YYYYMMDD HHmmss') - dayStart + DAY) % DAY;
  const moment = dayStart + sinceStart;
  // Nothing was traded in the future, but clocks of devices are wrong by hours.
  return moment - now > DAY / 4 ? moment - DAY : moment;
}

/** Candles that go on with a trade: the last one takes it, or the next one begins. Volumes come with the next answer. */
export function addTrade(
  candles: readonly Candle[],
  { price, timeMs }: ChartTrade,
  lengthMs: number,
  dates: CandleDates,
): readonly Candle[] {
  const last = candles.at(-1);
  if (!last || !(price > 0) || !(timeMs >= last.utcDateMills)) return candles;
  const passed = Math.floor((timeMs - last.utcDateMills) / lengthMs);
  if (passed > 0) {
    const begun = { open: price, high: price, low: price, close: price, volume: 0 };
    return [...candles, createCandle(last.utcDateMills + passed * lengthMs, begun, dates)];
  }
  if (price === last.close) return candles;
  const [high, low] = [Math.max(last.high, price), Math.min(last.low, price)];
  return [...candles.slice(0, -1), { ...last, high, low, close: price, value: price }];
}
