import { Component, inject } from '@angular/core';
import { PageClock } from '@app/stores/market-data/price-helper/page-clock.service';
import { lastDays } from '@app/widget-framework/shared-controls/day-span';
import { analysisChoice } from '../analysis/analysis-choice';
import { periodLabel } from '../analysis/analysis-periods';
import { ReturnsCardComponent } from '../analysis/returns-card.component';
import { AdvancedPortfolioWidgetBaseDirective } from './advanced-portfolio-widget-base.directive';
import { compareAccounts } from './compared-accounts';
import { calendarPeriods, spanOf } from './periods';

const DAYS_OF_YEAR = 365;

/** The time-weighted return of the chosen cash account beside that of an index. */
@Component({
  selector: 'app-portfolio-performance-vs-benchmark',
  imports: [ReturnsCardComponent],
  template: `
    <app-returns-card
      [title]="texts.PORTFOLIO_PERF_VS_BENCHMARK"
      [returns]="compared.returns()"
      [portfolio]="texts.PER_PORTFOLIO_TWR"
      [benchmark]="choice.benchmark()"
      [answers]="compared.answers()"
      (retry)="compared.load()"
    />
  `,
  styles: ':host { display: flex; flex-direction: column; }',
})
export class PortfolioPerformanceVsBenchmarkComponent extends AdvancedPortfolioWidgetBaseDirective {
  private readonly clock = inject(PageClock);
  protected readonly choice = analysisChoice();
  protected readonly compared = compareAccounts(this.selectedCashAcc, this.choice.benchmark, () => {
    const label = periodLabel(this.choice.period());
    const choice = calendarPeriods.find(period => period.label === label);
    return {
      label,
      span: (choice && spanOf(choice, this.clock.today())) ?? lastDays(DAYS_OF_YEAR, this.clock.today()),
    };
  });
}
