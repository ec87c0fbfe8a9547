import { ChartPeriod } from '@protocol/codes/market-data';
import { TimeIntervals } from '@app/config/time-intervals';
import { Candle } from '@app/stores/market-data/charts/candle';

const { MilliSecondPerDay } = TimeIntervals;
const DAYS_OF_WEEK = 7;
/** The epoch began on a Thursday. */
const FIRST_WEEKDAY = 4;
const SUNDAY = '7';

/** A candle as the chart draws it: `timestamp` in milliseconds, that of days at 00:00 UTC. */
export interface Bar {
  readonly timestamp: number;
  readonly open: number;
  readonly high: number;
  readonly low: number;
  readonly close: number;
  readonly volume: number;
}

export function toBar({ utcDateMills: timestamp, open, high, low, close, volume }: Candle): Bar {
  return { timestamp, open, high, low, close, volume };
}

/** Weeks and months are joined from days, and carry the first day on which there was trade. */
export function joinDays(days: readonly Bar[], frequency: ChartPeriod, weekStart: string): readonly Bar[] {
  const periodOf = frequency === ChartPeriod.OneWeek ? weekNumber(weekStart === SUNDAY ? 0 : 1) : monthNumber;
  const bars: Bar[] = [];
  for (const day of days) {
    const last = bars.at(-1);
    if (last && periodOf(last.timestamp) === periodOf(day.timestamp)) bars[bars.length - 1] = join(last, day);
    else bars.push(day);
  }
  return bars;
}

function join(bar: Bar, day: Bar): Bar {
  return {
    ...bar,
    high: Math.max(bar.high, day.high),
    low: Math.min(bar.low, day.low),
    close: day.close,
    volume: bar.volume + day.volume,
  };
}

function weekNumber(firstWeekday: number): (timeMs: number) => number {
  return timeMs => Math.floor((timeMs / MilliSecondPerDay + FIRST_WEEKDAY - firstWeekday) / DAYS_OF_WEEK);
}

function monthNumber(timeMs: number): number {
  const date = new Date(timeMs);
  return date.getUTCFullYear() * 12 + date.getUTCMonth();
}
