import { Component, computed, input, output } from '@angular/core';
import { ConditionOperator, ConditionalOrderFields } from '@protocol/codes/order-conditions';
import { UserSettings } from '@app/config/user-settings';
import { injectTexts } from '@app/core/localization/inject-texts';
import { OrderEntity } from '@app/stores/trading/orders/order-entity';
import { tradesWithoutStop } from '@app/stores/trading/tickets/order-terms';
import { TypedNumberDirective } from '@app/widget-framework/order-tickets/typed-number.directive';
import { DateFieldComponent } from '@app/widget-framework/shared-controls/date-field.component';
import { FIELD } from '@app/widget-framework/shared-controls/field.component';
import { SelectFieldComponent } from '@app/widget-framework/shared-controls/select-field.component';

const { None } = ConditionalOrderFields;
const { fields: watchedPrices, operators } = UserSettings.defaultTradingRules.conditionalOrder;

/** What the order waits for: a price of its symbol, and until when. */
@Component({
  selector: 'app-condition-fields',
  imports: [DateFieldComponent, FIELD, SelectFieldComponent, TypedNumberDirective],
  template: `
    @let order = this.order();
    @if (!isPossible()) {
      <p class="hint">
        {{
          order.isBracketOrderSelected && tradesWithoutStop(order)
            ? texts.CONDITION_OR_BRACKET
            : texts.CONDITION_ONLY_FOR
        }}
      </p>
    }
    <div class="ticket__row">
      <app-select-field
        [label]="texts.CONDITION_WATCHES"
        [options]="fields()"
        [value]="watched()"
        [disabled]="isLocked() || !isPossible()"
        (valueChange)="fieldChange.emit($event)"
      />
      <app-select-field
        [label]="texts.CONDITION_COMPARES"
        [options]="operators()"
        [value]="operatorSelectorDisabled() ? null : (operator() ?? order.condOrderOpperator)"
        [disabled]="isLocked() || operatorSelectorDisabled()"
        (valueChange)="operatorChange.emit($event)"
      />
    </div>
    <div class="ticket__row">
      <app-field class="field--num" [label]="texts.PRICE" [error]="error()">
        <input
          appInput
          [id]="'conditionValue_' + uniqueId()"
          [disabled]="operatorSelectorDisabled()"
          [appTypedNumber]="order.condOrderValue"
          [decimals]="decimals()"
          (typed)="priceTyped.emit($event)"
        />
      </app-field>
      <app-date-field
        [label]="texts.CONDITION_UNTIL"
        [value]="order.condOrderExpDate"
        [min]="firstDay()"
        [max]="lastDay()"
        [disabled]="isLocked() || operatorSelectorDisabled()"
        (valueChange)="dateChange.emit($event)"
      />
    </div>
  `,
  styleUrl: './advanced-order.component.scss',
})
export class ConditionFieldsComponent {
  readonly order = input.required<OrderEntity>();
  /** Where the order doesn't say yet how the price is compared. */
  readonly operator = input<ConditionOperator>();
  readonly isPossible = input.required<boolean>();
  /** The order is on its way, or being confirmed. */
  readonly isLocked = input(false);
  readonly firstDay = input.required<Date>();
  readonly lastDay = input.required<Date | null>();
  readonly decimals = input(2);
  readonly error = input<string>();
  readonly uniqueId = input('');
  readonly fieldChange = output<ConditionalOrderFields>();
  readonly operatorChange = output<ConditionOperator>();
  readonly priceTyped = output<string>();
  readonly dateChange = output<Date | null>();

  protected readonly texts = injectTexts();
  protected readonly tradesWithoutStop = tradesWithoutStop;

  /** A bracket names a price too, but doesn't wait for it. */
  protected readonly watched = computed(() => {
    const { condOrderField, isBracketOrderSelected } = this.order();
    return isBracketOrderSelected ? None : condOrderField;
  });
  protected readonly operatorSelectorDisabled = computed(() => !this.isPossible() || this.watched() === None);
  protected readonly fields = computed(() => [
    { value: None, viewValue: this.texts.NO_CONDITION },
    ...watchedPrices.map(value => ({
      value,
      viewValue: this.texts[`COND_ORDER_FIELD_${value}`] ?? '',
    })),
  ]);
  protected readonly operators = computed(() =>
    operators.map(value => ({
      value,
      viewValue: this.texts[`OPERATOR_${value}`] ?? '',
    })),
  );
}
