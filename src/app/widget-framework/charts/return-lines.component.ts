import { Component, computed, input } from '@angular/core';
import { conditionalClasses } from '@app/core/formatting/number-display';
import { percentText, signedPercentText } from '@app/core/formatting/number-text';
import { ChartPoint } from '@app/stores/trading/advanced-portfolio/chart-points';
import { ChartOptions } from './chart-options';
import { ChartComponent } from './chart.component';
import { dayAxis } from './day-axis';

export interface ReturnLine {
  readonly name: string;
  /** Days with the return since the beginning, in per cent. */
  readonly points: readonly ChartPoint[];
}

/** What something has gained or lost since a day, beside what it is measured by: two lines, and where they have come to. */
@Component({
  selector: 'app-return-lines',
  imports: [ChartComponent],
  template: `
    <app-chart [options]="options()" [label]="label()" />
    <dl class="legend">
      @for (line of legend(); track line.colour) {
        <div>
          <dt><i [style.background]="line.colour"></i>{{ line.name }}</dt>
          <dd class="num" [class]="line.sign">{{ line.value }}</dd>
        </div>
      }
    </dl>
  `,
  styleUrls: ['./line-legend.scss', './return-lines.component.scss'],
})
export class ReturnLinesComponent {
  readonly own = input.required<ReturnLine>();
  readonly benchmark = input.required<ReturnLine>();
  /** What the chart is about, for screen readers. */
  readonly label = input.required<string>();

  protected readonly options = computed(() => returnLines(this.own(), this.benchmark()));
  protected readonly legend = computed(() => [
    legendOf(this.own(), 'var(--ch-portfolio)'),
    legendOf(this.benchmark(), 'var(--ch-benchmark)'),
  ]);
}

function legendOf({ name, points }: ReturnLine, colour: string) {
  const last = points.at(-1)?.[1] ?? 0;
  const sign = conditionalClasses(last, 'green-text', 'red-text', 'blue-text');
  return { name, colour, value: signedPercentText(last), sign };
}

function returnLines(own: ReturnLine, index: ReturnLine): ChartOptions {
  return ({ portfolio, benchmark }) => {
    const line = ({ name, points }: ReturnLine, color: string) => ({
      type: 'line' as const,
      name,
      data: points.map(([time, value]) => [time, value]),
      color,
      smooth: true,
      showSymbol: false,
      lineStyle: { width: 1.5 },
    });
    return {
      grid: { left: 36, right: 12, top: 8, bottom: 20 },
      tooltip: { trigger: 'axis', valueFormatter: value => percentText(Number(value)) },
      xAxis: dayAxis,
      yAxis: {
        type: 'value',
        scale: true,
        axisLabel: { formatter: (value: number) => percentText(value, -2) },
        splitNumber: 4,
      },
      series: [line(own, portfolio), line(index, benchmark)],
    };
  };
}
