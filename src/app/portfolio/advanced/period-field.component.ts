/*
 * Lets the customer pick one of the periods offered by the ChosenPeriod it is given, and shows two
 * date fields when he wants days of his own. It keeps no choice itself: both kinds of fields call
 * the methods of that object and read their values back from it. Each date field is bounded by the
 * other's day, so the start can't be picked after the end.
 */
import { Component, computed, inject, input } from '@angular/core';
import { injectTexts } from '@app/core/localization/inject-texts';
import { PageClock } from '@app/stores/market-data/price-helper/page-clock.service';
import { DateFieldComponent } from '@app/widget-framework/shared-controls/date-field.component';
import { SelectFieldComponent } from '@app/widget-framework/shared-controls/select-field.component';
import { ChosenPeriod } from './periods';

/** The period of a tab, with two days of the customer's own where he wants them: `<app-period-field [period]="period" />`. */
@Component({
  selector: 'app-period-field',
  imports: [DateFieldComponent, SelectFieldComponent],
  template: `
    @let chosen = period();
    <app-select-field
      [label]="texts.PERIOD"
      [options]="options()"
      [value]="chosen.choice()"
      (valueChange)="chosen.choose($event)"
    />
    @if (isOwn()) {
      <app-date-field
        [label]="texts.FROM"
        [value]="chosen.span().fromDate"
        [min]="yearAgo"
        [max]="chosen.span().toDate"
        (valueChange)="chosen.chooseDays({ fromDate: $event ?? copy(chosen.span().fromDate) })"
      />
      <app-date-field
        [label]="texts.TO"
        [value]="chosen.span().toDate"
        [min]="chosen.span().fromDate"
        [max]="today"
        (valueChange)="chosen.chooseDays({ toDate: $event ?? copy(chosen.span().toDate) })"
      />
    }
  `,
  styles: `
    :host {
      align-items: end;
      display: flex;
      flex-wrap: wrap;
      gap: var(--sp-2);
    }
    :host > * {
      width: 150px;
    }
  `,
})
export class PeriodFieldComponent {
  readonly period = input.required<ChosenPeriod>();

  protected readonly texts = injectTexts();
  /**
   * Taken once, when the component is created; the limits of the date fields don't move on while
   * it stays open.
   */
  protected readonly today = new Date(inject(PageClock).today());
  /**
   * Midnight of the same day a year earlier: 15 March 2026 gives 15 March 2025. For 29 February,
   * Date rolls over to 1 March.
   */
  protected readonly yearAgo = new Date(this.today.getFullYear() - 1, this.today.getMonth(), this.today.getDate());
  /**
   * The value is the choice object itself, so `choose` gets it back without a lookup.
   */
  protected readonly options = computed(() =>
    this.period().choices.map(value => ({ value, viewValue: this.texts[value.label] })),
  );
  protected readonly isOwn = computed(() => this.period().choice().label === 'CUSTOME_DATE');

  /** A field that was emptied gets its day back: a period has two. */
  protected copy(day: Date): Date {
    // Angular compares bindings by identity, so the same Date would count as unchanged and the
    // field would stay empty.
    return new Date(day);
  }
}
