/** Puts the items of a list that are shown into another order; those between them that no screen shows stay. */
export function reorder<Item>(stored: readonly Item[], shown: readonly Item[]): Item[] {
  const moved = new Set(shown);
  const next = shown.values();
  return stored.map(item => (moved.has(item) ? (next.next().value ?? item) : item));
}

/** Puts items into an order that was kept earlier; what has come since then follows. */
export function inKeptOrder<Item>(items: readonly Item[], kept: readonly string[], keyOf: (item: Item) => string) {
  const places = new Map(kept.map((key, place) => [key, place]));
  const placeOf = (item: Item) => places.get(keyOf(item)) ?? kept.length;
  return items.toSorted((one, other) => placeOf(one) - placeOf(other));
}
