import { monthsLater } from '@protocol/months';

const DAY_MS = 86_400_000;

/** Months back from today by the code of a period; the year to date and weeks are counted apart. */
const months: ReadonlyMap<unknown, number> = new Map([
  ['1MO', 1],
  ['3MO', 3],
  ['6MO', 6],
  ['6MN', 6],
  ['1YR', 12],
  ['1Y', 12],
  ['2YR', 24],
]);
const DEFAULT_MONTHS = 3;

/** First day of a period that ends today, as its midnight in UTC. */
export function periodStart(period: unknown, today: number): number {
  if (period === 'YTD' || period === 'YT') return Date.UTC(new Date(today).getUTCFullYear(), 0, 1);
  if (period === '1W' || period === '1WK') return today - 7 * DAY_MS;
  return monthsLater(today, -(months.get(period) ?? DEFAULT_MONTHS));
}
