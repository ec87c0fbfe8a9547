import { Signal, computed, effect, linkedSignal, signal } from '@angular/core';

interface ShownPrice {
  /** Whose price it is: that of another symbol is no move. */
  readonly of: unknown;
  readonly price: number;
}

interface Move extends ShownPrice {
  readonly direction: '' | 'up' | 'down';
}

const REST_MS = 300;

/** The class with which a price flashes, as in lists: its mark fades only when the price has come to rest. */
export function priceFlash(shown: () => ShownPrice): Signal<string> {
  const move = linkedSignal<ShownPrice, Move>({
    source: shown,
    computation: ({ of, price }, previous) => {
      const former = previous?.value;
      if (!former?.price || former.of !== of) return { of, price, direction: '' };
      return former.price === price ? former : { of, price, direction: price > former.price ? 'up' : 'down' };
    },
  });
  const settled = signal<Move | undefined>(undefined);
  effect(onCleanup => {
    const present = move();
    const timer = setTimeout(() => {
      settled.set(present);
    }, REST_MS);
    onCleanup(() => {
      clearTimeout(timer);
    });
  });
  return computed(() => {
    const { direction } = move();
    return direction && `${settled() === move() ? 'settled' : 'moved'}-${direction}`;
  });
}
