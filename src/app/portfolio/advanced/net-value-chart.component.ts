/*
 * Shows the net value of the accounts as a line over the days, and the start and end values of
 * each kind of holdings as bars and as texts. The inputs and the header's cash account form the
 * request, and the answer arrives in the portfolio store, from which the computed signals read.
 * Amounts are labelled and rounded by the currency of the answer, which may differ for a while
 * from the one asked for.
 */
import { Component, computed, inject, input, untracked } from '@angular/core';
import { TradeRequests } from '@protocol/trade/requests';
import { NumberScale } from '@app/constants/number-display';
import { formatToLongScaleNumber } from '@app/core/formatting/long-scale';
import { formatPriceValue, formatQtyValue } from '@app/core/formatting/number-text';
import { PortfolioReports } from '@app/stores/trading/advanced-portfolio/portfolio-reports.service';
import { HoldingsChange } from '@app/stores/trading/advanced-portfolio/statement-change';
import { ChartOptions } from '@app/widget-framework/charts/chart-options';
import { ChartComponent } from '@app/widget-framework/charts/chart.component';
import { DayLine, LinesForm } from '@app/widget-framework/charts/day-lines';
import { DayLinesComponent } from '@app/widget-framework/charts/day-lines.component';
import { nameLabels } from '@app/widget-framework/charts/name-axis';
import { whileInView } from '@app/widget-framework/widget/while-in-view';
import { AnalysisCardComponent } from '@app/widget-framework/analysis-card/analysis-card.component';
import { followReport } from '../analysis/follow-report';
import { AdvancedPortfolioWidgetBaseDirective } from './advanced-portfolio-widget-base.directive';

/** What the accounts were worth day by day, and how each kind of holdings has changed over a period. */
@Component({
  selector: 'app-net-value-chart',
  imports: [AnalysisCardComponent, ChartComponent, DayLinesComponent],
  templateUrl: './net-value-chart.component.html',
  styleUrl: './net-value-chart.component.scss',
})
export class NetValueChartComponent extends AdvancedPortfolioWidgetBaseDirective {
  /** The first and the last day, as requests tell them. */
  readonly days = input.required<readonly [start: string, end: string]>();
  /** Then holdings count as the market values them now. */
  readonly endsToday = input.required<boolean>();
  readonly defaultCurrency = input.required<string>();

  /**
   * Assigned in the constructor instead of here, so that the callback setting the store's flag is
   * registered before the report is followed.
   */
  protected readonly report;
  private readonly reports = inject(PortfolioReports);
  /** The one before, until the answer in another one has come. */
  protected readonly currency = computed(
    () => this.reports.currencyOf(TradeRequests.AdvancedPortfolioNetValueChartData) || this.defaultCurrency(),
  );
  /**
   * Goes by the currency of the figures on show, not by the header's: while another currency is
   * awaited, the old amounts keep their own decimals.
   */
  private readonly statementDecimals = computed(() => this.decimalsOf(this.currency()));
  private readonly data = computed(() => this.portfolioDataStore.advStatementChartData);
  /**
   * Without data the line has no points, so the chart can be drawn before the first answer.
   */
  protected readonly netValue = computed((): readonly DayLine[] => [
    { name: this.texts.NET_VALUE, points: this.data()?.netValue ?? [], colour: 'var(--ch-portfolio)' },
  ]);
  /**
   * Values are written in full with the currency's decimals, whereas the axis uses the short form
   * of `axisLabel`.
   */
  protected readonly netValueForm = computed((): LinesForm => {
    const decimals = this.statementDecimals();
    const write = (value: number) => formatPriceValue(value, decimals);
    return { write, writeAxis: axisLabel, isSmooth: true, grid: { left: 8, top: 12 } };
  });
  protected readonly holdingsOptions = computed(() =>
    changeBars(
      this.data()?.holdings ?? {},
      [this.texts.START_OF_PERIOD, this.texts.END_OF_PERIOD],
      this.statementDecimals(),
    ),
  );
  /**
   * The three lists belong together by index. A kind without a start or end value is written as 0,
   * through the default of `textOf`.
   */
  protected readonly changes = computed(() => {
    const { labels = [], startValues = [], endValues = [] } = this.data()?.holdings ?? {};
    const textOf = (value = 0) => formatPriceValue(value, this.statementDecimals());
    return labels.map((label, index) => ({
      label,
      start: textOf(startValues[index]),
      end: textOf(endValues[index]),
    }));
  });

  constructor() {
    super();
    whileInView(() => {
      const endsToday = this.endsToday();
      // `untracked` leaves `endsToday` as the one signal this callback depends on, whatever the
      // store touches when the flag is set.
      untracked(() => (this.portfolioDataStore.isFilterCurrentDate = endsToday)); // before the answer comes
    });
    // Asks in the default currency, not in `currency`: that one tells what the last answer was in,
    // and would hold the request to the old currency.
    this.report = followReport(TradeRequests.AdvancedPortfolioNetValueChartData, () => {
      const [startDate, endDate] = this.days();
      return [{ startDate, endDate, cashAccounts: this.selectedCashAcc(), currency: this.defaultCurrency() }];
    });
  }
}

/** Two columns for each kind: what it was worth at the start and at the end. */
function changeBars(
  { labels = [], startValues = [], endValues = [] }: HoldingsChange,
  names: readonly [start: string, end: string],
  decimals: number,
): ChartOptions {
  // The options are a function of the chart's colours: the start takes that of the benchmark, the
  // end that of the portfolio.
  return ({ benchmark, portfolio }) => {
    // `data` is spread into a new array because the lists are readonly and the chart gets one of
    // its own.
    const bars = (name: string, data: readonly number[], color: string) => ({
      type: 'bar' as const,
      name,
      data: [...data],
      color,
      barMaxWidth: 18,
    });
    return {
      grid: { left: 8, right: 8, top: 12, bottom: 4, containLabel: true },
      tooltip: { trigger: 'axis', valueFormatter: value => formatPriceValue(Number(value), decimals) },
      xAxis: { type: 'category', data: [...labels], axisLabel: { ...nameLabels, width: 72 } },
      yAxis: { type: 'value', splitNumber: 4, axisLabel: { formatter: axisLabel } },
      series: [bars(names[0], startValues, benchmark), bars(names[1], endValues, portfolio)],
    };
  };
}

/** Short, so that the chart has the room. */
function axisLabel(value: number): string {
  const { million, thousand } = NumberScale;
  // The size is taken without the sign, so losses are shortened too. With a divisor of 1000 for
  // thousands, -2500 has the size 2500 and is written from -2.5 with a K. A value equal to a
  // divisor already takes the larger unit.
  const size = Math.abs(value);
  if (size >= million.divisor) return formatToLongScaleNumber(value, million, 1);
  return size >= thousand.divisor ? `${formatQtyValue(value / thousand.divisor)}K` : formatQtyValue(value);
}
