/*
 * Turns a list of columns and one live entity into labelled values. `facts` reads the entity
 * through live(), so it is worked out again with each update, and readCell gives the text and
 * classes of each column. Whatever is missing or formats to nothing shows NO_NUMBER.
 */
import { Component, Injector, computed, inject, input } from '@angular/core';
import { LiveEntity } from '@app/core/live/live-entity';
import { isMissing } from '@app/core/formatting/number-display';
import { NO_NUMBER } from '@app/core/formatting/number-text';
import { injectTexts } from '@app/core/localization/inject-texts';
import { readCell } from '@app/widget-framework/grid/columns';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { QuoteColumn } from './quote-columns';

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
  /** By the field of a column: what an icon beside its name explains. */
  readonly hints = input<Readonly<Record<string, string>>>({});

  protected readonly texts = injectTexts();
  private readonly injector = inject(Injector);

  protected readonly facts = computed(() => {
    // The cast is needed because columns name their fields as strings.
    const row = this.entity().live() as unknown as Readonly<Record<string, unknown>>;
    // The template tracks rows by `name`, so the columns of one list should each have a different
    // lanKey.
    return this.columns().map(column => {
      // `lanKey` must stand before `shortKey`, whose default uses it. 'VWAP' is labelled with
      // VWAP_SHORT and keeps its full name as tooltip; 'OPEN' uses one text for both.
      const { field = '', lanKey = '', shortKey = lanKey, truncate } = column;
      // The injector is passed along for formatters that need services, such as the one for
      // trading hours.
      const { text, classes } = readCell(column, row, this.injector);
      return {
        name: this.texts[lanKey],
        label: this.texts[shortKey],
        text: isMissing(row[field]) || !text ? NO_NUMBER : text,
        colour: classes,
        isCut: !!truncate,
        hint: this.hints()[field],
      };
    });
  });
}
