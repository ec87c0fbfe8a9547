import { Component, computed, input } from '@angular/core';
import { TifTypes } from '@protocol/codes/orders';
import { LocalizationKeyPrefix } from '@app/constants/localization-keys';
import { injectTexts } from '@app/core/localization/inject-texts';
import { codeText } from '@app/core/formatting/code-text';
import { TifChoice } from '@app/stores/trading/rules/order-permissions';
import { shownTif } from '@app/stores/trading/tickets/order-terms';
import { SelectFieldComponent } from '@app/widget-framework/shared-controls/select-field.component';
import { LiteOrderTicketBase } from '../ticket/lite-order-ticket-base';

/** At which price an order trades, and for how long. */
@Component({
  selector: 'app-order-kind',
  imports: [SelectFieldComponent],
  template: `
    @let order = ticket().orderEntity;
    @let draft = ticket().draft;
    <app-select-field
      [label]="texts.ORDER_TYPE"
      [options]="orderTypes()"
      [value]="order.orderType"
      [disabled]="ticket().isLocked() || draft.isFixed('orderType')"
      (valueChange)="ticket().entry.onOrderTypeChange($event)"
    />
    <app-select-field
      [label]="texts.TIME_IN_FORCE"
      [options]="tifTypes()"
      [value]="draft.terms().tifType ? order.tifType : day.value"
      [disabled]="ticket().isLocked() || !draft.terms().tifType || draft.isFixed('tifType')"
      (valueChange)="ticket().entry.onTifTypeChange($event)"
    />
  `,
  host: { class: 'ticket__row' },
})
export class OrderKindComponent {
  readonly ticket = input.required<LiteOrderTicketBase>();
  /** What the ids of the choices begin with. */
  readonly typeId = input.required<string>();
  readonly tifId = input.required<string>();

  protected readonly texts = injectTexts();
  /** All that there is for parts of a share. */
  protected readonly day: TifChoice = { value: TifTypes.DAY_ORDER, isDisabled: false };
  protected readonly orderTypes = computed(() => {
    const { offer, uniqueId } = this.ticket();
    return offer.orderTypesList().map((value, index) => ({
      value,
      viewValue: codeText(LocalizationKeyPrefix.OrderType, value, this.texts),
      isDisabled: offer.isTypeLocked(value),
      id: `${this.typeId()}_${uniqueId}_${index}`,
    }));
  });
  protected readonly tifTypes = computed(() => {
    const { draft, offer, orderEntity, uniqueId } = this.ticket();
    const choices = draft.terms().tifType ? offer.tifTypesList() : [this.day];
    const shown = (tif: TifTypes) => (tif === orderEntity.tifType ? shownTif(orderEntity) : tif);
    return choices.map((choice, index) => ({
      ...choice,
      viewValue: codeText(LocalizationKeyPrefix.TifType, shown(choice.value), this.texts),
      id: `${this.tifId()}_${uniqueId}_${index}`,
    }));
  });
}
