import { Component, computed, input } from '@angular/core';
import { ChartOptions } from '@app/widget-framework/charts/chart-options';
import { ChartComponent } from '@app/widget-framework/charts/chart.component';
import { dayAxis } from '@app/widget-framework/charts/day-axis';
import { seriesColour } from '@app/widget-framework/charts/series-colour';

const DAY_MS = 86_400_000;

/** How something has done; without a value there is nothing on that day. */
export interface PerformanceLine {
  readonly id: string;
  readonly name: string;
  readonly points: readonly (readonly [time: number, value: number | null])[];
  /** Beside which the others are measured. */
  readonly isBenchmark?: boolean;
}

/** When a day began that the advisory back end has counted from 1970. */
export function timeOfDay(day: number): number {
  return day * DAY_MS;
}

/** How portfolios and benchmarks have done, and below the chart what they have come to. */
@Component({
  selector: 'app-performance-lines',
  imports: [ChartComponent],
  template: `
    <app-chart [options]="chart()" [label]="label()" />
    <dl>
      @for (entry of legend(); track entry.id) {
        <div>
          <dt><i [style.background]="entry.colour"></i>{{ entry.name }}</dt>
          <dd class="num">{{ entry.text }}</dd>
        </div>
      }
    </dl>
  `,
  styleUrl: './performance-lines.component.scss',
})
export class PerformanceLinesComponent {
  readonly lines = input.required<readonly PerformanceLine[]>();
  /** What the chart shows. */
  readonly name = input.required<string>();
  readonly textOf = input.required<(value: number) => string>();

  protected readonly chart = computed(() => performanceChart(this.lines(), this.textOf()));
  protected readonly legend = computed(() =>
    this.lines().map(({ id, name, points, isBenchmark }, index) => {
      const last = points.findLast(([, value]) => value !== null)?.[1];
      const colour = isBenchmark ? 'var(--ch-benchmark)' : seriesColour(index);
      return { id, name, colour, text: typeof last === 'number' ? this.textOf()(last) : '' };
    }),
  );
  protected readonly label = computed(() =>
    [this.name(), ...this.legend().map(({ name, text }) => `${name} ${text}`)].join(', '),
  );
}

export function performanceChart(lines: readonly PerformanceLine[], textOf: (value: number) => string): ChartOptions {
  return ({ benchmark, series }) => ({
    grid: { left: 4, right: 12, top: 8, bottom: 4, containLabel: true },
    tooltip: { trigger: 'axis', valueFormatter: value => (typeof value === 'number' ? textOf(value) : '') },
    xAxis: dayAxis,
    yAxis: { type: 'value', scale: true, splitNumber: 4, axisLabel: { formatter: textOf } },
    series: lines.map(({ name, points, isBenchmark }, index) => ({
      type: 'line',
      name,
      data: points.map(([time, value]) => [time, value]),
      color: isBenchmark ? benchmark : (series[index % series.length] ?? ''),
      showSymbol: false,
      lineStyle: { width: 1.5, type: isBenchmark ? 'dashed' : 'solid' },
    })),
  });
}
