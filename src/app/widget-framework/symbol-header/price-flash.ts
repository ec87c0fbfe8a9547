import { Signal, computed, linkedSignal } from '@angular/core';
import { conditionalClasses } from '@app/core/formatting/number-display';

interface ShownPrice {
  /** Whose price it is: that of another symbol is no move. */
  readonly of: unknown;
  readonly price: number;
}

/** The class with which a price flashes. One that is there already would not flash again: two take turns. */
export function priceFlash(shown: () => ShownPrice): Signal<string> {
  const moves = linkedSignal<ShownPrice, ShownPrice & { readonly flash: string }>({
    source: shown,
    computation: ({ of, price }, previous) => {
      const former = previous?.value;
      if (!former?.price || former.of !== of) return { of, price, flash: '' };
      if (former.price === price) return former;
      const flash = conditionalClasses(price - former.price, 'flash-up', 'flash-down');
      return { of, price, flash: former.flash === flash ? `${flash} flash-again` : flash };
    },
  });
  return computed(() => moves().flash);
}
