import { Component, inject, outputBinding } from '@angular/core';
import { OrderTypes } from '@protocol/codes/orders';
import { WidgetTypes } from '@app/config/views/widget-types';
import { OrderTicketMode } from '@app/constants/order-tickets';
import { OrderSubmissions } from '@app/stores/trading/submission/order-submissions.service';
import { SubmittedStep } from '@app/widget-framework/order-tickets/last-step';
import { AdvancedOrderComponent } from '../advanced-order/advanced-order.component';
import { OrderEntryDetailComponent } from '../form/order-entry-detail.component';
import { OrderSubmitComponent } from '../form/order-submit.component';
import { OrderTicketStockComponent } from '../form/order-ticket-stock.component';
import { TicketSectionComponent } from '../form/ticket-section.component';
import { LiteOrderTicketBase } from '../ticket/lite-order-ticket-base';
import { SymbolTicketComponent } from '../ticket/symbol-ticket.component';
import { TicketActionsComponent } from '../ticket/ticket-actions.component';

/** The full ticket of the classic frame. Beside a quote it has no room for conditions: these open with a copy of the order. */
@Component({
  selector: 'app-order-ticket',
  imports: [
    AdvancedOrderComponent,
    OrderEntryDetailComponent,
    OrderSubmitComponent,
    OrderTicketStockComponent,
    SymbolTicketComponent,
    TicketActionsComponent,
    TicketSectionComponent,
  ],
  templateUrl: './order-ticket.component.html',
  styleUrl: './order-ticket.component.scss',
  host: { '[class.is-dialog]': 'invokeAsPopup' },
})
export class OrderTicketComponent extends LiteOrderTicketBase {
  protected readonly view = WidgetTypes.OrderTicket;
  private readonly orderSubmissions = inject(OrderSubmissions);

  protected get hasAdvancedOrder(): boolean {
    const isTrailing = this.orderEntity.orderType === OrderTypes.TrailingStop;
    return !isTrailing && this.entry.conditions.advancedOrderSelectionTypes.length > 0;
  }

  /** Until its window is closed the order can be sent from there alone. */
  protected async invokeAdvanedOrderTicket(): Promise<void> {
    const { orderEntity } = this;
    if (orderEntity.isOrderSubmitted) return; // the second half of a double click
    const order = Object.assign(orderEntity.copy(), { orderOperationModes: OrderTicketMode.advancedOrderMode });
    orderEntity.step = 'checked';
    let isUnanswered = false;
    const bindings = [outputBinding<SubmittedStep>('submitted', step => (isUnanswered ||= !!step.isUnanswered))];
    const { result } = this.dialog.open(this.view, { order }, 'ticket', { bindings });
    const step = (await result) as SubmittedStep | undefined;
    orderEntity.step = 'form';
    // One that may have arrived doesn't stand here ready to be sent once more.
    if (step?.isAccepted || (isUnanswered && this.orderSubmissions.awaitsOrderList())) this.onClickReset();
  }
}
