import { TimeIntervals } from '@app/config/time-intervals';

const { MinutesToHour, MilliSecondPerDay, OneMinute } = TimeIntervals;

export interface TimeLeft {
  readonly hours: number;
  readonly minutes: number;
}

/** How long it takes until a time of day ("HHmm" in UTC); one that has passed is tomorrow's. */
export function timeUntil(time: string, now: number): TimeLeft {
  const target = (Number(time.slice(0, 2)) * MinutesToHour + Number(time.slice(2, 4))) * OneMinute;
  const today = now % MilliSecondPerDay;
  const left = target < today ? target + MilliSecondPerDay - today : target - today;
  const total = Math.round(left / OneMinute);
  return { hours: Math.floor(total / MinutesToHour), minutes: total % MinutesToHour };
}
