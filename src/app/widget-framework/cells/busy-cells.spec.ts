/*
 * Drives the price and range cells by hand through init, refresh and getGui, without a grid. The
 * stocks come from the injected store, so the cells read prices and decimals from real entities.
 */
import { TestBed } from '@angular/core/testing';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { PriceCell } from './price-cell';
import { RangeCell } from './range-cell';
import { cellParams } from './testing';

describe('cells of busy lists', () => {
  const stockOf = (symbol: string) => TestBed.inject(ExchangeDataStore).getOrAddStock(['GLF', symbol]);

  it('mark a price that moves, and let the mark fade when it rests', () => {
    vi.useFakeTimers();
    const [data, other] = [stockOf('1'), stockOf('2')];
    const cell = new PriceCell();
    const show = (value: number, row = data) => {
      cell.refresh(cellParams({ data: row, value, valueFormatted: value.toFixed(2) }));
      // Leaves out the first two classes, so that only the mark of a move is compared.
      return `${cell.getGui().textContent} ${[...cell.getGui().classList].slice(2).join()}`.trim();
    };
    cell.init(cellParams({ data, value: 0, valueFormatted: '--' }));
    // Going from the placeholder to 10 is no move, although the value before was 0. The second 11
    // keeps its mark, as the timers stand still.
    expect([show(10), show(11), show(11), show(9)]).toEqual([
      '10.00',
      '11.00 moved-up',
      '11.00 moved-up',
      '9.00 moved-down',
    ]);
    vi.runAllTimers();
    expect(show(9)).toBe('9.00 settled-down');
    expect(show(12, other)).toBe('12.00'); // the price of another row is no move
    vi.useRealTimers();
  });

  it('write a price with the decimals of its symbol, and the direction of its day', () => {
    const data = stockOf('4');
    data.setReferenceData({ decimalPlaces: 3 });
    // The value is positive, so the red can only come from the negative change.
    data.setValues({ lastTradePrice: 70.3, change: -0.2 });
    const cell = new PriceCell();
    cell.init(cellParams({ data, value: 70.3, showsTick: true }));
    expect(cell.getGui().textContent.trim()).toBe('70.300');
    expect(cell.getGui().querySelector('.red-text')).not.toBeNull();
  });

  it('draw where a price lies within its day', () => {
    const data = stockOf('3');
    const cell = new RangeCell();
    cell.init(cellParams({ data }));
    expect(cell.getGui().querySelector('.is-inactive')).not.toBeNull();
    data.setValues({ lowPrice: 10, highPrice: 20, openPrice: 18, lastTradePrice: 12 });
    cell.refresh(cellParams({ data }));
    const way = cell.getGui().querySelector<HTMLElement>('.range .fall');
    // In a day from 10 to 20, the bar starts at (12 - 10) / 10 = 20% and spans (18 - 12) / 10 =
    // 60%, from the last price to the open.
    expect([way?.style.insetInlineStart, way?.style.width]).toEqual(['20%', '60%']);
  });
});
