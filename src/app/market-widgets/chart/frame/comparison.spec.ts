/*
 * Checks how compare puts another symbol on the scale of the candles, with small numbers as times.
 */
import { Bar } from '../feed/bars';
import { compare } from './comparison';

const bars = (...closes: readonly (readonly [time: number, close: number])[]): Bar[] =>
  closes.map(([timestamp, close]) => ({ timestamp, open: close, high: close, low: close, close, volume: 1 }));

describe('compare', () => {
  it('lets both symbols begin at the first candle in sight, and bridges the holidays of the other market', () => {
    // Index 1 is the base, where 200 lies at price 20. Time 3 is missing in the other market, so
    // 200 still counts there; 300 then lies at 30.
    const points = compare(bars([1, 10], [2, 20], [3, 20], [4, 20]), bars([1, 100], [2, 200], [4, 300]), 1);
    expect(points.map(({ price, change }) => [price, change])).toEqual([
      [10, -50],
      [20, 0],
      [20, 0],
      [30, 50],
    ]);
  });

  it('begins with the other symbol where that was listed later', () => {
    // Nothing is known at index 0, so the base moves on to index 1.
    const points = compare(bars([1, 10], [2, 20], [3, 20]), bars([2, 100], [3, 50]), 0);
    expect(points).toEqual([{}, { price: 20, change: 0 }, { price: 10, change: -50 }]);
  });
});
