const indexOf = (row: Element) => Number(row.getAttribute('row-index'));

/**
 * Screen readers go by the order in the page, and the control puts rows in their places by style alone. The row with the
 * focus stays where it is in the page, or would lose that: the others go around it. Too dear for every price that changes.
 */
export function putInReadingOrder(grid: HTMLElement): void {
  for (const parent of new Set([...grid.querySelectorAll('.ag-row')].map(row => row.parentElement))) {
    if (!parent) continue;
    const rows = [...parent.querySelectorAll(':scope > .ag-row')];
    const sorted = rows.toSorted((one, other) => indexOf(one) - indexOf(other));
    if (sorted.every((row, place) => row === rows[place])) continue;
    const focused = sorted.find(row => row.contains(row.ownerDocument.activeElement));
    const place = focused ? sorted.indexOf(focused) : 0;
    focused?.before(...sorted.slice(0, place));
    parent.append(...sorted.slice(focused ? place + 1 : 0));
  }
}
