import { ElementRef, computed, effect, inject } from '@angular/core';
import { Layers } from '@app/core/navigation/layers.service';
import { OrderEntity } from '@app/stores/trading/orders/order-entity';
import { OpenDialog } from '../widget/dialog-data';

interface SteppedTicket {
  readonly order: () => OrderEntity;
  /** The ticket has a page of its own. */
  readonly isPage: () => boolean;
}

/**
 * Escape and the way back lead from the steps of an order to its form, with everything as it was typed. An order on its
 * way must not be left: the customer would send it again. To be called in the constructor of a ticket.
 */
export function leaveBySteps(dialogRef: OpenDialog | undefined, { order, isPage }: SteppedTicket): void {
  const isAfterForm = computed(() => order().isConfirmationMode);
  const returnToForm = () => {
    if (order().step !== 'sending') order().step = 'form';
  };
  if (!dialogRef) {
    inject(Layers).follow(() => isPage() && isAfterForm(), returnToForm);
    // Beside other widgets the key is meant for the ticket only where it has the focus.
    inject<ElementRef<HTMLElement>>(ElementRef).nativeElement.addEventListener('keydown', event => {
      if (event.key !== 'Escape' || event.defaultPrevented || isPage() || !isAfterForm()) return;
      event.preventDefault();
      returnToForm();
    });
    return;
  }
  effect(() => {
    dialogRef.disableClose = isAfterForm();
  });
  dialogRef.keydownEvents().subscribe(({ key }) => {
    if (key === 'Escape' && isAfterForm()) returnToForm();
  });
}
