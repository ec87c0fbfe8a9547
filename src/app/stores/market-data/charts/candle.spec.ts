import { timeOf } from './candle';

describe('timeOf', () => {
  const noon = Date.UTC(2025, 5, 4, 12);
  const midnight = Date.UTC(2025, 5, 4);

  it.each([
    [noon, noon],
    [String(noon), noon],
    [0, 0],
    [86_400_000, 86_400_000],
    [-86_400_000, -86_400_000],
    ['2025-06-04', midnight],
    ['20250604', midnight],
    [20250604, midnight],
    ['2025/06/04 12:00', noon],
    ['2025-06-04T12:00:00.000', noon],
    ['2025-06-04T15:00:00+03:00', noon],
    [null, NaN],
    ['', NaN],
    ['20250604120000', NaN], // no milliseconds: they would lead to the year 2611
  ])('reads the date %j of a point in UTC', (date, time) => {
    expect(timeOf({ date, openPrice: 1, highPrice: 1, lowPrice: 1, closePrice: 1, volume: 1 })).toBe(time);
  });
});
