import { Component, computed, input } from '@angular/core';
import { formatPriceValue } from '@app/core/formatting/number-text';
import { injectTexts } from '@app/core/localization/inject-texts';
import { ChartPoint } from '@app/stores/trading/advanced-portfolio/chart-points';
import { ChartOptions } from '@app/widget-framework/charts/chart-options';
import { ChartComponent, ChartPoints } from '@app/widget-framework/charts/chart.component';
import { dayAxis, dayText } from '@app/widget-framework/charts/day-axis';
import { DataStateComponent } from '@app/widget-framework/data-state/data-state.component';
import { DaySpan } from '@app/widget-framework/shared-controls/day-span';

/** What was realised during a period, a column for each day; without any of it that is said in place of an empty axis. */
@Component({
  selector: 'app-result-chart',
  imports: [ChartComponent, DataStateComponent],
  template: `
    @if (hasResults()) {
      <app-chart [options]="options()" [label]="label()" [points]="steps()" />
    } @else {
      <app-data-state state="none" [message]="texts.NO_CLOSED_POSITIONS" />
    }
  `,
  styles: `
    :host {
      display: block;
      min-height: 0;
    }
  `,
})
export class ResultChartComponent {
  readonly points = input.required<readonly ChartPoint[]>();
  /** The whole of it is shown, however few the days with a result. */
  readonly period = input.required<DaySpan>();
  readonly decimals = input.required<number>();
  readonly label = input.required<string>();

  protected readonly texts = injectTexts();
  protected readonly hasResults = computed(() => this.points().some(([, value]) => value !== 0));
  protected readonly steps = computed((): ChartPoints => {
    const [points, decimals] = [this.points(), this.decimals()];
    const textOf = (index: number) => {
      const [time = 0, value = 0] = points[index] ?? [];
      return `${dayText(time)}: ${formatPriceValue(value, decimals)}`;
    };
    return { count: points.length, textOf };
  });
  protected readonly options = computed(() => resultBars(this.points(), this.period(), this.decimals()));
}

function resultBars(points: readonly ChartPoint[], { fromDate, toDate }: DaySpan, decimals: number): ChartOptions {
  const times = [utcDay(fromDate), utcDay(toDate), ...points.map(([time]) => time)]; // a month begins before its trades
  return ({ gain, loss }) => ({
    grid: { left: 8, right: 8, top: 8, bottom: 4, containLabel: true },
    tooltip: { trigger: 'axis', valueFormatter: value => formatPriceValue(Number(value), decimals) },
    xAxis: { ...dayAxis(times), min: Math.min(...times), max: Math.max(...times) },
    yAxis: { type: 'value', splitNumber: 3, minInterval: decimals ? 0 : 1 },
    series: {
      type: 'bar',
      barMaxWidth: 16,
      barMinWidth: 2,
      clip: false,
      data: points.map(([time, value]) => ({ value: [time, value], itemStyle: { color: value < 0 ? loss : gain } })),
    },
  });
}

/** As reports tell days. */
function utcDay(day: Date): number {
  return Date.UTC(day.getFullYear(), day.getMonth(), day.getDate());
}
