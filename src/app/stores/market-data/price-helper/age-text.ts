import { TimeIntervals } from '@app/config/time-intervals';

const MINUTE_MS = TimeIntervals.OneMinute;
const HOUR_MS = 60 * MINUTE_MS;
const DAY_MS = TimeIntervals.MilliSecondPerDay;
const MONTH_MS = 30 * DAY_MS;
const YEAR_MS = 365 * DAY_MS;

const years = { unitMs: YEAR_MS, limitMs: Infinity, unit: 'year' } as const;

/** Ages up to `limitMs` are told in whole units of `unitMs`. */
const units = [
  { unitMs: MINUTE_MS, limitMs: HOUR_MS, unit: 'minute' },
  { unitMs: HOUR_MS, limitMs: DAY_MS, unit: 'hour' },
  { unitMs: DAY_MS, limitMs: MONTH_MS, unit: 'day' },
  { unitMs: MONTH_MS, limitMs: YEAR_MS, unit: 'month' },
] as const;

/** An age in words, such as "5 minutes ago". In Arabic the word for the unit depends on the number in many ways. */
export function ageText(ageMs: number, languageCode: string, justNow: string): string {
  if (ageMs <= MINUTE_MS) return justNow;
  const { unitMs, unit } = units.find(({ limitMs }) => ageMs <= limitMs) ?? years;
  const words = new Intl.RelativeTimeFormat(`${languageCode.toLowerCase()}-u-nu-latn`);
  return words.format(-Math.round(ageMs / unitMs), unit);
}
