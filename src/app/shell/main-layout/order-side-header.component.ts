import { Component, DestroyRef, computed, inject, signal } from '@angular/core';
import { MatFormField } from '@angular/material/form-field';
import { MatOption, MatSelect } from '@angular/material/select';
import { OrderSides } from '@protocol/codes/orders';
import { LocalizationKeyPrefix } from '@app/constants/localization-keys';
import { PayloadOf } from '@app/core/events/notification-payloads';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { getLocalizationKeySuffix } from '@app/core/formatting/keys';
import { injectTexts } from '@app/core/localization/inject-texts';
import type {} from '@app/stores/trading/tickets/ticket-messages';

/** On phones the side of the order stands in place of the page's title, until the ticket asks to confirm it. */
@Component({
  selector: 'app-order-side-header',
  imports: [MatFormField, MatOption, MatSelect],
  template: `
    @if (order(); as shown) {
      <mat-form-field>
        <mat-select
          [aria-label]="texts.SIDE"
          [value]="shown.side"
          [disabled]="shown.isAmendOrder"
          (valueChange)="onOrderSideChange($event)"
        >
          @for (side of sides(); track side) {
            <mat-option [value]="side" [id]="'ORD_SIDE_OPT_' + side">{{ nameOf(side) }}</mat-option>
          }
        </mat-select>
      </mat-form-field>
    } @else {
      <ng-content />
    }
  `,
  styles: `
    mat-form-field {
      max-width: 200px;
    }
  `,
})
export class OrderSideHeaderComponent {
  private readonly notificationService = inject(NotificationService);
  protected readonly texts = injectTexts();
  private readonly ticket = signal<PayloadOf<NotificationTypes.OTActionList> | null>(null);

  protected readonly sides = computed(() => this.ticket()?.orderSidesList ?? []);
  protected readonly order = computed(() => {
    const order = this.ticket()?.orderEntity.live();
    return order && !order.isConfirmationMode ? order : null;
  });

  constructor() {
    const listening = this.notificationService.listen(NotificationTypes.OTActionList, ticket => {
      this.ticket.set(ticket);
    });
    inject(DestroyRef).onDestroy(() => {
      listening.unsubscribe();
    });
  }

  protected nameOf(side: OrderSides): string {
    const { OrderSide, OrderSideOption } = LocalizationKeyPrefix;
    const suffix = getLocalizationKeySuffix(side);
    const optionText = this.order()?.isOptionOrder ? this.texts[OrderSideOption + suffix] : undefined;
    return optionText ?? this.texts[OrderSide + suffix] ?? side;
  }

  protected onOrderSideChange(side: OrderSides): void {
    this.notificationService.notify(NotificationTypes.OnHeaderOTActionChange, { side });
  }
}
