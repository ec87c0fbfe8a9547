import { ColDef, Column, ValueFormatterParams } from 'ag-grid-community';

/** Pixels of a digit, sign or letter in strong type, and of a point, comma or hyphen. */
const CHARACTER_WIDTH = 6.9;
const POINT_WIDTH = 3.1;
/** Of a letter in the name of a column. */
const NAME_WIDTH = 5.6;
const CELL_PADDING = 18;
/** Below it nothing would be left of the header. */
const LEAST_WIDTH = 46;
const FIGURES = /^[\d\s.,:%+\-\u2212]+$/;
const PROBE = '0'.repeat(20);

/** Remembers the longest number that each column has shown, so that none is cut. */
export class NumberWidths {
  /** How much larger than designed texts are: phones and browsers have a setting for it. */
  scale = 1;
  /** Of the texts alone, as large as they are designed. */
  private readonly widths = new Map<string, number>();

  constructor(private readonly grown: () => void) {}

  measure(grid: HTMLElement): void {
    const probe = grid.ownerDocument.createElement('span');
    probe.className = 'num strong';
    Object.assign(probe.style, { position: 'absolute', visibility: 'hidden', fontSize: 'var(--fs-data)' });
    probe.textContent = PROBE;
    grid.append(probe);
    this.scale = Math.max(1, probe.getBoundingClientRect().width / (PROBE.length * CHARACTER_WIDTH));
    probe.remove();
  }

  /** The column tells what it writes from now on. Dates and order numbers count too, names may be cut. */
  watch<Row>(column: ColDef<Row>): ColDef<Row> {
    const { valueFormatter, cellClass } = column;
    if (typeof valueFormatter !== 'function') return column;
    const isNumber = /\bnum\b/.test(String(cellClass));
    const hasTwoLines = String(cellClass).includes('has-two-lines');
    let longest = 0;
    return {
      ...column,
      valueFormatter: (cell: ValueFormatterParams<Row>) => {
        const text = valueFormatter(cell);
        const line = hasTwoLines ? (text.split(' ')[0] ?? '') : text; // the currency goes below
        // As many characters may need more room: a point is narrow.
        if (line.length >= longest && (isNumber || FIGURES.test(line))) {
          longest = line.length;
          this.take(cell.column.getColId(), line);
        }
        return text;
      },
    };
  }

  /** What its longest number needs; undefined until it has shown one. */
  numberWidth(column: Column): number | undefined {
    const text = this.widths.get(column.getColId());
    return text && Math.ceil(text * this.scale + CELL_PADDING);
  }

  /** As it is described, or as wide as its longest number. */
  widthOf(column: Column): number {
    const { width, minWidth = width } = column.getColDef();
    return Math.max(this.scaled(minWidth ?? 0), this.numberWidth(column) ?? 0);
  }

  /** Of the column's name, which wraps between words on phones. */
  nameWidth(column: Column): number {
    const { headerName = '', wrapHeaderText } = column.getColDef();
    const lines = wrapHeaderText ? headerName.split(' ') : [headerName];
    const longest = Math.max(...lines.map(line => line.length));
    return Math.ceil(longest * NAME_WIDTH * this.scale + CELL_PADDING);
  }

  /** Where there is no room to spare a number needs no more than itself, unless the grid makes its column no narrower. */
  leastWidthOf(column: Column): number {
    const { width, minWidth } = column.getColDef();
    const number = this.numberWidth(column);
    return number ? Math.max(minWidth ?? LEAST_WIDTH, number) : this.scaled(minWidth ?? width ?? 0);
  }

  private scaled(width: number): number {
    return Math.ceil((width - CELL_PADDING) * this.scale + CELL_PADDING);
  }

  private take(id: string, text: string): void {
    const points = text.match(/[.,-]/g)?.length ?? 0;
    const width = (text.length - points) * CHARACTER_WIDTH + points * POINT_WIDTH;
    if (width <= (this.widths.get(id) ?? 0)) return;
    this.widths.set(id, width);
    this.grown();
  }
}
