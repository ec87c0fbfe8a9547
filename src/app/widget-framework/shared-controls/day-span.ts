import { writeLocalDate } from '@app/core/formatting/date-pattern';
import { isolate } from '@app/core/formatting/isolate';
import { dateText } from '@app/widget-framework/texts/cell-texts';

/** Whole days, the last one included. */
export interface DaySpan {
  readonly fromDate: Date;
  readonly toDate: Date;
}

export function lastDays(days: number, now: number): DaySpan {
  return { fromDate: dayAfter(-days, now), toDate: new Date(now) };
}

export function nextDays(days: number, now: number): DaySpan {
  return { fromDate: new Date(now), toDate: dayAfter(days, now) };
}

/** As requests tell a day that the customer has chosen. */
export function wireDay(day: Date): string {
  return writeLocalDate(day, 'YYYYMMDD');
}

/** Begins where the line does: in Arabic text the first day stands on the right. */
export function spanText({ fromDate, toDate }: DaySpan): string {
  return [fromDate, toDate].map(day => isolate(dateText(wireDay(day)))).join(' – ');
}

/** By the calendar, not by hours: some nights are longer or shorter. */
function dayAfter(days: number, now: number): Date {
  const day = new Date(now);
  day.setDate(day.getDate() + days);
  return day;
}
