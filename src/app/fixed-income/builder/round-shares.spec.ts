/*
 * Checks that rounding keeps the sum of the shares, and that cash comes out the same in different
 * lists.
 */
import { roundBesideCash, roundShares } from './round-shares';

describe('roundShares', () => {
  const thirds = Array.from({ length: 3 }, () => 100 / 3);
  const sevenths = Array.from({ length: 7 }, () => 100 / 7);

  // Each seventh is 1428 whole hundredths, 9996 together, so four are missing from 10000. The
  // remainders are equal and sorting is stable, so the first four are raised.
  it.each([
    ['thirds', thirds, [33.34, 33.33, 33.33]],
    ['sevenths', sevenths, [14.29, 14.29, 14.29, 14.29, 14.28, 14.28, 14.28]],
    ['what is exact already', [0.07, 4.35, 95.58], [0.07, 4.35, 95.58]],
    ['what is owed', [100.5, -0.5], [100.5, -0.5]],
    ['nothing', [], []],
  ])('keeps the sum of %s', (_, shares, rounded) => {
    expect(roundShares(shares)).toEqual(rounded);
  });
});

describe('roundBesideCash', () => {
  it('gives cash the same share beside whatever it stands', () => {
    // Holdings and sectors both come to 94.995, which makes 100 with the cash.
    const [cash, holdings, sectors] = [5.005, [54.998, 39.997], [23.7487, 23.7487, 23.7487, 23.7489]];
    const shares = [holdings, sectors].map(parts => roundBesideCash([...parts, cash], parts.length));
    expect(new Set(shares.map(parts => parts.at(-1))).size).toBe(1);
    for (const parts of shares) expect(parts.reduce((sum, part) => sum + part, 0)).toBeCloseTo(100, 8);
  });
});
