/*
 * Checks how records with fractions become rows in per cent, where the region of better returns
 * lies, and that the chart draws it. The cases share four records: the whole portfolio, its other
 * part, a product that gains and one that loses.
 */
import { riskMap } from '@app/widget-framework/charts/risk-map';
import { betterReturns, riskAndReturn } from './risk-and-return';

const record = (exchangeCode: string, symbolCode: string, risk: number, gain: number) => ({
  exchangeCode,
  symbolCode,
  risk,
  return: gain,
});
const all = record('PORT', 'ALL', 0.1, 0.05);
const shares = record('PORT', 'EQT', 0.3, 0.6);
const fund = record('CFSFUNDS', 'F1', 0.07, 0.4);
const loss = record('CFSFUNDS', 'F2', 0.2, -0.1);

describe('Risk and return', () => {
  it('is that of the products and of the part that is looked at, in per cent', () => {
    const rows = riskAndReturn([all, shares, fund], 'ALL');
    expect(rows.map(({ key, risk, return: gain }) => [key, risk, gain])).toEqual([
      ['PORT~ALL', 10, 5],
      ['CFSFUNDS~F1', 7, 40],
    ]);
  });

  // The upper edge follows the best return of all records given: 40 leads to 70, and 60 to 90
  // although the row with 60 is not among those shown. A loss of 10 still leaves an edge of 30.
  it.each([
    ['up to the risk of the portfolio', [all, fund], { upToRisk: 10, fromReturn: 5, toReturn: 70 }],
    ['below the best return of both parts', [all, shares, fund], { upToRisk: 10, fromReturn: 5, toReturn: 90 }],
    ['nowhere without the portfolio', [fund], { upToRisk: 0, fromReturn: 0, toReturn: 70 }],
    ['above 0 when everything has lost', [loss], { upToRisk: 0, fromReturn: 0, toReturn: 30 }],
  ])('is better %s', (_, records, region) => {
    expect(betterReturns(records, 'ALL')).toEqual(region);
  });

  it('is drawn before the region where a product would do better, up to its upper edge', () => {
    const rows = riskAndReturn([all, fund], 'ALL').map(row => ({ ...row, name: row.key }));
    const texts = { risk: 'Risk', return: 'Return' };
    // Only `of` is supplied here, and the cast lets this small object pass for the full argument.
    const { series, yAxis } = riskMap(rows, betterReturns([all, fund], 'ALL'), texts)({ of: String } as never);
    expect(yAxis).toMatchObject({ max: 70 });
    expect(series).toMatchObject([
      { symbol: 'rect', data: [[10, 5]], markArea: { data: [[{ coord: [0, 5] }, { coord: [10, 70] }]] } },
      { symbol: 'circle', data: [[7, 40]], markArea: undefined },
    ]);
  });
});
