import { computed, effect, signal } from '@angular/core';
import { TimeIntervals } from '@app/config/time-intervals';
import { OrderEntity } from '@app/stores/trading/orders/order-entity';

interface ChargedStep {
  readonly order: () => Pick<OrderEntity, 'commission'>;
  readonly areAsked: () => boolean;
  /** Without a line nobody can tell the charges: they are late only some time after it is back. */
  readonly hasLine: () => boolean;
}

/** Nobody sends an order without knowing what it costs, unless he says so after a while in which no answer has come. */
export class AwaitedCharges {
  readonly isAgreed = signal(false);
  readonly areUnknown = computed(() => this.isLate() && !this.areKnown());
  readonly keepOrder = computed(() => !this.areKnown() && !(this.areUnknown() && this.isAgreed()));

  private readonly areKnown = computed(() => !this.step.areAsked() || this.step.order().commission !== undefined);
  private readonly isLate = signal(false);

  constructor(private readonly step: ChargedStep) {
    effect(onCleanup => {
      this.isLate.set(false);
      if (this.areKnown() || !step.hasLine()) return;
      const timer = setTimeout(() => {
        this.isLate.set(true);
      }, TimeIntervals.FiveSeconds);
      onCleanup(() => {
        clearTimeout(timer);
      });
    });
  }
}
