import { DayValueRecord } from '@protocol/price/records';
import { ChartPoint } from '@app/stores/trading/advanced-portfolio/chart-points';
import { tidyAmount } from '@app/stores/trading/money/amounts';
import { DataState, shownState } from '@app/widget-framework/data-state/data-state';

const DAY_MS = 86_400_000;

export interface ComparedReturns {
  readonly portfolio: readonly ChartPoint[];
  readonly index: readonly ChartPoint[];
}

/**
 * The returns of the days that both know. Those of the portfolio stay as they were told; the index begins with it: one that
 * was opened during the period must not be measured against what the index did before. After its last day the index stands
 * still: while its market has not opened yet, the portfolio may have moved.
 */
export function compareReturns(
  portfolio: readonly DayValueRecord[],
  index: readonly DayValueRecord[],
): ComparedReturns {
  const own = portfolio.map(dayOf);
  const known = new Set(index.map(dayOf));
  const [first] = own;
  if (first === undefined || !own.some(day => known.has(day))) return { portfolio: [], index: [] };
  const later = own.filter(day => day > Math.max(...known));
  const common = new Set([...own.filter(day => known.has(day)), ...later]);
  const lineOf = (values: readonly DayValueRecord[]): readonly ChartPoint[] => [
    [(first - 1) * DAY_MS, 0],
    ...returnsFrom(first, values).filter(([time]) => common.has(time / DAY_MS)),
  ];
  const { value: latest = 0 } = index.at(-1) ?? {};
  return { portfolio: lineOf(portfolio), index: lineOf([...index, ...later.map(date => ({ date, value: latest }))]) };
}

/** Where the returns stand, which are made from several answers: the first that is missing tells why. */
export function stateOfReturns({ portfolio }: ComparedReturns, answers: readonly DataState[]): DataState {
  const missing = answers.find(state => shownState(state) !== 'there');
  return missing ?? (portfolio.length ? 'there' : 'none');
}

/** What an index gained or lost from the beginning of a day, in per cent. */
export function returnSince(index: readonly DayValueRecord[], startMs: number): number {
  return returnsFrom(Math.floor(startMs / DAY_MS), index).at(-1)?.[1] ?? 0;
}

/** Values count from the beginning of their period, so before its first day there was no return. */
function returnsFrom(first: number, values: readonly DayValueRecord[]): readonly ChartPoint[] {
  const before = growth(values.findLast(value => dayOf(value) < first));
  return values
    .filter(value => dayOf(value) >= first)
    .map(value => [dayOf(value) * DAY_MS, tidyAmount((growth(value) / before - 1) * 100)]);
}

function dayOf({ date }: DayValueRecord): number {
  return Number(date);
}

function growth(day: DayValueRecord | undefined): number {
  return 1 + Number(day?.value ?? 0) / 100;
}
