/*
 * Shows one signal as a heading and a list of labelled facts. The record comes in as a required
 * input, followSignal makes a row of it, and heading and facts both read that row, so they change
 * together. The facts are taken from the column definitions of the grid, so a column added there
 * turns up here too unless its field stands in the heading.
 */
import { Component, Injector, computed, inject, input } from '@angular/core';
import { SignalsRecord } from '@protocol/services/signals';
import { injectTexts } from '@app/core/localization/inject-texts';
import { symbolName } from '@app/stores/market-data/quotes/symbol-name';
import { readFacts } from '@app/widget-framework/grid/columns';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { companyName, signalColumns } from './signal-columns';
import { followSignal } from './signal-row';
import { directionOf } from './signal-vocabulary';

/**
 * The heading tells these fields already, so the filter below takes them out of the facts. The
 * element type is unknown so that has accepts a column's field, whatever its type.
 */
const IN_HEADING: ReadonlySet<unknown> = new Set(['symbol', 'company', 'direction']);
const factColumns = signalColumns.filter(({ field }) => !IN_HEADING.has(field));

/** Everything about a signal, at the price of the moment. */
@Component({
  selector: 'app-signals-details-full-tile',
  imports: [IconComponent],
  template: `
    @let signal = row();
    @let direction = directionOf(signal);
    <h2>
      <span class="strong sym">{{ symbolName(signal.stockEntity) }}</span>
      <span class="company">{{ companyName(signal) }}</span>
      <span class="chip" [class]="signal.direction > 0 ? 'chip--up' : 'chip--down'">
        <app-icon [name]="direction.icon" />{{ texts[direction.text] }}
      </span>
    </h2>
    <dl>
      @for (fact of facts(); track fact.name) {
        <div>
          <dt>{{ fact.name }}</dt>
          <dd [class]="fact.classes">
            <bdi>{{ fact.text }}</bdi>
          </dd>
        </div>
      }
    </dl>
  `,
  styleUrl: './signals-details-full-tile.component.scss',
})
export class SignalsDetailsFullTileComponent {
  readonly signalDetails = input.required<SignalsRecord>();

  private readonly injector = inject(Injector);
  protected readonly texts = injectTexts();
  protected readonly companyName = companyName;
  protected readonly directionOf = directionOf;
  protected readonly symbolName = symbolName;

  protected readonly row = followSignal(this.signalDetails);
  /**
   * readFacts gets the injector handed in, because a computed can't count on an injection context
   * when it runs.
   */
  protected readonly facts = computed(() => readFacts(factColumns, this.row(), this.injector));
}
