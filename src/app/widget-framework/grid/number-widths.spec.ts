import { ColDef, Column, GridApi, ValueFormatterParams } from 'ag-grid-community';
import { NumberWidths } from './number-widths';

describe('NumberWidths', () => {
  it('asks for room as soon as a number is longer than its column', () => {
    const grown = vi.fn();
    const numbers = new NumberWidths(grown);
    const described: ColDef = { width: 60, cellClass: 'num strong', valueFormatter: ({ value }) => String(value) };
    const company: ColDef = { width: 140, minWidth: 130 };
    const columnOf = (id: string, definition: ColDef) =>
      ({ getColId: () => id, getColDef: () => definition }) as unknown as Column;
    const column = columnOf('bid', described);
    const api = { getAllDisplayedColumns: () => [column, columnOf('name', company)] } as unknown as GridApi;
    const { valueFormatter } = numbers.watch(described);
    const write = (value: string) =>
      typeof valueFormatter === 'function' && valueFormatter({ value, column } as unknown as ValueFormatterParams);

    expect(write('4.53')).toBe('4.53');
    expect(numbers.of(column)).toBeUndefined();
    write('18,234.07891');
    expect(numbers.of(column)).toBeGreaterThan(80);
    expect(numbers.growth(api)).toBe((numbers.of(column) ?? 0) - 60 - 10); // the name gives what it can spare
    const calls = grown.mock.calls.length;
    write('18,234.07892');
    expect(grown).toHaveBeenCalledTimes(calls);
  });

  it('leaves a column without a width of its own to what there is', () => {
    const numbers = new NumberWidths(vi.fn());
    const described: ColDef = { cellClass: 'num', valueFormatter: ({ value }) => String(value) };
    const column = { getColId: () => 'volume', getColDef: () => described } as unknown as Column;
    const { valueFormatter } = numbers.watch(described);
    if (typeof valueFormatter === 'function') valueFormatter({ value: '4,381,444', column } as never);
    expect(numbers.of(column)).toBeGreaterThan(60);
    expect(numbers.growth({ getAllDisplayedColumns: () => [column] } as unknown as GridApi)).toBe(0);
  });

  it('asks for the number alone where the currency can stand below it', () => {
    const numbers = new NumberWidths(vi.fn());
    const described: ColDef = {
      width: 60,
      cellClass: 'num has-two-lines',
      valueFormatter: ({ value }) => String(value),
    };
    const column = { getColId: () => 'amount', getColDef: () => described } as unknown as Column;
    const { valueFormatter } = numbers.watch(described);
    const write = (value: string) =>
      typeof valueFormatter === 'function' && valueFormatter({ value, column } as unknown as ValueFormatterParams);
    write('20.00 USD');
    expect(numbers.of(column)).toBeUndefined();
    write('12,000.000 KWD');
    expect(numbers.of(column)).toBeLessThan(83);
  });
});
