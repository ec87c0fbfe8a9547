import { readDate } from './date-pattern';

/** The back ends write dates in many forms; their length tells which. */
const COMMON_PATTERNS: Readonly<Record<number, string>> = {
  6: 'HHmmss',
  8: 'YYYYMMDD',
  12: 'YYYYMMDDHHmm',
  14: 'YYYYMMDDHHmmss',
  17: 'DD MMM YYYY HH:mm',
  19: 'YYYY-MM-DD HH:mm:ss',
};
const COMMON_ISO_LENGTHS = [20, 29];

const DISPLAY_PATTERNS: Readonly<Record<number, string>> = {
  ...COMMON_PATTERNS,
  9: 'DD MMM YY',
  10: 'DDMMYYYY',
  11: 'DD-MMM-YYYY',
};
const DISPLAY_ISO_LENGTHS = [...COMMON_ISO_LENGTHS, 24];

/** The moment that a text of a back end means, read in UTC; NaN when it has none of the common forms. */
export function readDateText(text: string, now: number): number {
  return read(text, now, COMMON_PATTERNS, COMMON_ISO_LENGTHS);
}

/** The same, also for the forms that occur only in texts for display. */
export function readDisplayDateText(text: string, now: number): number {
  const isCalendarDate = /^\d{4}-\d{2}-\d{2}$/.test(text);
  return isCalendarDate ? readDate(text, 'YYYY-MM-DD') : read(text, now, DISPLAY_PATTERNS, DISPLAY_ISO_LENGTHS);
}

function read(text: string, now: number, patterns: Readonly<Record<number, string>>, isoLengths: number[]): number {
  // Leading zeros of a time get lost when a back end writes it as a number.
  const complete = text.length >= 3 && text.length <= 5 ? text.padStart(6, '0') : text;
  const pattern = patterns[complete.length];
  if (pattern) return readDate(complete, pattern, now);
  return isoLengths.includes(text.length) ? Date.parse(text.replace(/([+-]\d\d)(\d\d)$/, '$1:$2')) : NaN;
}

/** Zone offsets come in hours or in minutes; no zone is 16 hours away. */
export function offsetMs(offset: number): number {
  const minutes = Math.abs(offset) < 16 ? offset * 60 : offset;
  return minutes * 60_000;
}
