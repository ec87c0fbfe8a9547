import { SymbolPair } from '@protocol/price/symbol-key';
import { symbolKey } from '@protocol/price/symbol-key';
import { writeDate } from '@app/core/formatting/date-pattern';
import { ResearchQuestion } from '@app/stores/market-data/research/research-data-store';
import { DaySpan } from '@app/widget-framework/shared-controls/day-span';
import { CategoryEntry, allOf, categoryTerm } from './category-choice';

export const ALL_MARKETS = '*';

const MONTHS = 3;
const PATTERN = 'YYYYMMDDHHmmss';

export interface ReportFilter {
  /** Undefined: the usual days, whenever somebody searches. */
  readonly span?: DaySpan | undefined;
  /** Undefined: all, also those that are added one day. */
  readonly categories?: readonly string[] | undefined;
  readonly exchange: string;
  readonly symbol?: SymbolPair | undefined;
}

/** The usual days, on everything. */
export const firstFilter: ReportFilter = { exchange: ALL_MARKETS };

/** The last three months. */
export function usualDays(now: number): DaySpan {
  const fromDate = new Date(now);
  fromDate.setMonth(fromDate.getMonth() - MONTHS);
  return { fromDate, toDate: new Date(now) };
}

/** Who has come back to the usual days has chosen none: tomorrow they are others. */
export function withoutUsualDays({ span, ...choices }: ReportFilter, now: number): ReportFilter {
  const usual = usualDays(now);
  const isUsual = (['fromDate', 'toDate'] as const).every(
    day => span?.[day].toDateString() === usual[day].toDateString(),
  );
  return isUsual ? choices : { ...choices, span };
}

/** A symbol counts in place of the markets. Days are whole, or what comes later today would be missing. */
export function reportQuestion(
  { span, categories, exchange, symbol }: ReportFilter,
  entries: readonly CategoryEntry[],
  markets: readonly string[],
  now: number,
): ResearchQuestion {
  const { fromDate, toDate } = span ?? usualDays(now);
  const from = new Date(fromDate).setHours(0, 0, 0, 0);
  const to = new Date(toDate).setHours(23, 59, 59, 0);
  return {
    SD: writeDate(from, PATTERN),
    ED: writeDate(to, PATTERN),
    ...categoryTerm(entries, categories ?? allOf(entries)),
    ...(symbol ? { SYM: [symbolKey(...symbol)] } : { EXG: exchange === ALL_MARKETS ? markets : [exchange] }),
  };
}
