import { computed, effect, inject, untracked } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { filter, scan } from 'rxjs';
import { Channels } from '@protocol/codes/connections';
import { TimeIntervals } from '@app/config/time-intervals';
import { DataService } from '@app/core/connections/data.service';
import { setFields } from '@app/core/live/set-fields';
import { OrderEntity } from '@app/stores/trading/orders/order-entity';
import { injectFeesQuestion } from '@app/stores/trading/tickets/order-fees';

/** What the charges of an order hang on. */
type ChargedOrder = Readonly<Record<string, string | number | null | undefined>>;

/**
 * Asks what an order costs on top, anew for whatever changes that, and writes it into the order. Charges of other figures,
 * or of before the line broke, are forgotten at once.
 */
export class AskedCharges {
  private readonly question = injectFeesQuestion(() => this.order());

  constructor(
    private readonly order: () => OrderEntity,
    charged: () => ChargedOrder | undefined,
    /** None for an order that isn't typed any more: who reads it waits for its charges. */
    restMs: number = TimeIntervals.FiveHundredMSeconds,
  ) {
    // Whatever is written into the order wakes its readers, the charges too: only what they hang on counts.
    const asked = computed(charged, { equal: (one, other) => JSON.stringify(one) === JSON.stringify(other) });
    const logins = countTradeLogins();
    effect(onCleanup => {
      logins();
      const record = asked();
      untracked(() => {
        this.forget();
      });
      if (!record) return;
      const timer = setTimeout(() => {
        void this.question.ask(record);
      }, restMs);
      onCleanup(() => {
        clearTimeout(timer);
      });
    });
  }

  private forget(): void {
    this.question.forget();
    setFields(this.order(), { commission: undefined, vat: undefined, stampDuty: undefined });
  }
}

function countTradeLogins() {
  const logins = inject(DataService).loggedIn$.pipe(
    filter(channel => channel === Channels.Trade),
    scan(count => count + 1, 0),
  );
  return toSignal(logins, { initialValue: 0 });
}
