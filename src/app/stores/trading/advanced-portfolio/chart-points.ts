import { recordsIn } from '@protocol/price/answer-sections';
import { readDate } from '@app/core/formatting/date-pattern';
import { toNumber } from '../money/amounts';

/** The beginning of a day in UTC, in milliseconds, and a value. */
export type ChartPoint = readonly [timeMs: number, value: number];

/** The points of an answer's list. Records without a date are left out. */
export function chartPoints(list: unknown, field: string): readonly ChartPoint[] {
  return recordsIn<Readonly<Record<string, unknown>>>(list).flatMap(record => {
    const time = readDate(String(record['date']), 'YYYYMMDD');
    return Number.isNaN(time) ? [] : [[time, toNumber(record[field])] as const];
  });
}
