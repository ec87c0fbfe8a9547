import { wallTime, writeDate } from './date-pattern';
import { readDisplayDateText } from './date-text';

const DAY_MS = 86_400_000;
const LONG_UNIT = { style: 'unit', unitDisplay: 'long', useGrouping: false } as const;

/** A day by the clock of the device, milliseconds since the epoch, or a text of a back end. */
export type DateInput = Date | number | string;

export type Amount = readonly [amount: number, unit: 'year' | 'month' | 'day' | 'hour'];

/** In UTC the day is the same, wherever the device is. */
export function toTime(date: DateInput): number {
  if (date instanceof Date) return wallTime(date);
  return typeof date === 'string' ? readDisplayDateText(date, 0) : date;
}

/** Midnight by the clock of the device. */
export function startOfDay(date: Date): Date {
  return new Date(date.getFullYear(), date.getMonth(), date.getDate());
}

/** Where a period ends that lasts until now: a device may be slow by hours, and the newest must not be missing. */
export function endOfPresent(now: number): number {
  return now + DAY_MS;
}

/** Whole days from one date to the other. */
export function daysBetween(from: DateInput, to: DateInput): number {
  return Math.trunc((toTime(to) - toTime(from)) / DAY_MS);
}

/** Whole months between two dates, whichever comes first. */
export function monthsBetween(one: DateInput, other: DateInput): number {
  const [from, to] = [toTime(one), toTime(other)].sort((a, b) => a - b).map(time => new Date(time)) as [Date, Date];
  const months = (to.getUTCFullYear() - from.getUTCFullYear()) * 12 + to.getUTCMonth() - from.getUTCMonth();
  return isEarlierInMonth(to, from) ? months - 1 : months;
}

/** The same time so many months earlier, on the month's last day where the day doesn't exist. */
export function monthsBefore(time: number, months: number): number {
  const date = new Date(time);
  const day = date.getUTCDate();
  date.setUTCMonth(date.getUTCMonth() - months);
  if (date.getUTCDate() !== day) date.setUTCDate(0);
  return date.getTime();
}

/** That of a date, as "YYYYMMDDHHmm". */
export function subMonthsFromDate(text: string, months: number): string {
  return writeDate(monthsBefore(toTime(text), months), 'YYYYMMDDHHmm');
}

/**
 * Amounts with their units, such as "2 years 1 month"; what is zero is left out unless everything is. In Arabic the word
 * depends on the number, and two of a unit are one word.
 */
export function describeAmounts(amounts: readonly Amount[], languageCode: string): string {
  const language = languageCode.toLowerCase();
  const shown = amounts.filter(([amount]) => amount !== 0);
  const texts = (shown.length ? shown : amounts.slice(-1)).map(([amount, unit]) =>
    new Intl.NumberFormat(`${language}-u-nu-latn`, { ...LONG_UNIT, unit }).format(amount),
  );
  return texts.join(language === 'ar' ? ' و' : ' ');
}

function isEarlierInMonth(one: Date, other: Date): boolean {
  const timeInMonth = (date: Date) => date.getTime() - Date.UTC(date.getUTCFullYear(), date.getUTCMonth());
  return timeInMonth(one) < timeInMonth(other);
}
