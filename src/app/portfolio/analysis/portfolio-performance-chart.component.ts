import { Component, computed, inject } from '@angular/core';
import { TradeRequests } from '@protocol/trade/requests';
import { conditionalClasses } from '@app/core/formatting/number-display';
import { formatPercentageValue, formatSigned } from '@app/core/formatting/number-text';
import { injectTexts } from '@app/core/localization/inject-texts';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { PortfolioDataStore } from '@app/stores/trading/portfolio/portfolio-data-store';
import { ChartOptions } from '@app/widget-framework/charts/chart-options';
import { ChartComponent } from '@app/widget-framework/charts/chart.component';
import { shownState } from '@app/widget-framework/data-state/data-state';
import { AnalysisCardComponent } from './analysis-card.component';
import { analysisChoice } from './analysis-choice';
import { ComparedReturns, compareReturns } from './compared-returns';
import { followIndex } from './follow-index';
import { followReport } from './follow-report';

const { PerformanceChart } = TradeRequests;

/** What all portfolios have gained or lost since the beginning of a period, beside an index. */
@Component({
  selector: 'app-portfolio-performance-chart',
  imports: [AnalysisCardComponent, ChartComponent],
  template: `
    <app-analysis-card
      [title]="texts.PERFORMANCE_CHART"
      [explanation]="texts.PERF_CHART_TOOLTIP"
      [hasSettings]="true"
      [state]="state()"
      (retry)="load()"
    >
      <ng-template>
        <app-chart [options]="chartOptions()" [label]="texts.PERFORMANCE_CHART" />
        <dl class="legend">
          @for (line of legend(); track line.name) {
            <div>
              <dt><i [style.background]="line.colour"></i>{{ line.name }}</dt>
              <dd class="num" [class]="line.sign">{{ line.value }}</dd>
            </div>
          }
        </dl>
      </ng-template>
    </app-analysis-card>
  `,
  styleUrl: './portfolio-performance-chart.component.scss',
})
export class PortfolioPerformanceChartComponent {
  private readonly portfolioDataStore = inject(PortfolioDataStore);
  private readonly priceHelperService = inject(PriceHelperService);
  private readonly choice = analysisChoice();
  protected readonly texts = injectTexts();

  private readonly report = followReport(PerformanceChart, () => [{ decimalPlaces: 2, period: this.choice.period() }]);
  private readonly index = followIndex(this.choice);
  private readonly returns = computed(() =>
    compareReturns(this.portfolioDataStore.perfomanceChartDataList, this.index.days()),
  );
  protected readonly state = computed(() => {
    const missing = [this.report.state(), this.index.state()].find(state => shownState(state) !== 'there');
    return missing ?? (this.returns().portfolio.length ? 'there' : 'none');
  });

  private readonly names = computed(() => ({
    portfolio: this.texts.ALL_PORTFOLIO,
    index: this.priceHelperService.getDisplaySymbolExchangeCode(...this.choice.benchmark()),
  }));
  protected readonly chartOptions = computed(() => returnLines(this.returns(), this.names()));
  protected readonly legend = computed(() => {
    const { portfolio, index } = this.returns();
    const line = (name: string, colour: string, last = 0) => ({
      name,
      colour,
      value: `${formatSigned(last, 2)}%`,
      sign: conditionalClasses(last, 'green-text', 'red-text', 'blue-text'),
    });
    return [
      line(this.names().portfolio, 'var(--ch-portfolio)', portfolio.at(-1)?.[1]),
      line(this.names().index, 'var(--ch-benchmark)', index.at(-1)?.[1]),
    ];
  });

  protected load(): void {
    this.report.load();
    this.index.load();
  }
}

/** Two lines that begin at 0. */
export function returnLines(
  returns: ComparedReturns,
  names: Readonly<Record<keyof ComparedReturns, string>>,
): ChartOptions {
  return ({ portfolio, benchmark }) => {
    const line = (name: keyof ComparedReturns, color: string) => ({
      type: 'line' as const,
      name: names[name],
      data: returns[name].map(([time, value]) => [time, value]),
      color,
      smooth: true,
      showSymbol: false,
      lineStyle: { width: 1.5 },
    });
    return {
      grid: { left: 36, right: 12, top: 8, bottom: 20 },
      tooltip: { trigger: 'axis', valueFormatter: value => `${formatPercentageValue(Number(value))}%` },
      xAxis: { type: 'time', axisLabel: { formatter: '{MMM} {dd}', hideOverlap: true } },
      yAxis: { type: 'value', scale: true, axisLabel: { formatter: '{value}%' }, splitNumber: 4 },
      series: [line('portfolio', portfolio), line('index', benchmark)],
    };
  };
}
