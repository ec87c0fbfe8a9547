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
  readonly span: DaySpan;
  /** Undefined: all, also those that are added one day. */
  readonly categories?: readonly string[] | undefined;
  readonly exchange: string;
  readonly symbol?: SymbolPair | undefined;
}

/** The reports of the last three months, on everything. */
export function firstFilter(now: number): ReportFilter {
  const fromDate = new Date(now);
  fromDate.setMonth(fromDate.getMonth() - MONTHS);
  return { span: { fromDate, toDate: new Date(now) }, exchange: ALL_MARKETS };
}

/** A symbol counts in place of the markets. Days are whole, or what comes later today would be missing. */
export function reportQuestion(
  { span: { fromDate, toDate }, categories, exchange, symbol }: ReportFilter,
  entries: readonly CategoryEntry[],
  markets: readonly string[],
): ResearchQuestion {
  const from = new Date(fromDate).setHours(0, 0, 0, 0);
  const to = new Date(toDate).setHours(23, 59, 59, 0);
  return {
    SD: writeDate(from, PATTERN),
    ED: writeDate(to, PATTERN),
    ...categoryTerm(entries, categories ?? allOf(entries)),
    ...(symbol ? { SYM: [symbolKey(...symbol)] } : { EXG: exchange === ALL_MARKETS ? markets : [exchange] }),
  };
}
