import { roundShares } from './round-shares';

describe('roundShares', () => {
  const thirds = Array.from({ length: 3 }, () => 100 / 3);
  const sevenths = Array.from({ length: 7 }, () => 100 / 7);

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
