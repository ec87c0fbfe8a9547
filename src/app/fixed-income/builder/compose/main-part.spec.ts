/*
 * Pins down which part is chosen when several are equal, when a rest is the largest and when there
 * is nothing to choose from.
 */
import { mainCountry, mainSector } from './main-part';

describe('the main part of a company', () => {
  const parts = (...all: [assetClass: string, percentage: number][]) =>
    all.map(([assetClass, percentage]) => ({ assetClass, percentage }));

  // In the fourth case Others leads with 60, so the second largest is taken: 45 with its 30, not
  // 10.
  it.each([
    ['the largest country', mainCountry(parts(['SA', 20], ['US', 50], ['KW', 30])), 'US'],
    ['the first of equal countries', mainCountry(parts(['SA', 10], ['US', 45], ['KW', 45])), 'US'],
    ['the largest sector', mainSector(parts(['10', 20], ['45', 80])), '45'],
    ['a sector before a larger rest', mainSector(parts(['Others', 60], ['10', 10], ['45', 30])), '45'],
    ['a rest that stands alone', mainSector(parts(['Other', 100])), 'Other'],
    ['nothing', mainSector([]), undefined],
  ])('is %s', (_, part, expected) => {
    expect(part?.assetClass).toBe(expected);
  });
});
