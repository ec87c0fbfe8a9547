import { Signal, computed, inject } from '@angular/core';
import { TradeRequests } from '@protocol/trade/requests';
import { PortfolioDataStore } from '@app/stores/trading/portfolio/portfolio-data-store';
import { DataState } from '@app/widget-framework/data-state/data-state';
import { DaySpan, wireDay } from '@app/widget-framework/shared-controls/day-span';
import { AnalysisChoice } from '../analysis/analysis-choice';
import { ComparedReturns, compareReturns } from '../analysis/compared-returns';
import { followIndex } from '../analysis/follow-index';
import { followReport } from '../analysis/follow-report';
import { PeriodChoice, dayOfReport } from './periods';

/** As the trade back end tells kinds of periods; all others are days that somebody has chosen. */
const dateTypes: Readonly<Partial<Record<PeriodChoice['label'], number>>> = {
  PERIOD_1_MONTH: 1,
  PERIOD_3_MONTHS: 2,
  PERIOD_YEAR_TO_DATE: 3,
  PERIOD_6_MONTHS: 4,
};
const CHOSEN_DAYS = 6;

interface ComparedPeriod {
  readonly label: PeriodChoice['label'];
  readonly span: DaySpan;
}

export interface ComparedAccounts {
  readonly returns: Signal<ComparedReturns>;
  /** Of the answers from which the returns are made. */
  readonly answers: Signal<readonly DataState[]>;
  readonly load: () => void;
}

/** The time-weighted return of a cash account, or of all, beside that of an index. To be called in a field initialiser. */
export function compareAccounts(
  account: () => string,
  benchmark: AnalysisChoice['benchmark'],
  period: () => ComparedPeriod,
): ComparedAccounts {
  const portfolioDataStore = inject(PortfolioDataStore);
  const report = followReport(TradeRequests.PortfolioPerformanceVsBenchmark, () => {
    const { label, span } = period();
    return [
      {
        startDate: dayOfReport(span.fromDate),
        endDate: dayOfReport(span.toDate),
        dateType: dateTypes[label] ?? CHOSEN_DAYS,
        cashAccountNumber: account(),
      },
    ];
  });
  const days = () => {
    const { fromDate, toDate } = period().span;
    return [wireDay(fromDate), wireDay(toDate)] as const;
  };
  const index = followIndex({ benchmark, period: days });
  return {
    returns: computed(() => compareReturns(portfolioDataStore.perfomanceChartDataListTrade, index.days())),
    answers: computed(() => [report.state(), index.state()]),
    load: () => {
      report.load();
      index.load();
    },
  };
}
