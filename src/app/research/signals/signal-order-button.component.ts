/*
 * Shows a button while `SignalOrders` allows an order for the signal, green for a positive
 * direction and red otherwise, and hands the same signal back on a click. The host has `display:
 * contents`, so it makes no box of its own and leaves no gap when there is no button.
 */
import { Component, inject, input } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { SignalsRecord } from '@protocol/services/signals';
import { injectTexts } from '@app/core/localization/inject-texts';
import { SignalOrders } from './signal-orders.service';

/** Leads to the order that a signal suggests, as long as it can be given. */
@Component({
  selector: 'app-signal-order-button',
  imports: [MatButton],
  template: `
    @if (orders.canOrder(signal())) {
      <button
        type="button"
        matButton="filled"
        [class]="signal().direction > 0 ? 'btn-primary-green' : 'btn-primary-red'"
        (click)="orders.openOrderTicket(signal())"
      >
        {{ texts.PLACE_ORDERS }}
      </button>
    }
  `,
  styles: ':host { display: contents; }',
})
export class SignalOrderButtonComponent {
  readonly signal = input.required<SignalsRecord>();

  protected readonly orders = inject(SignalOrders);
  protected readonly texts = injectTexts();
}
