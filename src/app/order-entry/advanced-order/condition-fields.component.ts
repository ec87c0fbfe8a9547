import { Component, computed, inject, input } from '@angular/core';
import { ConditionalOrderFields } from '@protocol/codes/order-conditions';
import { CLOCK } from '@app/core/platform/browser';
import { injectTexts } from '@app/core/localization/inject-texts';
import { TypedNumberDirective } from '@app/widget-framework/order-tickets/typed-number.directive';
import { DateFieldComponent } from '@app/widget-framework/shared-controls/date-field.component';
import { FIELD } from '@app/widget-framework/shared-controls/field.component';
import { SelectFieldComponent } from '@app/widget-framework/shared-controls/select-field.component';
import { LiteOrderTicketBase } from '../ticket/lite-order-ticket-base';

const { None } = ConditionalOrderFields;

/** What the order waits for: a price of its symbol, and until when. */
@Component({
  selector: 'app-condition-fields',
  imports: [DateFieldComponent, FIELD, SelectFieldComponent, TypedNumberDirective],
  template: `
    @let entry = ticket().entry;
    @let order = ticket().draft.order;
    @if (!isPossible()) {
      <p class="hint">{{ texts.CONDITION_ONLY_FOR }}</p>
    }
    <div class="ticket__row">
      <app-select-field
        [label]="texts.CONDITION_WATCHES"
        [options]="fields()"
        [value]="watched()"
        [disabled]="!isPossible()"
        (valueChange)="entry.change(() => entry.conditions.onConditionFieldChange($event))"
      />
      <app-select-field
        [label]="texts.CONDITION_COMPARES"
        [options]="operators()"
        [value]="operatorSelectorDisabled() ? null : order.condOrderOpperator"
        [disabled]="operatorSelectorDisabled()"
        (valueChange)="entry.change(() => entry.conditions.onConditionOperatorChange($event))"
      />
    </div>
    <div class="ticket__row">
      <app-field class="field--num" [label]="texts.PRICE" [error]="entry.wrongFields().get('condition')">
        <input
          appInput
          [id]="'conditionValue_' + ticket().uniqueId"
          [disabled]="operatorSelectorDisabled()"
          [appTypedNumber]="order.condOrderValue"
          [decimals]="ticket().stockObj()?.live()?.decimalPlaces ?? 2"
          (typed)="entry.change(() => entry.conditions.onConditionValueChange($event))"
        />
      </app-field>
      <app-date-field
        [label]="texts.CONDITION_UNTIL"
        [value]="order.condOrderExpDate"
        [min]="minAllowedDate"
        [max]="ticket().offer.maxGoodTillDate"
        [disabled]="operatorSelectorDisabled()"
        (valueChange)="entry.change(() => entry.conditions.onConditionDateChange($event))"
      />
    </div>
  `,
  styleUrl: './advanced-order.component.scss',
})
export class ConditionFieldsComponent {
  readonly ticket = input.required<LiteOrderTicketBase>();

  protected readonly texts = injectTexts();
  protected readonly minAllowedDate = new Date(inject(CLOCK).now());

  protected readonly isPossible = computed(() => this.ticket().draft.terms().condition);
  /** A bracket names a price too, but doesn't wait for it. */
  protected readonly watched = computed(() => {
    const { condOrderField, isBracketOrderSelected } = this.ticket().draft.order;
    return isBracketOrderSelected ? None : condOrderField;
  });
  protected readonly operatorSelectorDisabled = computed(() => !this.isPossible() || this.watched() === None);
  protected readonly fields = computed(() => [
    { value: None, viewValue: this.texts.NO_CONDITION },
    ...this.ticket().entry.conditions.fields.map(value => ({
      value,
      viewValue: this.texts[`COND_ORDER_FIELD_${value}`] ?? '',
    })),
  ]);
  protected readonly operators = computed(() =>
    this.ticket().entry.conditions.operators.map(value => ({
      value,
      viewValue: this.texts[`OPERATOR_${value}`] ?? '',
    })),
  );
}
