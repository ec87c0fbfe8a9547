import { NgTemplateOutlet } from '@angular/common';
import { Component, Signal, TemplateRef, input, inputBinding } from '@angular/core';
import { INITIAL_FOCUS } from '@app/core/dialogs/initial-focus';
import { OrderEntity } from '@app/stores/trading/orders/order-entity';
import { keepFocus } from '../shared-controls/keep-focus';
import { SendingTicket, leaveOnceSent } from './leave-once-sent';
import { StepWindow } from './step-window';

interface TicketWithLastStep extends SendingTicket {
  readonly orderEntity: Pick<OrderEntity, 'step' | 'isConfirmationMode'>;
  readonly isOneStopTrading: boolean;
}

/** What a ticket shows in a window is written in the ticket's own template. */
@Component({
  selector: 'app-last-step-window',
  imports: [NgTemplateOutlet],
  template: `<ng-container [ngTemplateOutlet]="content()" />`,
})
class LastStepWindowComponent {
  readonly content = input.required<TemplateRef<unknown>>();
}

/**
 * Where a ticket has its last step, which stands in a template of its own: in place of the form, or in a window beside it,
 * as in one-stop trading. Both lead back to the form, and close the ticket once the order was accepted. `begin`: the form
 * stays in sight, for the next order.
 */
export class LastStepPlace {
  /** It stays until the dialog has closed, although the order is empty again. */
  private readonly isDone: Signal<boolean>;

  constructor(
    private readonly ticket: TicketWithLastStep,
    content: Signal<TemplateRef<unknown>>,
    begin: () => void,
    private readonly isBeside = () => ticket.isOneStopTrading,
  ) {
    this.isDone = leaveOnceSent(ticket, { isBeside, begin });
    // Under a finger a field that gets the focus would bring up the keyboard.
    if (!ticket.isMobileDevice) keepFocus(() => this.isInForm, [INITIAL_FOCUS, 'input'], { ifLost: true });
    new StepWindow(() => isBeside() && ticket.orderEntity.isConfirmationMode, {
      component: LastStepWindowComponent,
      bindings: [inputBinding('content', content)],
      isSending: () => ticket.orderEntity.step === 'sending',
      leave: () => {
        this.edit();
      },
    });
  }

  get isInForm(): boolean {
    return this.isDone() || (this.ticket.orderEntity.isConfirmationMode && !this.isBeside());
  }

  edit(): void {
    this.ticket.orderEntity.step = 'form';
  }
}
