/*
 * Checks how keyRatioRows turns the ratios of a profile into rows: the widths of both halves of
 * the bar, the average where there is one, and the dividend yield in per cent. A fresh profile is
 * filled through setSections for each case.
 */
import { UsStockProfileEntity } from '@app/stores/market-data/profiles/us-stock-profile-entity';
import { keyRatioRows } from './key-ratio-rows';

const usual = { ratio: 'ROE', value: 15, averageValue: 10, absoluteMinLimit: 2, absoluteMaxLimit: 30, drawChart: true };

describe('keyRatioRows', () => {
  // With the average at 10, a value of 15 goes 5 of the 20 up to the maximum, so 25 per cent; 4
  // goes 6 of the 8 down to the minimum, so 75.
  it.each([
    { given: { value: 15 }, widths: [0, 25] },
    { given: { value: 4 }, widths: [75, 0] },
    { given: { value: -4 }, widths: [100, 0] },
    { given: { value: 99 }, widths: [0, 100] },
    { given: { value: 10 }, widths: [0, 0] },
    { given: { value: 0 }, widths: [0, 0] },
    { given: { value: 15, averageValue: 15, absoluteMaxLimit: 15 }, widths: [0, 0] },
    { given: { ratio: 'PER', value: -8 }, widths: [0, 0] },
    { given: { ratio: 'PER', averageValue: 0, absoluteMinLimit: 0 }, widths: [0, 0], average: undefined },
    { given: {}, companies: 1, widths: [0, 0], average: undefined },
  ])('draws $given of $companies companies $widths wide', ({ given, companies = 9, widths, ...expected }) => {
    const profile = new UsStockProfileEntity(['NSDQ', 'ACME']);
    profile.setSections({ FR_PROF: [{ ...usual, ...given }], frGrowthFooter: [{ companyCount: companies }] });
    const [row] = keyRatioRows(profile, 'FR_PROF');
    expect([row?.leftWidth, row?.rightWidth]).toEqual(widths);
    // Looks for the key and not its value, because the expected average is itself undefined.
    if ('average' in expected) expect(row?.average).toBe(expected.average);
  });

  it('writes the dividend yield in per cent, like the others', () => {
    const profile = new UsStockProfileEntity(['NSDQ', 'ACME']);
    profile.setSections({
      FR_VAL: [{ ...usual, ratio: 'DY', value: 0.0321, averageValue: 0.025, absoluteMaxLimit: 0.08 }],
    });
    const [row] = keyRatioRows(profile, 'FR_VAL');
    expect([row?.value, row?.average, row?.showPercentage]).toEqual([3.21, 2.5, true]);
    // (3.21 - 2.5) / (8 - 2.5) is 0.12909, with the limit in per cent as well.
    expect(row?.rightWidth).toBeCloseTo(12.909, 3);
  });
});
