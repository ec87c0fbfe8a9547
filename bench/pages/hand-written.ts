import { COLUMNS, Quote, ROW_HEIGHT } from './columns';
import { StartPage } from './page';
import { subscribeQuotes } from './subscription';

/** A box whose content never moves its neighbours, so that a new text lays out one cell alone. */
function addBox(parent: HTMLElement, role: string, style: Partial<CSSStyleDeclaration>): HTMLElement {
  const box = parent.appendChild(document.createElement('div'));
  box.role = role;
  Object.assign(box.style, { contain: 'strict', height: `${ROW_HEIGHT}px`, ...style });
  return box;
}

function addCells(row: HTMLElement): Text[] {
  row.style.display = 'flex';
  return COLUMNS.map(() => addBox(row, 'cell', { flex: '1' }).appendChild(document.createTextNode('')));
}

/** One row of the list; it remembers what it shows and writes only what differs. */
class Row {
  private readonly values: Record<string, unknown> = {};
  private readonly cells: readonly Text[];

  constructor(host: HTMLElement) {
    this.cells = addCells(addBox(host, 'row', {}));
  }

  apply(quote: Quote): void {
    Object.assign(this.values, quote);
  }

  write(): void {
    for (const [index, cell] of this.cells.entries()) {
      const column = COLUMNS[index];
      const text = column?.format(this.values[column.field]) ?? '';
      if (cell.data !== text) cell.data = text;
    }
  }
}

/** The least a browser can do: changed cells are written once a frame, and nothing else happens. */
export const startHandWritten: StartPage = (host, feedAddress, symbolKeys) => {
  const titles = addCells(addBox(host, 'row', {}));
  for (const [index, title] of titles.entries()) title.data = COLUMNS[index]?.title ?? '';
  const rows = new Map(symbolKeys.map(key => [key.slice(key.indexOf('~') + 1), new Row(host)]));
  const changed = new Set<Row>();
  const write = () => {
    for (const row of changed) row.write();
    changed.clear();
  };
  subscribeQuotes(feedAddress, symbolKeys, quote => {
    const row = rows.get(quote.symbolCode);
    if (!row) return;
    row.apply(quote);
    if (changed.size === 0) requestAnimationFrame(write);
    changed.add(row);
  });
};
