/*
 * Shows the condition of an option order: editable fields for a new order, a fixed display for an
 * amended one. It keeps no values of its own but reads them from the draft in the entry and sends
 * each edit back through the entry's change method. The comparison takes its own path through the
 * awaited price, which proposes an operator until the customer chooses one.
 */
import { Component, computed, input } from '@angular/core';
import { ConditionOperator, ConditionalOrderFields, OrderConditionType } from '@protocol/codes/order-conditions';
import { isolate } from '@app/core/formatting/isolate';
import { setFields } from '@app/core/live/set-fields';
import { injectTexts } from '@app/core/localization/inject-texts';
import { symbolName } from '@app/stores/market-data/quotes/symbol-name';
import { OptionOrderEntity } from '@app/stores/trading/orders/option-order-entity';
import { hasCondition } from '@app/stores/trading/tickets/order-terms';
import { readEntry } from '@app/stores/trading/tickets/typed-number';
import { ConditionFieldsComponent } from '../advanced-order/condition-fields.component';
import { KeptConditionComponent } from '../advanced-order/kept-condition.component';
import { TicketSectionComponent } from '../form/ticket-section.component';
import { OptionEntry } from './option-entry';

/** The order may wait until its contract trades at a price. Once it waits, that can't be changed. */
@Component({
  selector: 'app-option-condition',
  imports: [ConditionFieldsComponent, KeptConditionComponent, TicketSectionComponent],
  template: `
    @let order = entry().draft.order;
    @if (order.isAmendOrder) {
      <app-kept-condition [order]="order" />
    } @else {
      <app-ticket-section [heading]="texts.ADVANCED_ORD" [isUsed]="hasCondition(order)">
        <p class="hint">{{ whosePrice() }}</p>
        <app-condition-fields
          [order]="order"
          [operator]="entry().awaited.operator()"
          [isPossible]="entry().terms.canWait()"
          [isLocked]="entry().isLocked()"
          [firstDay]="entry().terms.firstDay()"
          [lastDay]="entry().terms.lastDay()"
          [decimals]="entry().terms.priceDecimals()"
          [error]="entry().wrongFields().get('condition')"
          (fieldChange)="changeField($event)"
          (operatorChange)="choose($event)"
          (priceTyped)="change({ condOrderValue: read($event) })"
          (dateChange)="change({ condOrderExpDate: $event })"
        />
      </app-ticket-section>
    }
  `,
  styles: '.hint { margin-block: 4px 8px; }',
})
export class OptionConditionComponent {
  readonly entry = input.required<OptionEntry>();

  protected readonly texts = injectTexts();
  /**
   * A template sees only members of its class, so the imported functions are handed on as fields.
   */
  protected readonly hasCondition = hasCondition;
  protected readonly read = readEntry;
  /** Who buys an option thinks of the share first. */
  protected readonly whosePrice = computed(() => {
    const { contracts, underlying } = this.entry().draft;
    // Only the first contract is named; while there is no contract or share, its place in the text
    // stays empty.
    const [contract, share] = [contracts()[0], underlying()].map(stock => isolate(symbolName(stock?.live())));
    // The replacements are functions because a plain string would have sequences such as '$&' in a
    // name interpreted instead of inserted.
    return (this.texts.CONDITION_OF_CONTRACT ?? '')
      .replace('|CONTRACT|', () => contract ?? '')
      .replace('|SYMBOL|', () => share ?? '');
  });

  /**
   * Field and condition type are written in one change, so that the order is never seen with a
   * field to watch but no condition, or the reverse.
   */
  protected changeField(condOrderField: ConditionalOrderFields): void {
    const isOn = condOrderField !== ConditionalOrderFields.None;
    this.change({ condOrderField, conditionType: isOn ? OrderConditionType.ADVANCED : OrderConditionType.NONE });
  }

  protected choose(operator: ConditionOperator): void {
    this.entry().change(() => {
      // From here on the operator stays as chosen, and a moving price no longer alters it. This
      // runs inside the entry's change, like the other edits.
      this.entry().awaited.choose(operator);
    });
  }

  /**
   * Takes only the fields that differ; the rest of the order is left as it is.
   */
  protected change(values: Partial<OptionOrderEntity>): void {
    this.entry().change(() => setFields(this.entry().draft.order, values));
  }
}
