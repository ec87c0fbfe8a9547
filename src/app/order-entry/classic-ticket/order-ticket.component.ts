import { Component, input, inputBinding } from '@angular/core';
import { OrderTypes } from '@protocol/codes/orders';
import { WidgetTypes } from '@app/config/views/widget-types';
import { OrderTicketMode } from '@app/constants/order-tickets';
import { setFields } from '@app/core/live/set-fields';
import { SubmittedStep, hasArrivedLate } from '@app/widget-framework/order-tickets/last-step';
import { keepFocus } from '@app/widget-framework/shared-controls/keep-focus';
import { AdvancedOrderComponent } from '../advanced-order/advanced-order.component';
import { OrderEntryDetailComponent } from '../form/order-entry-detail.component';
import { OrderSubmitComponent } from '../form/order-submit.component';
import { OrderTicketStockComponent } from '../form/order-ticket-stock.component';
import { TicketSectionComponent } from '../form/ticket-section.component';
import { keptDraft } from '../ticket/kept-drafts.service';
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
  /** The ticket that has opened this one with a copy of its order. */
  readonly original = input<OrderTicketComponent>();

  protected readonly view = WidgetTypes.OrderTicket;

  constructor() {
    super();
    // A condition that came back from the window has its fields here until it is taken off.
    keepFocus(() => this.entry.conditions.advancedOrderType, '[id^=AdvancedOrder_]', { ifLost: true });
  }

  /** An order that nobody has answered is known in its window, too, until he makes another one of it. */
  protected override initOrder(): void {
    const original = this.original();
    if (original) this.keptDraft = keptDraft(original.draft);
    super.initOrder();
  }

  protected get hasAdvancedOrder(): boolean {
    const isTrailing = this.orderEntity.orderType === OrderTypes.TrailingStop;
    return !isTrailing && this.entry.conditions.advancedOrderSelectionTypes.length > 0;
  }

  /** Until its window is closed the order can be sent from there alone. */
  protected async invokeAdvanedOrderTicket(): Promise<void> {
    const { orderEntity } = this;
    if (orderEntity.isOrderSubmitted) return; // the second half of a double click
    const order = setFields(orderEntity.copy(), { orderOperationModes: OrderTicketMode.advancedOrderMode });
    orderEntity.step = 'checked';
    const bindings = [inputBinding('original', () => this)];
    const { result } = this.dialog.open(this.view, { order }, 'ticket', { bindings });
    const step = (await result) as SubmittedStep | undefined;
    // Once the window's order has arrived late, the next one may be on its way from here.
    if (orderEntity.step === 'checked') orderEntity.step = 'form';
    if (step?.isAccepted) this.beginNext();
    else this.charges.renew();
  }

  override onStepSubmitted(step: SubmittedStep): void {
    super.onStepSubmitted(step);
    const original = this.original();
    if (!original) return;
    original.draft.last = this.draft.last;
    if (step.isUnanswered) void original.takeUnanswered(this, step);
  }

  /** What its window has sent may have arrived: it stands here as if it had left from here. */
  private async takeUnanswered({ draft }: OrderTicketComponent, step: SubmittedStep): Promise<void> {
    this.goOnWith(keptDraft(draft));
    if (await hasArrivedLate(step, () => this.orderEntity)) this.beginNext();
  }
}
