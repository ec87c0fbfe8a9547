import { Component, computed, input } from '@angular/core';
import { ChartOptions } from './chart-options';
import { ChartComponent } from './chart.component';

/** Half a circle of five levels from bad to good, with a needle: `<app-level-gauge [value]="0.7" [label]="rating()" />`. */
@Component({
  selector: 'app-level-gauge',
  imports: [ChartComponent],
  template: `
    <app-chart [options]="options()" [label]="label()" />
    @if (ends(); as names) {
      <div class="ends">
        @for (name of names; track $index) {
          <span>{{ name }}</span>
        }
      </div>
    }
  `,
  styles: `
    :host {
      display: block;
      flex: none;
    }
    app-chart {
      height: 96px;
    }
    .ends {
      display: flex;
      justify-content: space-between;
      width: 230px;
      max-width: 100%;
      margin: 0 auto var(--sp-2);
      direction: ltr;
      color: var(--text-3);
      font-size: var(--fs-small);
    }
  `,
})
export class LevelGaugeComponent {
  /** From 0, the worst, to 1. */
  readonly value = input.required<number>();
  /** Says to screen readers where the needle stands. */
  readonly label = input.required<string>();
  /** Of an amount more is neither better nor worse: it fills the levels in one colour. */
  readonly isAmount = input(false);
  /** What the worst and the best level are called. */
  readonly ends = input<readonly [string, string]>();

  protected readonly options = computed(() => levelGauge(this.value(), this.isAmount()));
}

export function levelGauge(value: number, isAmount = false): ChartOptions {
  const place = Math.min(Math.max(value, 0), 1);
  return ({ accent, axisLine, scale, text }) => ({
    series: {
      type: 'gauge',
      startAngle: 180,
      endAngle: 0,
      min: 0,
      max: 1,
      center: ['50%', '88%'],
      radius: '160%',
      axisLine: {
        lineStyle: {
          width: 14,
          color: isAmount
            ? [
                [place, accent],
                [1, axisLine],
              ]
            : scale.map((colour, index) => [(index + 1) / scale.length, colour]),
        },
      },
      axisTick: { show: false },
      axisLabel: { show: false },
      splitLine: { show: false },
      pointer: { length: '62%', width: 4, itemStyle: { color: text } },
      anchor: { show: true, size: 8, itemStyle: { color: text, borderWidth: 0 } },
      detail: { show: false },
      title: { show: false },
      data: [{ value: place }],
    },
  });
}
