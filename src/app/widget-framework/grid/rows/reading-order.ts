const indexOf = (row: Element) => Number(row.getAttribute('row-index'));

/**
 * Screen readers go by the order in the page, and the control puts rows in their places by style alone. Too dear for every
 * price that changes.
 */
export function putInReadingOrder(grid: HTMLElement): void {
  for (const parent of new Set([...grid.querySelectorAll('.ag-row')].map(row => row.parentElement))) {
    if (!parent) continue;
    const rows = [...parent.querySelectorAll(':scope > .ag-row')];
    arrange(
      parent,
      rows,
      rows.toSorted((one, other) => indexOf(one) - indexOf(other)),
    );
  }
}

/**
 * What is held at the right comes last in the page and has the highest numbers, also where lines begin there: of each row
 * the name would be read after the figures. Browsers number on from the first cells.
 */
export function putStartFirst(grid: HTMLElement): void {
  for (const start of grid.querySelectorAll('.ag-rtl .ag-grid-pinned-right-cells')) {
    const row = start.parentElement;
    const parts = [...(row?.children ?? [])];
    if (row) arrange(row, parts, [start, ...parts.filter(part => part !== start)]);
    for (const [place, cell] of start.querySelectorAll('[aria-colindex]').entries()) {
      cell.ariaColIndex = String(place + 1);
    }
  }
}

/** What has the focus stays where it is in the page, or would lose that: the others go around it. */
function arrange(parent: Element, present: readonly Element[], sorted: readonly Element[]): void {
  if (sorted.every((element, place) => element === present[place])) return;
  const focused = sorted.find(element => element.contains(element.ownerDocument.activeElement));
  const place = focused ? sorted.indexOf(focused) : 0;
  focused?.before(...sorted.slice(0, place));
  parent.append(...sorted.slice(focused ? place + 1 : 0));
}
