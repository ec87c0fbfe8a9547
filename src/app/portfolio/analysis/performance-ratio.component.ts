/*
 * Sets the money-weighted and time-weighted return of the portfolio beside the return of an index,
 * as bars with their figures. Two sources are followed independently: a report, whose result is
 * read from the portfolio store, and the daily values of the chosen index. Both depend on the same
 * choice of period. They meet in the list of returns, which feeds the chart as well as its text
 * description. The card's state follows the report alone, so a late index does not hold the chart
 * back.
 */
import { Component, computed, inject } from '@angular/core';
import { TradeRequests } from '@protocol/trade/requests';
import { UserSettings } from '@app/config/user-settings';
import { readDisplayDateText } from '@app/core/formatting/date-text';
import { DateTexts } from '@app/core/formatting/date-texts.service';
import { signedPercentText } from '@app/core/formatting/number-text';
import { injectTexts } from '@app/core/localization/inject-texts';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { PortfolioDataStore } from '@app/stores/trading/portfolio/portfolio-data-store';
import { ChartOptions } from '@app/widget-framework/charts/chart-options';
import { ChartComponent } from '@app/widget-framework/charts/chart.component';
import { AnalysisCardComponent } from '@app/widget-framework/analysis-card/analysis-card.component';
import { analysisChoice } from './analysis-choice';
import { returnSince } from './compared-returns';
import { followIndex } from './follow-index';
import { followReport } from './follow-report';
import { SettingsButtonComponent } from './settings-button.component';

interface NamedReturn {
  readonly name: string;
  readonly value: number;
  /**
   * Left out for the portfolio's own returns, which then get the portfolio colour.
   */
  readonly isBenchmark?: boolean;
}

/** What the customer's money has earned over a period, and what an index did. */
@Component({
  selector: 'app-performance-ratio',
  imports: [AnalysisCardComponent, ChartComponent, SettingsButtonComponent],
  template: `
    <app-analysis-card
      [title]="texts.PERFORMANCE_RATIO"
      [explanation]="texts.PERF_RATIO_TOOLTIP"
      [state]="report.state()"
      (retry)="report.load()"
    >
      <app-settings-button cardTool />
      <ng-template>
        <app-chart [options]="chartOptions()" [label]="description()" />
        @if (chartDateRange(); as dates) {
          <span class="muted">
            {{ texts.DURATION }}: <span class="num">{{ dates.start }}</span> {{ texts.TO.toLowerCase() }}
            <span class="num">{{ dates.end }}</span>
          </span>
        }
      </ng-template>
    </app-analysis-card>
  `,
  styles: `
    app-chart {
      flex: 1;
    }
  `,
})
export class PerformanceRatioComponent {
  private readonly dateTexts = inject(DateTexts);
  private readonly portfolioDataStore = inject(PortfolioDataStore);
  private readonly priceHelperService = inject(PriceHelperService);
  private readonly choice = analysisChoice();
  protected readonly texts = injectTexts();

  /**
   * The period is read inside the callback, so choosing another one asks for a new report. The
   * choice field must be initialised before this one.
   */
  protected readonly report = followReport(TradeRequests.PerformanceRatio, () => [
    { decimalPlaces: 2, period: this.choice.period() },
  ]);
  private readonly index = followIndex(this.choice);
  /**
   * The index bar is added only when there are daily values. They are counted from the starting
   * date of the report, so that all bars cover the same stretch: if the index stood at 10 per cent
   * before that day and stands at 21 now, the bar shows (1.21 / 1.10 - 1) * 100 = 10, not 21.
   */
  private readonly returns = computed((): readonly NamedReturn[] => {
    const { moneyWeightedReturn, timeWeightedReturn, startingDate } = this.portfolioDataStore.performanceRatio.live();
    const name = this.priceHelperService.getDisplaySymbolExchangeCode(...this.choice.benchmark());
    const days = this.index.days();
    return [
      { name: this.texts.MONEY_WEIGHTED_RETURN, value: moneyWeightedReturn },
      { name: this.texts.TIME_WEIGHTED_RETURN, value: timeWeightedReturn },
      ...(days.length
        ? [{ name, value: returnSince(days, readDisplayDateText(startingDate, 0)), isBenchmark: true }]
        : []),
    ];
  });
  protected readonly chartOptions = computed(() => returnBars(this.returns()));
  /**
   * Puts the bars into words for the chart's label, each name followed by its signed percentage,
   * separated by commas.
   */
  protected readonly description = computed(() =>
    this.returns()
      .map(({ name, value }) => `${name} ${signedPercentText(value)}`)
      .join(', '),
  );
  /**
   * Undefined unless both dates are known, in which case the template leaves out the whole line
   * about the duration.
   */
  protected readonly chartDateRange = computed(() => {
    const { startingDate, endDate } = this.portfolioDataStore.performanceRatio.live();
    const text = (date: string) => this.dateTexts.formatDate(date, UserSettings.dateTime.defaultDateFormat, 0);
    return startingDate && endDate ? { start: text(startingDate), end: text(endDate) } : undefined;
  });
}

/** A column for each, with its figure. */
function returnBars(returns: readonly NamedReturn[]): ChartOptions {
  // Gives back a function instead of finished options, because the colours are handed in by
  // whoever draws the chart. The value axis is hidden, so the figure on each bar is what the
  // customer reads; it stands below a bar of a negative return and above all others. The interval
  // of 0 keeps every name on the axis, even when space is short.
  return ({ portfolio, benchmark, text }) => ({
    grid: { left: 8, right: 8, top: 24, bottom: 24 },
    xAxis: { type: 'category', data: returns.map(({ name }) => name), axisLabel: { interval: 0 } },
    yAxis: { type: 'value', show: false },
    series: {
      type: 'bar',
      barMaxWidth: 48,
      label: {
        show: true,
        color: text,
        // The chart library types the value loosely, hence the conversion before it is written.
        formatter: ({ value }) => signedPercentText(Number(value)),
      },
      data: returns.map(({ value, isBenchmark }) => ({
        value,
        itemStyle: { color: isBenchmark ? benchmark : portfolio },
        label: { position: value < 0 ? 'bottom' : 'top' },
      })),
    },
  });
}
