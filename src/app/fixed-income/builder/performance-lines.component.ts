/*
 * Draws several lines over time in one chart, with a legend below whose buttons hide and show
 * them. The inputs and the set of hidden ids are signals from which the chart options, the legend
 * and the spoken label are computed. `toggle` changes only the hidden set, which rebuilds the
 * chart; legend and label don't read it, so a hidden line keeps its entry and its final value
 * there.
 */
import { Component, computed, input, signal } from '@angular/core';
import type { LineSeriesOption } from 'echarts/charts';
import { ChartOptions } from '@app/widget-framework/charts/chart-options';
import { ChartComponent } from '@app/widget-framework/charts/chart.component';
import { dayAxis } from '@app/widget-framework/charts/day-axis';
import { seriesColour } from '@app/widget-framework/charts/series-colour';

const DAY_MS = 86_400_000;

/** How something has done; without a value there is nothing on that day. */
export interface PerformanceLine {
  /**
   * Has to be unique among the lines: hiding, the legend and the choice of the marked line all go
   * by it.
   */
  readonly id: string;
  readonly name: string;
  readonly points: readonly (readonly [time: number, value: number | null])[];
  /** Beside which the others are measured. */
  readonly isBenchmark?: boolean;
}

/** Something that happened to the first line that is no benchmark. */
export interface PerformanceMark {
  readonly time: number;
  readonly text: string;
}

/** When a day began that the advisory back end has counted from 1970. */
export function timeOfDay(day: number): number {
  // In milliseconds, at midnight UTC: day 0 is 0 and day 1 is 86,400,000.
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
          <dt>
            <button type="button" [attr.aria-pressed]="!hidden().has(entry.id)" (click)="toggle(entry.id)">
              <i [style.background]="entry.colour"></i><bdi>{{ entry.name }}</bdi>
            </button>
          </dt>
          <dd class="num">{{ entry.text }}</dd>
        </div>
      }
    </dl>
  `,
  styleUrls: ['../../widget-framework/charts/line-legend.scss', './performance-lines.component.scss'],
})
export class PerformanceLinesComponent {
  readonly lines = input.required<readonly PerformanceLine[]>();
  /** What the chart shows. */
  readonly name = input.required<string>();
  /**
   * Used for the axis, the tooltip and the legend, so that a value reads the same in all three.
   */
  readonly textOf = input.required<(value: number) => string>();
  readonly marks = input<readonly PerformanceMark[]>([]);

  /** What the customer doesn't want to see, by identifier. */
  protected readonly hidden = signal<ReadonlySet<string>>(new Set());
  protected readonly chart = computed(() =>
    performanceChart(this.lines(), this.textOf(), { hidden: this.hidden(), marks: this.marks() }),
  );
  protected readonly legend = computed(() =>
    this.lines().map(({ id, name, points, isBenchmark }, index) => {
      // The last point with a value, which is the newest only if the points are in order of time.
      // From 100, 104.5 and null it takes 104.5; if there are nulls only, the text stays empty. A
      // value of 0 is still shown.
      const last = points.findLast(([, value]) => value !== null)?.[1];
      // The index counts benchmarks too, just as in the chart. Numbering the other lines by
      // themselves here would part the legend from the colours that are drawn.
      const colour = isBenchmark ? 'var(--ch-benchmark)' : seriesColour(index);
      return { id, name, colour, text: typeof last === 'number' ? this.textOf()(last) : '' };
    }),
  );
  protected readonly label = computed(() =>
    [this.name(), ...this.legend().map(({ name, text }) => `${name} ${text}`)].join(', '),
  );

  protected toggle(id: string): void {
    // A new set each time, because a signal compares by reference: changing the old one in place
    // would redraw nothing.
    this.hidden.update(hidden => new Set(hidden.has(id) ? [...hidden].filter(other => other !== id) : [...hidden, id]));
  }
}

interface Extras {
  readonly hidden: ReadonlySet<string>;
  readonly marks: readonly PerformanceMark[];
}

function performanceChart(
  lines: readonly PerformanceLine[],
  textOf: (value: number) => string,
  { hidden, marks }: Extras,
): ChartOptions {
  // Looked for among all lines, hidden or not. If this line is hidden its marks go with it and
  // don't move on to the next one.
  const marked = lines.find(line => !line.isBenchmark);
  // The colours come in as arguments when the options are built. A hidden line remains in the
  // series with no data, so the others keep their index and colour. With five colours the sixth
  // line has index 5, and 5 % 5 gives the first colour again.
  return ({ axisLine, benchmark, series, text }) => ({
    grid: { left: 4, right: 12, top: 8, bottom: 4, containLabel: true },
    tooltip: { trigger: 'axis', valueFormatter: value => (typeof value === 'number' ? textOf(value) : '') },
    xAxis: dayAxis,
    yAxis: { type: 'value', scale: true, splitNumber: 4, axisLabel: { formatter: textOf } },
    series: lines.map(({ id, name, points, isBenchmark }, index) => ({
      type: 'line',
      name,
      data: hidden.has(id) ? [] : points.map(([time, value]) => [time, value]),
      color: isBenchmark ? benchmark : (series[index % series.length] ?? ''),
      showSymbol: false,
      lineStyle: { width: 1.5, type: isBenchmark ? 'dashed' : 'solid' },
      ...(id === marked?.id && !hidden.has(id) && { markLine: markLines(marks, axisLine, text) }),
    })),
  });
}

/**
 * A mark with nothing but an `xAxis` value becomes a vertical line. `{b}` stands for the name of
 * the item, which is the text of the mark.
 */
function markLines(marks: readonly PerformanceMark[], line: string, color: string): LineSeriesOption['markLine'] {
  return {
    ...{ symbol: 'none', silent: true },
    lineStyle: { color: line },
    label: { formatter: '{b}', position: 'insideEndBottom', color, textBorderWidth: 0 },
    data: marks.map(({ time, text }) => ({ xAxis: time, name: text })),
  };
}
