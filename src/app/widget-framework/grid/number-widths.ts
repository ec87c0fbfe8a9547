import { ColDef, Column, GridApi, ValueFormatterParams } from 'ag-grid-community';

/** Pixels of a digit, sign or letter in strong type, and of a point, comma or hyphen. */
const CHARACTER_WIDTH = 6.9;
const POINT_WIDTH = 3.1;
const CELL_PADDING = 18;

/** Remembers the longest number that each column has shown, so that none is cut. */
export class NumberWidths {
  private readonly widths = new Map<string, number>();

  constructor(private readonly grown: () => void) {}

  /** The column tells what it writes from now on; texts may be cut and are not watched. */
  watch<Row>(column: ColDef<Row>): ColDef<Row> {
    const { valueFormatter, cellClass } = column;
    if (typeof valueFormatter !== 'function' || !/\bnum\b/.test(String(cellClass))) return column;
    const hasTwoLines = String(cellClass).includes('has-two-lines');
    let longest = 0;
    return {
      ...column,
      valueFormatter: (cell: ValueFormatterParams<Row>) => {
        const text = valueFormatter(cell);
        const line = hasTwoLines ? (text.split(' ')[0] ?? '') : text; // the currency goes below
        if (line.length > longest) {
          longest = line.length;
          this.take(cell.column.getColId(), line);
        }
        return text;
      },
    };
  }

  /** What the column needs; undefined where its own width is enough. */
  of(column: Column): number | undefined {
    const width = this.widths.get(column.getColId());
    return width && width > (column.getColDef().width ?? 0) ? width : undefined;
  }

  /**
   * Pixels that the columns need beyond what they are described with, and what narrower neighbours can't give. One
   * without a width takes what there is.
   */
  growth<Row>(api: GridApi<Row>): number {
    const growths = api.getAllDisplayedColumns().map(column => {
      const { width, minWidth = width } = column.getColDef();
      return width === undefined ? 0 : (this.of(column) ?? minWidth ?? 0) - width;
    });
    return Math.max(
      0,
      growths.reduce((sum, growth) => sum + growth, 0),
    );
  }

  private take(id: string, text: string): void {
    const points = text.match(/[.,-]/g)?.length ?? 0;
    const width = Math.ceil((text.length - points) * CHARACTER_WIDTH + points * POINT_WIDTH + CELL_PADDING);
    if (width <= (this.widths.get(id) ?? 0)) return;
    this.widths.set(id, width);
    this.grown();
  }
}
