const steps: Readonly<Partial<Record<string, number>>> = { ArrowDown: 1, ArrowUp: -1 };

/** The arrow keys lead from the row of an open article to the one beside it, and open that. */
export function walkArticles<Item>(
  event: KeyboardEvent,
  items: readonly Item[],
  opened: Item | undefined,
): Item | undefined {
  const step = steps[event.code];
  if (!step || !opened) return opened;
  event.preventDefault();
  const next = Math.min(Math.max(items.indexOf(opened) + step, 0), items.length - 1);
  const place = event.currentTarget as HTMLElement; // a row, or what holds the list
  const rows = (place.closest('ul') ?? place).querySelectorAll<HTMLElement>('.article-row');
  rows[next]?.focus();
  return items[next];
}
