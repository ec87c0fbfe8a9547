import { dateText } from '@app/widget-framework/grid/cell-texts';

/** As requests tell a day. */
export const WIRE_DATE = 'YYYYMMDD';
const DAY_MS = 86_400_000;

/** Whole days, the last one included. */
export interface DaySpan {
  readonly fromDate: Date;
  readonly toDate: Date;
}

export function lastDays(days: number, now: number): DaySpan {
  return { fromDate: new Date(now - days * DAY_MS), toDate: new Date(now) };
}

export function spanText({ fromDate, toDate }: DaySpan): string {
  return `${dateText(fromDate)} – ${dateText(toDate)}`;
}
