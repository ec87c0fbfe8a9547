import { Binding, Type, computed, effect, inject, untracked } from '@angular/core';
import { MatDialog, MatDialogRef } from '@angular/material/dialog';
import { OrderEntity } from '@app/stores/trading/orders/order-entity';

export interface ShownSteps {
  readonly component: Type<unknown>;
  readonly bindings: Binding[];
  /** Back to the form, with everything as it was typed. */
  readonly leave: () => void;
}

/** Where a ticket stands beside other blocks, its order's steps have a dialog, for as long as the order is in one. */
export class StepWindow {
  private readonly dialog = inject(MatDialog);

  constructor(order: () => OrderEntity, isWanted: () => boolean, steps: ShownSteps) {
    const isShown = computed(() => isWanted() && order().isConfirmationMode);
    effect(onCleanup => {
      if (!isShown()) return;
      const dialogRef = untracked(() => this.open(steps));
      dialogRef.keydownEvents().subscribe(({ key }) => {
        if (key === 'Escape' && order().step !== 'sending') steps.leave();
      });
      onCleanup(() => {
        dialogRef.close();
      });
    });
  }

  /** A click beside the step doesn't close it: it may be the second half of the double click that has opened it. */
  private open({ component, bindings }: ShownSteps): MatDialogRef<unknown> {
    return this.dialog.open(component, {
      width: '653px',
      panelClass: 'order-ticket-popup',
      disableClose: true,
      bindings,
    });
  }
}
