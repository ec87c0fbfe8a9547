import { textOf } from '@protocol/json';
import { recordsIn } from '@protocol/price/answer-sections';
import { readDisplayDateText } from '@app/core/formatting/date-text';
import { toNumber } from '../money/amounts';

const DAY_MS = 86_400_000;

/** The beginning of a day in UTC, in milliseconds, and a value. */
export type ChartPoint = readonly [timeMs: number, value: number];

/** The points of an answer's list. Records without a date are left out. */
export function chartPoints(list: unknown, field: string): readonly ChartPoint[] {
  return recordsIn<Readonly<Record<string, unknown>>>(list).flatMap(record => {
    const time = readDisplayDateText(textOf(record['date']), 0);
    return Number.isNaN(time) ? [] : [[time - (time % DAY_MS), toNumber(record[field])] as const];
  });
}
