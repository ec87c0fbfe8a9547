import { NgTemplateOutlet } from '@angular/common';
import { Component, Signal, TemplateRef, input, inputBinding, signal } from '@angular/core';
import { OrderEntity } from '@app/stores/trading/orders/order-entity';
import { SubmittedStep } from './last-step';
import { StepWindow } from './step-window';

interface TicketWithLastStep {
  readonly orderEntity: Pick<OrderEntity, 'step' | 'isConfirmationMode'>;
  readonly isInDialog: boolean;
  readonly isOneStopTrading: boolean;
  closeDialog(result: SubmittedStep): void;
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
 * as in one-stop trading. Both lead back to the form, and close the ticket once the order was accepted.
 */
export class LastStepPlace {
  /** It stays until the dialog has closed, although the order is empty again. */
  private readonly isDone = signal(false);

  constructor(
    private readonly ticket: TicketWithLastStep,
    content: Signal<TemplateRef<unknown>>,
    private readonly isBeside = () => ticket.isOneStopTrading,
  ) {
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

  /** A phone has left the view of an accepted order already, and a form that stays in sight is free for the next one. */
  leave(step: SubmittedStep): void {
    if (!step.isAccepted || this.isBeside()) return;
    this.isDone.set(this.ticket.isInDialog);
    this.ticket.closeDialog(step);
  }
}
