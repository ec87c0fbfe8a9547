import { ColDef, Column, GridApi, ValueFormatterParams } from 'ag-grid-community';
import { dropColumns } from './drop-columns';
import { NumberWidths } from './number-widths';

describe('NumberWidths', () => {
  const columnOf = (id: string, definition: ColDef, isVisible = true) =>
    ({ getColId: () => id, getColDef: () => definition, isVisible: () => isVisible }) as unknown as Column;

  /** Writes a value as the column's cell does. */
  function write(numbers: NumberWidths, column: Column, value: string): void {
    // Watches anew at each call, so the longest length starts from 0 again; what lasts between
    // calls is the width kept under the column's id.
    const { valueFormatter } = numbers.watch(column.getColDef());
    if (typeof valueFormatter === 'function') valueFormatter({ value, column } as unknown as ValueFormatterParams);
  }
  const valueFormatter = ({ value }: { readonly value: unknown }) => String(value);

  // The second case has ten digits and two points: 10 * 6.9 + 2 * 3.1 + 18 = 93.2, rounded up to
  // 94. The first needs only 42, so the described 60 and the least width of 46 win.
  it.each([
    ['a number that fits', { width: 60, cellClass: 'num strong' }, '4.53', 60, 46],
    ['a longer one', { width: 60, cellClass: 'num strong' }, '18,234.07891', 94, 94],
    ['one without a width of its own', { cellClass: 'num' }, '4,381,444', 73, 73],
    ['one whose currency can stand below', { width: 60, cellClass: 'num has-two-lines' }, '20.00 USD', 60, 49],
    ['a day', { width: 60 }, '21-12-2026', 80, 80],
    ['a code of digits among names', { width: 140, minWidth: 76 }, '1010', 76, 76],
    ['a name, which may be cut', { width: 60 }, 'Olive Wall Insurance', 60, 60],
  ])('gives a column room for %s', (_name, described, text, width, least) => {
    const grown = vi.fn();
    const numbers = new NumberWidths(grown);
    const column = columnOf('column', { ...described, valueFormatter });
    write(numbers, column, text);
    expect([numbers.widthOf(column), numbers.leastWidthOf(column)]).toEqual([width, least]);
    const calls = grown.mock.calls.length;
    // The same text is measured again but is no wider than the one kept, so nobody is told;
    // otherwise each redrawn cell would report growth.
    write(numbers, column, text);
    expect(grown).toHaveBeenCalledTimes(calls);
  });

  it('tells the wider of two numbers with as many characters', () => {
    const numbers = new NumberWidths(vi.fn());
    const column = columnOf('column', { width: 46, cellClass: 'num', valueFormatter });
    // All have eight characters, but the second has one point instead of two and needs 69.4
    // pixels, the others 65.6. The last must not narrow the column again.
    for (const text of ['2,348.68', '0.569492', '1,000.25']) write(numbers, column, text);
    expect(numbers.widthOf(column)).toBe(70);
  });

  const giveWay = (widths: readonly number[]) =>
    [undefined, 300, 290].map((fitsFrom, index) =>
      columnOf(String(index), { width: widths[index], context: { described: { fitsFrom } } }),
    );

  it('leaves the room of a column that gives way to the next one', () => {
    // Together they ask for 478 of 360 pixels; without the third 218 remain, so the second can
    // stay.
    const columns = giveWay([118, 100, 260]);
    const setColumnsVisible = vi.fn();
    const api = { getColumns: () => columns, setColumnsVisible } as unknown as GridApi;
    dropColumns(api, 360, new NumberWidths(vi.fn()));
    expect(setColumnsVisible.mock.calls).toEqual([[[columns[2]], false]]);
  });

  it('lets columns give way one after the other when texts are larger than designed', () => {
    const numbers = new NumberWidths(vi.fn());
    const columns = giveWay([118, 118, 118]);
    const setColumnsVisible = vi.fn();
    const api = { getColumns: () => columns, setColumnsVisible } as unknown as GridApi;
    dropColumns(api, 360, numbers);
    expect(setColumnsVisible).not.toHaveBeenCalled();
    // Only the text part grows, not the padding: 118 becomes 100 * 1.3 + 18 = 148. Three columns
    // then need 444 instead of 354 pixels, two need 296.
    numbers.scale = 1.3;
    dropColumns(api, 360, numbers);
    expect(setColumnsVisible.mock.calls).toEqual([[[columns[1]], false]]);
  });
});
