import { addBox } from './boxes';
import { COLUMNS, Quote } from './columns';
import { StartPage } from './page';
import { subscribe } from './subscription';

function addRow(host: HTMLElement): Text[] {
  const row = addBox(host, { display: 'flex' });
  row.role = 'row';
  return COLUMNS.map(() => addBox(row, { flex: '1' }).appendChild(document.createTextNode('')));
}

/** One row of the list; it remembers what it shows and writes only what differs. */
class Row {
  private readonly values: Record<string, unknown> = {};
  private readonly cells: readonly Text[];

  constructor(host: HTMLElement) {
    this.cells = addRow(host);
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
export const startHandWrittenList: StartPage = (host, feedAddress, symbolKeys) => {
  const titles = addRow(host);
  for (const [index, title] of titles.entries()) title.data = COLUMNS[index]?.title ?? '';
  const rows = new Map(symbolKeys.map(key => [key.slice(key.indexOf('~') + 1), new Row(host)]));
  const changed = new Set<Row>();
  const write = () => {
    for (const row of changed) row.write();
    changed.clear();
  };
  subscribe(feedAddress, symbolKeys, quote => {
    const row = rows.get(quote.symbolCode);
    if (!row) return;
    row.apply(quote);
    if (changed.size === 0) requestAnimationFrame(write);
    changed.add(row);
  });
};
