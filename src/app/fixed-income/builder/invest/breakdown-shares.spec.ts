/*
 * Checks which sectors keep their names, in which order they stand, and that the rounded values
 * add up to 100.
 */
import { breakdownShares } from './breakdown-shares';

describe('breakdownShares', () => {
  const texts = {
    nameOf: (code: string) => ({ '1000': 'Near cash', '1001': 'Cash', 99: 'Others' })[code] ?? `S${code}`,
    others: 'Others',
  };
  const shares = (breakdown: Readonly<Record<string, number>>) =>
    breakdownShares(breakdown, texts).map(({ label, value }) => `${label} ${value}`);

  it('names the five heaviest and all cash, and puts the rest together with what came as such', () => {
    // The rest is 10 of S35, 9 of S40 and 16 that came as others, which makes 35. Cash stays named
    // although it weighs less than S35.
    const sectors = { 10: 12, 15: 11, 20: 11, 25: 11, 30: 10, 35: 10, 40: 9, 99: 16, 1000: 4, 1001: 6 };
    expect(shares(sectors)).toEqual([
      ...['S10 12', 'S15 11', 'S20 11', 'S25 11', 'S30 10', 'Cash 6', 'Near cash 4', 'Others 35'],
    ]);
  });

  it('adds up to the whole', () => {
    // Three times 33.33 would give 99.99, so the missing 0.01 goes to the first.
    expect(shares({ 10: 100 / 3, 15: 100 / 3, 20: 100 / 3 })).toEqual(['S10 33.34', 'S15 33.33', 'S20 33.33']);
  });
});
