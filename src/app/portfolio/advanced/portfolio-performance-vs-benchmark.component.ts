import { Component, computed, inject } from '@angular/core';
import { TradeRequests } from '@protocol/trade/requests';
import { dateTimeFormats } from '@app/config/date-time-formats';
import { writeLocalDate } from '@app/core/formatting/date-pattern';
import { CLOCK } from '@app/core/platform/browser';
import { analysisChoice } from '../analysis/analysis-choice';
import { periodLabel } from '../analysis/analysis-periods';
import { compareReturns } from '../analysis/compared-returns';
import { followIndex } from '../analysis/follow-index';
import { followReport } from '../analysis/follow-report';
import { ReturnsCardComponent } from '../analysis/returns-card.component';
import { AdvancedPortfolioWidgetBaseDirective } from './advanced-portfolio-widget-base.directive';
import { calendarPeriods, spanOf } from './periods';

/** As the trade back end tells kinds of periods; all others are days that somebody has chosen. */
const dateTypes: Readonly<Record<string, number>> = { '1MO': 1, '3MO': 2, YTD: 3, '6MO': 4 };
const CHOSEN_DAYS = 6;

/** The time-weighted return of the chosen cash account beside that of an index. */
@Component({
  selector: 'app-portfolio-performance-vs-benchmark',
  imports: [ReturnsCardComponent],
  template: `
    <app-returns-card
      [title]="texts.PORTFOLIO_PERF_VS_BENCHMARK"
      [returns]="returns()"
      [portfolio]="texts.PER_PORTFOLIO_TWR"
      [benchmark]="choice.benchmark()"
      [answers]="[report.state(), index.state()]"
      (retry)="requestPerformanceChartData()"
    />
  `,
  styles: ':host { display: flex; flex-direction: column; }',
})
export class PortfolioPerformanceVsBenchmarkComponent extends AdvancedPortfolioWidgetBaseDirective {
  private readonly clock = inject(CLOCK);
  protected readonly choice = analysisChoice();

  protected readonly report = followReport(TradeRequests.PortfolioPerformanceVsBenchmark, () => [
    { ...this.period(), cashAccountNumber: this.selectedCashAcc() },
  ]);
  protected readonly index = followIndex(this.choice);
  protected readonly returns = computed(() =>
    compareReturns(this.portfolioDataStore.perfomanceChartDataListTrade, this.index.days()),
  );

  requestPerformanceChartData(): void {
    this.report.load();
    this.index.load();
  }

  private period() {
    const code = this.choice.period();
    const choice = calendarPeriods.find(({ label }) => label === periodLabel(code));
    const span = choice && spanOf(choice, this.clock.now());
    const dayOf = (day: Date | undefined) => (day ? writeLocalDate(day, dateTimeFormats.portfolioDateFormatEx) : '');
    return { startDate: dayOf(span?.fromDate), endDate: dayOf(span?.toDate), dateType: dateTypes[code] ?? CHOSEN_DAYS };
  }
}
