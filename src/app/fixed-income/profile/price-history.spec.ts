import { historyRanges, historyWithin, isRangeOffered } from './price-history';

const MINUTE_MS = 60_000;
const points = (...days: readonly string[]) =>
  days.map((day, index) => ({ date: Date.parse(day) / MINUTE_MS, value: 98.4567 + index }));

describe('The price history of a bond', () => {
  const days = ['2025-01-31', '2025-12-15', '2025-12-16', '2026-03-15'];

  it.each([
    [3, ['2025-12-16', '2026-03-15']],
    [12, ['2025-12-15', '2025-12-16', '2026-03-15']],
    [Infinity, days],
  ])('counts %s months back from its last day', (months, expected) => {
    const shown = historyWithin(points(...days), months).map(([time]) => new Date(time).toISOString().slice(0, 10));
    expect(shown).toEqual(expected);
  });

  it('offers no range that is longer than itself, but always the shortest one and everything', () => {
    const offered = (...ends: readonly string[]) =>
      historyRanges.filter(range => isRangeOffered(points(...ends), range)).map(({ name }) => name);
    expect(offered('2025-03-15', '2026-03-15')).toEqual(['RANGE_3M', 'RANGE_6M', 'RANGE_1Y', 'ALL']);
    expect(offered('2026-03-15')).toEqual(['RANGE_3M', 'ALL']);
  });
});
