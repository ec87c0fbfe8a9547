const MONTHS = ['Jan', 'Feb', 'Mar', 'Apr', 'May', 'Jun', 'Jul', 'Aug', 'Sep', 'Oct', 'Nov', 'Dec'];
const TOKEN = /YYYY|YY|MMM|MM|DD|HH|hh|mm|ss/g;
const MINUTE_MS = 60_000;
const INVALID_DATE = 'Invalid date';

type Writer = (date: Date, months: readonly string[]) => string;

const twoDigits = (value: number) => String(value).padStart(2, '0');

const hours: Writer = date => twoDigits(date.getUTCHours());

const writers: Readonly<Record<string, Writer>> = {
  YYYY: date => String(date.getUTCFullYear()).padStart(4, '0'),
  YY: date => twoDigits(date.getUTCFullYear() % 100),
  MMM: (date, months) => months[date.getUTCMonth()] ?? '',
  MM: date => twoDigits(date.getUTCMonth() + 1),
  DD: date => twoDigits(date.getUTCDate()),
  HH: hours,
  hh: hours, // no pattern in use says whether it is morning, so 12 hours would not do
  mm: date => twoDigits(date.getUTCMinutes()),
  ss: date => twoDigits(date.getUTCSeconds()),
};

/** Writes a moment in UTC in a pattern such as "DD MMM YYYY HH:mm". Back ends and names take the English months. */
export function writeDate(timeMs: number, pattern: string, months: readonly string[] = MONTHS): string {
  const date = new Date(timeMs);
  if (Number.isNaN(date.getTime())) return INVALID_DATE;
  return pattern.replace(TOKEN, token => writers[token]?.(date, months) ?? token);
}

/** The same by the clock of the device: a day of the customer's calendar may still be the one before in UTC. */
export function writeLocalDate(date: Date, pattern: string): string {
  return writeDate(wallTime(date), pattern);
}

/** The moment at which clocks in UTC show what the device's clock shows at this one. */
export function wallTime(date: Date): number {
  return date.getTime() - date.getTimezoneOffset() * MINUTE_MS;
}

/** What a token looks like in a text that is read. */
const DIGITS: Readonly<Record<string, string>> = { YYYY: '(\\d{4})', MMM: '([A-Za-z]{3})' };
const TWO_DIGITS = '(\\d{2})';

interface Reader {
  readonly tokens: readonly string[];
  readonly expression: RegExp;
}

const readers = new Map<string, Reader>();

/**
 * Reads a text in UTC, as milliseconds since the epoch; NaN when it is no date. Signs between the parts don't matter,
 * and parts that are missing at the end count as their least value. A time alone belongs to the day of `today`.
 */
export function readDate(text: string, pattern: string, today = 0): number {
  let reader = readers.get(pattern);
  if (!reader) readers.set(pattern, (reader = createReader(pattern)));
  const found = reader.expression.exec(text);
  if (!found) return NaN;
  const parts = Object.fromEntries(reader.tokens.map((token, index) => [token, found[index + 1]]));
  return toTime(parts, new Date(today));
}

/** Each part may only follow the one before. */
function createReader(pattern: string): Reader {
  const tokens = pattern.match(TOKEN) ?? [];
  const [first = '', ...others] = tokens.map(token => DIGITS[token] ?? TWO_DIGITS);
  const rest = others.reduceRight((following, part) => `(?:[^0-9A-Za-z]*T?${part}${following})?`, '');
  return { tokens, expression: new RegExp(`^\\s*${first}${rest}\\s*$`) };
}

function toTime(parts: Readonly<Record<string, string | undefined>>, today: Date): number {
  const hasDate = 'YYYY' in parts || 'YY' in parts;
  const year = parts['YYYY'] ?? (parts['YY'] && `20${parts['YY']}`) ?? today.getUTCFullYear();
  const monthName = parts['MMM']?.toLowerCase();
  const month = monthName ? MONTHS.findIndex(name => name.toLowerCase() === monthName) + 1 : parts['MM'];
  const fields = hasDate ? [year, month ?? 1, parts['DD'] ?? 1] : [year, today.getUTCMonth() + 1, today.getUTCDate()];
  return utcTime([...fields, parts['HH'] ?? parts['hh'] ?? 0, parts['mm'] ?? 0, parts['ss'] ?? 0].map(Number));
}

/** NaN for a date that no calendar has, such as 31 February. */
function utcTime([year = 0, month = 0, day = 0, hours = 0, minutes = 0, seconds = 0]: readonly number[]): number {
  const time = Date.UTC(year, month - 1, day, hours, minutes, seconds);
  const date = new Date(time);
  const exists = date.getUTCMonth() === month - 1 && date.getUTCDate() === day && minutes < 60 && seconds < 60;
  return exists ? time : NaN;
}
