import { BondHistoryPoint } from '@protocol/price/store-records';
import { monthsBefore } from '@app/core/formatting/date-difference';
import { roundNumber } from '@app/core/formatting/number-text';
import { TranslationKey } from '@app/core/localization/translations';

const DECIMALS = 2;
const MINUTE_MS = 60_000;
const DAY_MS = 86_400_000;
const DAYS_PER_MONTH = 365 / 12;

export interface HistoryRange {
  readonly name: TranslationKey;
  /** Infinity for all that there is. */
  readonly months: number;
}

export const historyRanges: readonly HistoryRange[] = [
  { name: 'RANGE_3M', months: 3 },
  { name: 'RANGE_6M', months: 6 },
  { name: 'RANGE_1Y', months: 12 },
  { name: 'RANGE_3Y', months: 36 },
  { name: 'RANGE_5Y', months: 60 },
  { name: 'ALL', months: Infinity },
];

/** A time in milliseconds with the price or the yield. */
type HistoryValue = readonly [time: number, value: number];

/** What lies within so many months before the last day, oldest first. */
export function historyWithin(points: readonly BondHistoryPoint[], months: number): readonly HistoryValue[] {
  const values = points.map(({ date, value }): HistoryValue => [
    date * MINUTE_MS,
    Number(roundNumber(value, DECIMALS)),
  ]);
  const last = values.at(-1);
  if (!last || !Number.isFinite(months)) return values;
  const start = monthsBefore(last[0], months);
  return values.filter(([time]) => time > start);
}

/** A range longer than the history shows no more than all of it does; the shortest one is always there. */
export function isRangeOffered(points: readonly BondHistoryPoint[], { months }: HistoryRange): boolean {
  const [first, last] = [points[0], points.at(-1)];
  if (months === historyRanges[0]?.months || !Number.isFinite(months)) return true;
  const days = first && last ? ((last.date - first.date) * MINUTE_MS) / DAY_MS : 0;
  return days >= Math.floor(months * DAYS_PER_MONTH);
}
