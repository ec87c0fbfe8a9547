import { TimeIntervals } from '@app/config/time-intervals';

const MINUTE_MS = TimeIntervals.OneMinute;
const HOUR_MS = 60 * MINUTE_MS;
const DAY_MS = TimeIntervals.MilliSecondPerDay;
const MONTH_MS = 30 * DAY_MS;
const YEAR_MS = 365 * DAY_MS;

const years = { unitMs: YEAR_MS, limitMs: Infinity, key: 'YEAR' };

/** Ages up to `limitMs` are told in whole units of `unitMs`. */
const units = [
  { unitMs: MINUTE_MS, limitMs: HOUR_MS, key: 'MINUTE' },
  { unitMs: HOUR_MS, limitMs: DAY_MS, key: 'HOUR' },
  { unitMs: DAY_MS, limitMs: MONTH_MS, key: 'DAY' },
  { unitMs: MONTH_MS, limitMs: YEAR_MS, key: 'MONTH' },
];

/** An age in words, such as "5 minutes ago". */
export function ageText(ageMs: number, translate: (key: string) => string): string {
  if (ageMs <= MINUTE_MS) return translate('JUST_NOW');
  const { unitMs, key } = units.find(({ limitMs }) => ageMs <= limitMs) ?? years;
  const count = Math.round(ageMs / unitMs);
  return `${count} ${translate(count === 1 ? key : `${key}S`)} ${translate('AGO')}`;
}
