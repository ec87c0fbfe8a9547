import { TimeZoneRecord } from '../master-data/segment-records';

/** What an exchange says of its own time. */
export interface ExchangeTime {
  readonly timeZoneId: string;
  /** Minutes, for a zone that the reference data doesn't know. */
  readonly timeZoneOffset: number;
}

const DATE_LENGTH = 8;
const SHORT_DATE_LENGTH = 6;

/** Minutes between UTC and the exchange's time on a day. Dates are texts, "YYYYMMDD". */
export function timeZoneOffset(
  date: string,
  today: string,
  exchange: ExchangeTime,
  zone: TimeZoneRecord | undefined,
): number {
  if (!zone) return exchange.timeZoneOffset;
  const day = date.length === SHORT_DATE_LENGTH ? monthAndDay(today) : monthAndDay(date);
  const isSummer = day !== undefined && isWithin(day, monthAndDay(zone.startDate), monthAndDay(zone.endDate));
  return zone.offsetMin + (isSummer ? (zone.adjustOffsetMin ?? 0) : 0);
}

/** The summer of southern exchanges begins in one year and ends in the next. */
function isWithin(day: number, start: number | undefined, end: number | undefined): boolean {
  if (start === undefined || end === undefined) return false;
  return start <= end ? start <= day && day <= end : start <= day || day <= end;
}

function monthAndDay(date: string | null | undefined): number | undefined {
  return date?.length === DATE_LENGTH ? Number(date.slice(4)) : undefined;
}

const MINUTES_OF_DAY = 24 * 60;

/** A time of day, "HHmmss" in UTC, on a clock that is so many minutes ahead: "12:41:07". */
export function clockText(time: string, offsetMin: number): string {
  const [, hours, minutes, seconds] = /^(\d\d)(\d\d)(\d\d)$/.exec(time) ?? [];
  if (!seconds) return '';
  const shown = Number(hours) * 60 + Number(minutes) + offsetMin;
  const ofDay = ((shown % MINUTES_OF_DAY) + MINUTES_OF_DAY) % MINUTES_OF_DAY;
  const twoDigits = (part: number) => String(part).padStart(2, '0');
  return `${twoDigits(Math.floor(ofDay / 60))}:${twoDigits(ofDay % 60)}:${seconds}`;
}
