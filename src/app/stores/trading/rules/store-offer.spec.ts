import { InvestmentKind } from '@app/constants/investment-store';
import { displayLevel, fitsRisk, kindVisibility, offeredCodes, productVisibility } from './store-offer';

const kinds = [
  { category: 'ETF', validateTCL: 'tcl2', tclValue: 51 },
  { category: 'STRATEGY', validateTCL: 'tcl2', tclValue: 52 },
  { category: 'FUNDS', validateTCL: 'tcl1', tclValue: 5 },
] as const;

describe('the investment store', () => {
  it.each([
    [[{ tcl1: 5 }], 'OOF', [5]],
    [[{ tcl1: 8, tcl2: 51 }, { tcl1: 8, tcl2: 52 }, { tcl1: 5 }], 'ESF', [51, 5, 52]],
    [[{ tcl1: 8, tcl2: 51, visibility: 0 }, { tcl1: 3 }], 'OOO', []],
  ])('shows the kinds of %j', (assetClasses, level, codes) => {
    const offer = { kinds, assetClasses };
    expect([displayLevel(offer), offeredCodes(offer)]).toEqual([level, codes]);
  });

  it('shows a kind as far as its most visible class, and a product like its kind', () => {
    const assetClasses = [
      { tcl1: 5, tcl3: 1, visibility: 1 },
      { tcl1: 5, tcl3: 2, visibility: 2 },
    ];
    const offer = { kinds, assetClasses };
    const visibilities = [InvestmentKind.FUNDS, InvestmentKind.ETF, InvestmentKind.FIXED_INCOME].map(kind =>
      kindVisibility(offer, kind),
    );
    expect(visibilities).toEqual([2, 0, 0]);
    expect([productVisibility(offer, { tcl1: 5, tcl2: 31 }), productVisibility(offer, { tcl1: 3 })]).toEqual([2, 0]);
  });

  it.each([
    ['a product of his class', 3, { riskClass: 3, risk: 5 }, true],
    ['one above it', 3, { riskClass: '4' }, false],
    ['one of which only the level is told', 3, { risk: 4 }, false],
    ['one that nobody has rated', 5, { riskClass: '-' }, false],
    ['any while he has no class', undefined, { riskClass: 1 }, false],
  ])('knows whether %s suits the customer', (_, ownClass, product, isSuitable) => {
    expect(fitsRisk(ownClass, product)).toBe(isSuitable);
  });
});
