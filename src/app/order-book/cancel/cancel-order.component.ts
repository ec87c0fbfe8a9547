import { Component } from '@angular/core';
import { ReportedOrderEntity } from '@app/stores/trading/orders/order-records';
import { DataStateComponent } from '@app/widget-framework/data-state/data-state.component';
import { SubmittedStep } from '@app/widget-framework/order-tickets/last-step';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { OpenedOrder } from '../facts/opened-order';
import { OrderCancellationComponent } from './order-cancellation.component';

/** Cancels an order of any kind, in a window or as a view of a phone. */
@Component({
  selector: 'app-cancel-order',
  imports: [DataStateComponent, OrderCancellationComponent],
  template: `
    @if (opened.order(); as order) {
      <app-order-cancellation [order]="order" (done)="leave($event)" />
    } @else {
      <app-data-state [state]="opened.state()" (retry)="opened.load()" />
    }
  `,
  host: { class: 'window-view' },
})
export class CancelOrderComponent extends BaseWidgetComponent {
  declare readonly popupData: { readonly order: ReportedOrderEntity } | undefined;

  protected readonly opened = new OpenedOrder(this);

  /** A phone has left the view of an accepted cancellation already. */
  protected leave({ isAccepted }: SubmittedStep): void {
    if (isAccepted) this.closeDialog();
    else this.closeComponent();
  }
}

/** The names that options, treasury bills and bonds know it by. */
export {
  CancelOrderComponent as OptionCancelOrderComponent,
  CancelOrderComponent as OrderCancelDialogComponent,
  CancelOrderComponent as TreasuryCancelOrderComponent,
};
