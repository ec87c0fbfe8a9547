import { Component, computed, input, signal } from '@angular/core';
import { conditionalClasses } from '@app/core/formatting/number-display';
import { NO_NUMBER, signedPercentText } from '@app/core/formatting/number-text';
import { ChartComponent, ChartPoints } from './chart.component';
import { dayText } from './day-axis';
import { DayLine, LinesForm, dayLines } from './day-lines';
import { DayValue, dayStops } from './day-stops';

/** Lines over days, read by arrow keys: `<app-day-lines [lines]="lines()" [label]="texts.NET_VALUE" [form]="form" />`. */
@Component({
  selector: 'app-day-lines',
  imports: [ChartComponent],
  template: `
    <app-chart [options]="options()" [label]="description()" [points]="points()" />
    @if (form().legend; as legend) {
      <dl [class]="legend">
        @for (line of results(); track $index) {
          <div>
            <dt>
              @if (legend === 'switches') {
                <button type="button" [attr.aria-pressed]="!hidden().has(line.id)" (click)="toggle(line.id)">
                  <i [style.background]="line.colour"></i><bdi>{{ line.name }}</bdi>
                </button>
              } @else {
                <i [style.background]="line.colour"></i><bdi>{{ line.name }}</bdi>
              }
            </dt>
            <dd class="num" [class]="line.sign">{{ line.text }}</dd>
          </div>
        }
      </dl>
    }
  `,
  styleUrl: './day-lines.component.scss',
})
export class DayLinesComponent {
  readonly lines = input.required<readonly DayLine[]>();
  /** What the chart shows; screen readers hear what the lines have come to, too. */
  readonly label = input.required<string>();
  readonly form = input.required<LinesForm>();

  /** What the customer doesn't want to see, by identifier. */
  protected readonly hidden = signal<ReadonlySet<DayLine['id']>>(new Set());
  private readonly shown = computed(() =>
    this.lines().map(line => (this.hidden().has(line.id) ? { ...line, points: [], marks: [] } : line)),
  );
  protected readonly options = computed(() => dayLines(this.shown(), this.form()));
  protected readonly results = computed(() => this.lines().map(line => ({ ...line, ...this.resultOf(line) })));
  protected readonly description = computed(() =>
    [this.label(), ...this.results().map(line => this.named(line, line.text))].join(', '),
  );
  protected readonly points = computed((): ChartPoints => {
    const stops = dayStops(this.shown());
    return { count: stops.length, placeOf: index => stops[index]?.[0], textOf: index => this.describe(stops[index]) };
  });

  protected toggle(id: DayLine['id']): void {
    this.hidden.update(hidden => new Set(hidden.has(id) ? [...hidden].filter(other => other !== id) : [...hidden, id]));
  }

  private resultOf({ points }: DayLine) {
    const last = points.findLast(([, value]) => value !== null)?.[1] ?? undefined;
    const { legend, write } = this.form();
    if (last === undefined) return { text: NO_NUMBER, sign: '' };
    if (legend !== 'gains') return { text: write(last), sign: '' };
    return { text: signedPercentText(last), sign: conditionalClasses(last, 'green-text', 'red-text', 'blue-text') };
  }

  private describe(values: readonly DayValue[] = []): string {
    const [first] = values;
    if (!first) return '';
    const marks = this.shown()
      .flatMap(line => line.marks ?? [])
      .filter(({ time }) => time === first.time);
    return [
      dayText(first.time),
      ...marks.map(({ text }) => text),
      ...values.map(({ line, value }) => this.named(line, this.form().write(value))),
    ].join(', ');
  }

  /** A single line is what the chart is called. */
  private named({ name }: DayLine, text: string): string {
    return this.lines().length > 1 ? `${name}: ${text}` : text;
  }
}
