import { computed } from '@angular/core';
import { takeUntilDestroyed, toObservable } from '@angular/core/rxjs-interop';
import { auditTime } from 'rxjs';
import { TimeIntervals } from '@app/config/time-intervals';

/** An order whose price, and maybe quantity, is proposed for as long as the customer types none. */
interface ProposingEntry {
  /** The cursor stands in the price: it must not change under his hands. */
  readonly isPriceHeld: () => boolean;
  /** Proposes what the market offers now, unless something was typed or the price is held. */
  followMarket(): void;
}

/**
 * Lets what is proposed follow what the market offers, until the order leaves its form. Not with each change of a busy
 * market: what the order costs is asked anew each time. To be called where injection is possible.
 */
export function followMarket(
  entry: ProposingEntry,
  isLocked: () => boolean,
  offers: () => readonly (number | undefined)[],
): void {
  const followed = computed(() => (isLocked() ? undefined : [entry.isPriceHeld(), ...offers()].join()));
  toObservable(followed)
    .pipe(auditTime(TimeIntervals.OneSecond), takeUntilDestroyed())
    .subscribe(() => {
      if (!isLocked()) entry.followMarket();
    });
}
