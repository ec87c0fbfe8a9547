import { writeDate } from './date-pattern';
import { readDisplayDateText } from './date-text';

const DAY_MS = 86_400_000;

/** A date object, milliseconds since the epoch, or a text of a back end. */
export type DateInput = Date | number | string;

/** The words for one and for several of a unit, in the user's language. */
export type UnitWords = readonly [one: string, several: string];

export function toTime(date: DateInput): number {
  return typeof date === 'string' ? readDisplayDateText(date, 0) : Number(date);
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

/** Amounts with their units, such as "2 years 1 month"; what is zero is left out unless everything is. */
export function describeAmounts(
  amounts: readonly (readonly [amount: number, words: UnitWords])[],
  isArabic = false,
): string {
  const isSeveral = isArabic ? isSeveralInArabic : (amount: number) => Math.abs(amount) !== 1;
  const texts = amounts.map(([amount, [one, several]]) => `${amount} ${isSeveral(amount) ? several : one}`);
  const shown = texts.filter((_, index) => amounts[index]?.[0] !== 0);
  return shown.length ? shown.join(isArabic ? ' و' : ' ') : (texts.at(-1) ?? '');
}

/** Three to ten days are "أيام"; from eleven on it is the word for one again. */
function isSeveralInArabic(amount: number): boolean {
  const rest = Math.abs(amount) % 100;
  return rest >= 3 && rest <= 10;
}

function isEarlierInMonth(one: Date, other: Date): boolean {
  const timeInMonth = (date: Date) => date.getTime() - Date.UTC(date.getUTCFullYear(), date.getUTCMonth());
  return timeInMonth(one) < timeInMonth(other);
}
