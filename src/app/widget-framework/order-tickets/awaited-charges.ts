import { DestroyRef, computed, inject, signal } from '@angular/core';
import { TimeIntervals } from '@app/config/time-intervals';
import { OrderEntity } from '@app/stores/trading/orders/order-entity';

/** Nobody sends an order without knowing what it costs, unless he says so after a while in which no answer has come. */
export class AwaitedCharges {
  readonly isAgreed = signal(false);
  readonly areUnknown = computed(() => this.isLate() && !this.areKnown());
  readonly keepOrder = computed(() => !this.areKnown() && !(this.areUnknown() && this.isAgreed()));

  private readonly isLate = signal(false);
  private readonly areKnown = computed(() => !this.areAsked() || this.order().commission !== undefined);

  constructor(
    private readonly order: () => Pick<OrderEntity, 'commission'>,
    private readonly areAsked: () => boolean,
  ) {
    const timer = setTimeout(() => {
      this.isLate.set(true);
    }, TimeIntervals.FiveSeconds);
    inject(DestroyRef).onDestroy(() => {
      clearTimeout(timer);
    });
  }
}
