/*
 * Brings together two answers for the chosen period, the report of all portfolios and the days of
 * an index, and hands them to the returns card as one compared pair. The portfolio's figures are
 * read from the portfolio store; of the report itself only the state is used. Because either
 * answer can fail, the card is given both states, and its retry asks for both again.
 */
import { Component, computed, inject } from '@angular/core';
import { TradeRequests } from '@protocol/trade/requests';
import { injectTexts } from '@app/core/localization/inject-texts';
import { PortfolioDataStore } from '@app/stores/trading/portfolio/portfolio-data-store';
import { analysisChoice } from './analysis-choice';
import { compareReturns } from './compared-returns';
import { followIndex } from './follow-index';
import { followReport } from './follow-report';
import { ReturnsCardComponent } from './returns-card.component';

/** What all portfolios have gained or lost since the beginning of a period, beside an index. */
@Component({
  selector: 'app-portfolio-performance-chart',
  imports: [ReturnsCardComponent],
  template: `
    <app-returns-card
      [title]="texts.PERFORMANCE_CHART"
      [explanation]="texts.PERF_CHART_TOOLTIP"
      [returns]="returns()"
      [portfolio]="texts.ALL_PORTFOLIO"
      [benchmark]="choice.benchmark()"
      [answers]="[report.state(), index.state()]"
      (retry)="load()"
    />
  `,
  styles: ':host { display: flex; flex-direction: column; }',
})
export class PortfolioPerformanceChartComponent {
  private readonly portfolioDataStore = inject(PortfolioDataStore);
  protected readonly choice = analysisChoice();
  protected readonly texts = injectTexts();

  /**
   * The parameters are given as a function, so that the period is read whenever they are needed
   * and not just once at construction.
   */
  protected readonly report = followReport(TradeRequests.PerformanceChart, () => [
    { decimalPlaces: 2, period: this.choice.period() },
  ]);
  protected readonly index = followIndex(this.choice);
  protected readonly returns = computed(() =>
    compareReturns(this.portfolioDataStore.perfomanceChartDataList, this.index.days()),
  );

  protected load(): void {
    this.report.load();
    this.index.load();
  }
}
