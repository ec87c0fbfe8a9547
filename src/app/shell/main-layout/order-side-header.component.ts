import { Component, DestroyRef, computed, inject, signal } from '@angular/core';
import { OrderSides } from '@protocol/codes/orders';
import { LocalizationKeyPrefix } from '@app/constants/localization-keys';
import { PayloadOf } from '@app/core/events/notification-payloads';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { getLocalizationKeySuffix } from '@app/core/formatting/keys';
import { injectTexts } from '@app/core/localization/inject-texts';
import type {} from '@app/stores/trading/tickets/ticket-messages';
import { SelectFieldComponent } from '@app/widget-framework/shared-controls/select-field.component';

/** On phones the side of the order stands in place of the page's title, until the ticket asks to confirm it. */
@Component({
  selector: 'app-order-side-header',
  imports: [SelectFieldComponent],
  template: `
    @if (order(); as shown) {
      <app-select-field
        [aria-label]="texts.SIDE"
        [options]="sides()"
        [value]="shown.side"
        [disabled]="!!shown.isAmendOrder"
        (valueChange)="onOrderSideChange($event)"
      />
    } @else {
      <ng-content />
    }
  `,
  styles: `
    app-select-field {
      max-width: 200px;
    }
  `,
})
export class OrderSideHeaderComponent {
  private readonly notificationService = inject(NotificationService);
  protected readonly texts = injectTexts();
  private readonly ticket = signal<PayloadOf<NotificationTypes.OTActionList> | null>(null);

  protected readonly order = computed(() => {
    const order = this.ticket()?.orderEntity.live();
    return order && !order.isConfirmationMode ? order : null;
  });
  protected readonly sides = computed(() =>
    (this.ticket()?.orderSidesList ?? []).map(value => ({
      value,
      viewValue: this.nameOf(value),
      id: `ORD_SIDE_OPT_${value}`,
    })),
  );

  constructor() {
    const listening = this.notificationService.listen(NotificationTypes.OTActionList, ticket => {
      this.ticket.set(ticket);
    });
    inject(DestroyRef).onDestroy(() => {
      listening.unsubscribe();
    });
  }

  private nameOf(side: OrderSides): string {
    const suffix = getLocalizationKeySuffix(side);
    const optionText = this.order()?.isOptionOrder
      ? this.texts[LocalizationKeyPrefix.OrderSideOption + suffix]
      : undefined;
    return optionText ?? this.texts[LocalizationKeyPrefix.OrderSide + suffix] ?? side;
  }

  protected onOrderSideChange(side: OrderSides): void {
    this.notificationService.notify(NotificationTypes.OnHeaderOTActionChange, { side });
  }
}
