import { DayValueRecord } from '@protocol/price/records';
import { ChartPoint } from '@app/stores/trading/advanced-portfolio/chart-points';
import { tidyAmount } from '@app/stores/trading/money/amounts';

const DAY_MS = 86_400_000;

export interface ComparedReturns {
  readonly portfolio: readonly ChartPoint[];
  readonly index: readonly ChartPoint[];
}

/**
 * The returns of the days that both know, counted from the first of them: a portfolio that was opened during the period
 * must not be measured against what the index did before.
 */
export function compareReturns(
  portfolio: readonly DayValueRecord[],
  index: readonly DayValueRecord[],
): ComparedReturns {
  const indexByDay = new Map(index.map(({ date, value }) => [Number(date), Number(value)]));
  const common = portfolio.filter(({ date }) => indexByDay.has(Number(date)));
  return {
    portfolio: fromFirst(common.map(({ date, value }) => [Number(date), Number(value)])),
    index: fromFirst(common.map(({ date }) => [Number(date), indexByDay.get(Number(date)) ?? 0])),
  };
}

/** What an index gained or lost since a day, in per cent. */
export function returnSince(index: readonly DayValueRecord[], startMs: number): number {
  const days = index.filter(({ date }) => Number(date) * DAY_MS >= startMs);
  return fromFirst(days.map(({ date, value }) => [Number(date), Number(value)])).at(-1)?.[1] ?? 0;
}

function fromFirst(points: readonly (readonly [day: number, percentage: number])[]): readonly ChartPoint[] {
  const start = growth(points[0]?.[1] ?? 0);
  return points.map(([day, value]) => [day * DAY_MS, tidyAmount((growth(value) / start - 1) * 100)]);
}

function growth(percentage: number): number {
  return 1 + percentage / 100;
}
