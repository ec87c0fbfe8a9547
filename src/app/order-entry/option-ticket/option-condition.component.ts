import { Component, input } from '@angular/core';
import { ConditionOperator, ConditionalOrderFields, OrderConditionType } from '@protocol/codes/order-conditions';
import { injectTexts } from '@app/core/localization/inject-texts';
import { OptionOrderEntity } from '@app/stores/trading/orders/option-order-entity';
import { hasCondition } from '@app/stores/trading/tickets/order-terms';
import { readEntry } from '@app/stores/trading/tickets/typed-number';
import { ConditionFieldsComponent } from '../advanced-order/condition-fields.component';
import { TicketSectionComponent } from '../form/ticket-section.component';
import { OptionEntry } from './option-entry';

/** The order may wait until its contract trades at a price. */
@Component({
  selector: 'app-option-condition',
  imports: [ConditionFieldsComponent, TicketSectionComponent],
  template: `
    @let order = entry().draft.order;
    <app-ticket-section [heading]="texts.ADVANCED_ORD" [isUsed]="hasCondition(order)">
      <app-condition-fields
        [order]="order"
        [isPossible]="entry().terms.canWait()"
        [isLocked]="entry().isLocked()"
        [lastDay]="entry().terms.lastDay()"
        [decimals]="entry().terms.priceDecimals()"
        [error]="entry().wrongFields().get('condition')"
        (fieldChange)="changeField($event)"
        (operatorChange)="change({ condOrderOpperator: $event })"
        (priceTyped)="change({ condOrderValue: read($event) })"
        (dateChange)="change({ condOrderExpDate: $event })"
      />
    </app-ticket-section>
  `,
})
export class OptionConditionComponent {
  readonly entry = input.required<OptionEntry>();

  protected readonly texts = injectTexts();
  protected readonly hasCondition = hasCondition;
  protected readonly read = readEntry;

  protected changeField(condOrderField: ConditionalOrderFields): void {
    const isOn = condOrderField !== ConditionalOrderFields.None;
    this.change({
      condOrderField,
      ...(isOn && !hasCondition(this.entry().draft.order) && { condOrderOpperator: ConditionOperator.Equal }),
      conditionType: isOn ? OrderConditionType.ADVANCED : OrderConditionType.NONE,
    });
  }

  protected change(values: Partial<OptionOrderEntity>): void {
    this.entry().change(() => Object.assign(this.entry().draft.order, values));
  }
}
