import { Component, computed, input, linkedSignal, viewChild } from '@angular/core';
import { injectTexts } from '@app/core/localization/inject-texts';
import { AdvancedOrderType } from '@app/stores/trading/tickets/order-conditions';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { LiteOrderTicketBase } from '../ticket/lite-order-ticket-base';
import { BracketFieldsComponent } from './bracket-fields.component';
import { ConditionFieldsComponent } from './condition-fields.component';

/** The condition or the bracket of a ticket's order, with a choice between them where the customer may have both. */
@Component({
  selector: 'app-advanced-order',
  imports: [BracketFieldsComponent, ConditionFieldsComponent, IconComponent],
  template: `
    @if (types().length > 1) {
      <div class="segments" role="group">
        @for (type of types(); track type) {
          <button type="button" [attr.aria-pressed]="type === shownType()" (click)="onSelectedTypeChange(type)">
            {{ type === 'Bracket' ? texts.BRACKET_ORD : texts.ADVANCED_ORD }}
            @if (type === chosenType()) {
              <app-icon name="uni-check icon--small" />
            }
          </button>
        }
      </div>
    }
    @switch (shownType()) {
      @case ('Advance') {
        @let entry = ticket().entry;
        <app-condition-fields
          [order]="ticket().draft.order"
          [isPossible]="ticket().draft.terms().condition"
          [isLocked]="ticket().isLocked()"
          [firstDay]="ticket().offer.minGoodTillDate"
          [lastDay]="ticket().offer.maxGoodTillDate"
          [decimals]="ticket().stockObj()?.live()?.decimalPlaces ?? 2"
          [error]="entry.wrongFields().get('condition')"
          [uniqueId]="ticket().uniqueId"
          (fieldChange)="entry.change(() => entry.conditions.onConditionFieldChange($event))"
          (operatorChange)="entry.change(() => entry.conditions.onConditionOperatorChange($event))"
          (priceTyped)="entry.change(() => entry.conditions.onConditionValueChange($event))"
          (dateChange)="entry.change(() => entry.conditions.onConditionDateChange($event))"
        />
      }
      @case ('Bracket') {
        <app-bracket-fields [ticket]="ticket()" />
      }
    }
  `,
  styleUrl: './advanced-order.component.scss',
})
export class AdvancedOrderComponent {
  readonly ticket = input.required<LiteOrderTicketBase>();
  /** Only this one, where the customer has chosen it before. */
  readonly selectedType = input<AdvancedOrderType>();

  protected readonly texts = injectTexts();

  protected readonly types = computed(() => {
    const selected = this.selectedType();
    return selected ? [selected] : this.ticket().entry.conditions.advancedOrderSelectionTypes;
  });
  /** What the order has, also while the other one is looked at. */
  protected readonly chosenType = computed(() => this.ticket().entry.conditions.advancedOrderType);
  private readonly bracketFields = viewChild(BracketFieldsComponent);
  /** The customer agrees to brackets and sets their limits first. */
  readonly isConfiguring = computed(() => !!this.bracketFields()?.isConfiguring());
  private readonly wantedType = linkedSignal({
    source: this.chosenType,
    computation: (chosen, previous?: { readonly value: AdvancedOrderType }) => chosen ?? previous?.value ?? 'Advance',
  });
  protected readonly shownType = computed(() => {
    const types = this.types();
    return types.includes(this.wantedType()) ? this.wantedType() : types[0];
  });

  protected onSelectedTypeChange(type: AdvancedOrderType): void {
    this.wantedType.set(type);
  }
}
