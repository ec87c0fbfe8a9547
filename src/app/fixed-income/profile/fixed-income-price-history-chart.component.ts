import { Component, computed, inject, input, signal } from '@angular/core';
import { dateTimeFormats } from '@app/config/date-time-formats';
import { DateTexts } from '@app/core/formatting/date-texts.service';
import { formatNumber, percentText } from '@app/core/formatting/number-text';
import { PRICE_DECIMALS } from '@app/stores/market-data/profiles/bond-decimals';
import { ChartOptions } from '@app/widget-framework/charts/chart-options';
import { ChartComponent, ChartPoints } from '@app/widget-framework/charts/chart.component';
import { dayAxis } from '@app/widget-framework/charts/day-axis';
import { emptyState } from '@app/widget-framework/data-state/data-state';
import { DataStateComponent } from '@app/widget-framework/data-state/data-state.component';
import { ChoiceFieldComponent } from '@app/widget-framework/shared-controls/choice-field.component';
import { SelectFieldComponent } from '@app/widget-framework/shared-controls/select-field.component';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';
import { followBond } from './followed-bond';
import { HistoryValue, historyRanges, historyWithin, isRangeOffered } from './price-history';

/** Room for "100.00" beside the axis. */
const AXIS_WIDTH = 44;

/** How the price of a bond has moved, or its yield. */
@Component({
  selector: 'app-fixed-income-profile-chart',
  imports: [ChartComponent, ChoiceFieldComponent, DataStateComponent, SelectFieldComponent, WIDGET_FRAME],
  templateUrl: './fixed-income-price-history-chart.component.html',
  styleUrl: './fixed-income-price-history-chart.component.scss',
})
export class FixedIncomePriceHistoryChartComponent extends BaseWidgetComponent {
  readonly isMidPriceChart = input(false);
  /** Pixels left for the axis, where other charts stand above or below. */
  readonly chartMarginLeft = input(0);
  /** On paper nothing can be chosen. */
  readonly isPreviewMode = input(false);

  private readonly dateTexts = inject(DateTexts);
  protected readonly bond = followBond();
  protected readonly activeRange = signal(historyRanges[0]);

  protected readonly widgetTitle = computed(() =>
    this.isMidPriceChart() ? this.texts.PRICE_HISTORY : this.texts.YIELD_HISTORY,
  );
  private readonly series = computed(() => {
    const { midPriceChartData = [], midYTMChartData = [] } = this.bond.profile() ?? {};
    return this.isMidPriceChart() ? midPriceChartData : midYTMChartData;
  });
  protected readonly ranges = computed(() =>
    historyRanges.map(range => ({
      value: range,
      viewValue: this.texts[range.name],
      isDisabled: !isRangeOffered(this.series(), range),
    })),
  );
  protected readonly values = computed(() => historyWithin(this.series(), this.activeRange()?.months ?? Infinity));
  protected readonly state = computed(() => emptyState(this.bond.state()));

  protected readonly options = computed((): ChartOptions => {
    const [values, write] = [this.values(), this.isMidPriceChart() ? priceText : percentText];
    return ({ accent }) => ({
      grid: { left: this.chartMarginLeft() || AXIS_WIDTH, right: 12, top: 8, bottom: 20 },
      tooltip: { trigger: 'axis', valueFormatter: value => write(Number(value)) },
      xAxis: dayAxis,
      yAxis: { type: 'value', scale: true, splitNumber: 4, axisLabel: { formatter: (value: number) => write(value) } },
      series: {
        type: 'line',
        name: this.widgetTitle(),
        data: values.map(([time, value]) => [time, value]),
        color: accent,
        showSymbol: false,
        lineStyle: { width: 1.5 },
      },
    });
  });
  protected readonly points = computed((): ChartPoints => {
    const values = this.values();
    return { count: values.length, textOf: index => this.describe(values[index]) };
  });

  private describe(point: HistoryValue | undefined): string {
    if (!point) return '';
    const day = this.dateTexts.convertMillisecondsToDate(point[0], dateTimeFormats.defaultDateFormat);
    return `${day} ${this.isMidPriceChart() ? priceText(point[1]) : percentText(point[1])}`;
  }
}

function priceText(price: number): string {
  return formatNumber(price, PRICE_DECIMALS);
}
