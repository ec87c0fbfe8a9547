import { Component, computed, input } from '@angular/core';
import { conditionalClasses } from '@app/core/formatting/number-display';
import { percentText } from '@app/core/formatting/number-text';
import { ChartOptions } from '@app/widget-framework/charts/chart-options';
import { ChartComponent } from '@app/widget-framework/charts/chart.component';
import { seriesColour } from './series-colour';

/** A part of a whole. */
export interface Share {
  readonly label: string;
  readonly value: number;
  /** The value as the legend writes it. */
  readonly text: string;
  /** What else there is to say of it, in lines: the tooltip has it. */
  readonly note?: string;
  /** All that has no name of its own. */
  readonly isRest?: boolean;
}

interface RingPart {
  readonly name: string;
  readonly percent: number;
  readonly data: Pick<Share, 'note'>;
}

/** How a whole is made up: a ring, and beside it what its parts are called and what they amount to. */
@Component({
  selector: 'app-shares',
  imports: [ChartComponent],
  template: `
    <app-chart [options]="ring()" [label]="label()" />
    <dl class="legend">
      @for (share of shares(); track $index; let index = $index) {
        <div>
          <dt [title]="textOf(share.label, share.note)">
            <i [style.background]="share.isRest ? 'var(--line-3)' : seriesColour(index)"></i>
            <bdi class="cut">{{ share.label }}</bdi>
          </dt>
          <dd class="num" [class]="colourOf(share)">{{ share.text }}</dd>
        </div>
      }
    </dl>
  `,
  styleUrl: './shares.component.scss',
})
export class SharesComponent {
  readonly shares = input.required<readonly Share[]>();
  /** What they are shares of. */
  readonly name = input.required<string>();

  protected readonly label = computed(() =>
    [this.name(), ...this.shares().map(({ label, text, note }) => textOf(`${label} ${text}`, note))].join(', '),
  );
  protected readonly seriesColour = seriesColour;
  protected readonly textOf = textOf;
  protected readonly ring = computed(() => ring(this.shares()));

  /** Debts stand out; what is owned needs no colour. */
  protected colourOf({ text }: Share): string {
    return conditionalClasses(text, '', 'red-text');
  }
}

function textOf(text: string, note = ''): string {
  return note ? `${text}\n${note}` : text;
}

/** What is owed has no place in a ring, but keeps the colours of the others where they are in the legend. */
export function ring(shares: readonly Share[]): ChartOptions {
  return ({ ground, series, axisLine }) => ({
    tooltip: {
      trigger: 'item',
      formatter: part => {
        const [{ name, percent, data }] = [part].flat() as unknown as readonly [RingPart];
        return textOf(`${name}\n${percentText(percent)}`, data.note); // a narrow ring cuts long lines
      },
    },
    series: {
      type: 'pie',
      radius: ['62%', '92%'],
      label: { show: false },
      emphasis: { scale: false },
      itemStyle: { borderColor: ground, borderWidth: 2 },
      data: shares.flatMap(({ label: name, value, note, isRest }, index) =>
        value > 0
          ? [{ name, value, note, itemStyle: { color: isRest ? axisLine : (series[index % series.length] ?? '') } }]
          : [],
      ),
    },
  });
}
