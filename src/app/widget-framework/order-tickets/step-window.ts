import { Binding, Type, computed, effect, inject, untracked } from '@angular/core';
import { DialogRenderService } from '@app/core/dialogs/dialog-render.service';
import { OrderEntity } from '@app/stores/trading/orders/order-entity';

export interface ShownSteps {
  readonly component: Type<unknown>;
  readonly bindings: Binding[];
  /** Back to the form, with everything as it was typed. */
  readonly leave: () => void;
}

/**
 * Where a ticket stands beside other blocks, its order's steps have a window, for as long as the order is in one. A click
 * beside it doesn't close it: it may be the second half of the double click that has opened it.
 */
export class StepWindow {
  private readonly dialogRenderService = inject(DialogRenderService);

  constructor(order: () => OrderEntity, isWanted: () => boolean, { component, bindings, leave }: ShownSteps) {
    const isShown = computed(() => isWanted() && order().isConfirmationMode);
    const onEscape = () => {
      if (order().step !== 'sending') leave();
    };
    const options = { mustAnswer: true, onEscape, bindings };
    effect(onCleanup => {
      if (!isShown()) return;
      const { close } = untracked(() => this.dialogRenderService.open(component, undefined, 'steps', options));
      onCleanup(close);
    });
  }
}
