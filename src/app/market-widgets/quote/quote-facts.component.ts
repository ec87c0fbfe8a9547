import { Component, computed, inject, input } from '@angular/core';
import { LiveEntity } from '@app/core/live/live-entity';
import { conditionalClasses, isMissing, isZero } from '@app/core/formatting/number-display';
import { NO_NUMBER, NumberInput } from '@app/core/formatting/number-text';
import { injectTexts } from '@app/core/localization/inject-texts';
import { FormattedRow, ValueFormatter } from '@app/stores/formatting/value-formatter.service';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { QuoteColumn } from './quote-columns';

const WHOLE_DAY = '0000-2400';

/** The named values of an entity, in the order of their columns. */
@Component({
  selector: 'app-quote-facts',
  imports: [IconComponent],
  template: `
    <dl class="facts" [class.facts--two]="hasTwoPerRow()">
      @for (fact of facts(); track fact.name) {
        <div>
          <dt [title]="fact.name">
            {{ fact.label }}
            @if (fact.hint) {
              <app-icon name="uni-info icon--small" [label]="fact.hint" />
            }
          </dt>
          <dd class="num" [class]="fact.colour" [class.cut]="fact.isCut" [title]="fact.isCut ? fact.text : ''">
            {{ fact.text }}
          </dd>
        </div>
      }
    </dl>
  `,
  styles: `
    .cut {
      max-width: 14ch;
    }
  `,
})
export class QuoteFactsComponent {
  readonly columns = input.required<readonly QuoteColumn[]>();
  readonly entity = input.required<LiveEntity>();
  readonly hasTwoPerRow = input(true);
  /** By the property of a column: what an icon beside its name explains. */
  readonly hints = input<Readonly<Record<string, string>>>({});

  protected readonly texts = injectTexts();
  private readonly priceHelperService = inject(PriceHelperService);
  private readonly valueFormatter = inject(ValueFormatter);

  protected readonly facts = computed(() => {
    const row = this.entity().live() as unknown as FormattedRow;
    return this.columns().map(column => ({
      name: this.texts[column.lanKey],
      label: this.texts[column.shortKey ?? column.lanKey],
      text: this.textOf(column, row),
      colour: column.colorProperty
        ? conditionalClasses(row[column.colorProperty] as NumberInput, 'green-text', 'red-text')
        : '',
      isCut: !!column.truncate,
      hint: this.hints()[column.property],
    }));
  });

  private textOf({ property, suffix, hideSuffixIfZero, ...column }: QuoteColumn, row: FormattedRow): string {
    const value = row[property];
    const text = this.format(value, column, row);
    if (isMissing(text)) return NO_NUMBER;
    const hasSuffix = !!suffix && !(hideSuffixIfZero && (isMissing(value) || isZero(value as NumberInput)));
    return `${String(text)}${hasSuffix ? suffix : ''}`;
  }

  private format(value: unknown, { formatter, formatterParam }: Partial<QuoteColumn>, row: FormattedRow): unknown {
    if (!formatter) return value;
    if (formatter === 'formatTradingHours') return this.hoursOf(String(value), String(row['exchangeCode']));
    return this.valueFormatter.format(value, formatter, formatterParam, row);
  }

  /** "HHmm-HHmm" in UTC, on the clocks of the exchange. */
  private hoursOf(hours: string, exchangeCode: string): string {
    if (hours === WHOLE_DAY) return '00:00 \u2013 24:00';
    const ends = hours.split('-').map(time => this.priceHelperService.formatTimeByExchange(`${time}00`, exchangeCode));
    return ends.every(Boolean) ? ends.map(time => time.slice(0, 'HH:mm'.length)).join(' \u2013 ') : '';
  }
}
