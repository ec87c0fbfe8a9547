/*
 * Checks which kinds of investment a set of markets leads to, and which filters the criteria give.
 */
import { InvestmentKind } from '@app/constants/investment-store';
import { InstrumentTypeKey } from '@app/constants/instruments';
import { noCriteria, searchFilters, searchGroups } from './search-groups';

const { ETF, FIXED_INCOME, FUNDS } = InvestmentKind;
const { TradedProducts, Funds, FixedIncome } = InstrumentTypeKey;
/**
 * GLF and NSDQ are neither bond nor fund markets, so they count as traded.
 */
const groups = searchGroups(['GLF', 'BOND', 'CFSFUNDS', 'NSDQ'], ['BOND']);

describe('The search of the store', () => {
  it('offers the kinds for which the customer has a market', () => {
    // BOND isn't among the markets of the customer here, so fixed income drops out.
    expect(searchGroups(['CFSFUNDS', 'GLF'], ['BOND']).map(({ kind }) => kind)).toEqual([ETF, FUNDS]);
  });

  it.each([
    [
      'everything',
      {},
      { exchangeList: ['GLF', 'NSDQ', 'CFSFUNDS', 'BOND'], relevantTCL: [TradedProducts, Funds, FixedIncome] },
    ],
    [
      'ETFs and strategies',
      { kind: ETF },
      { exchangeList: ['GLF', 'NSDQ', 'CFSFUNDS'], relevantTCL: [TradedProducts] },
    ],
    [
      'one kind',
      { kind: FIXED_INCOME },
      { exchangeList: ['BOND'], relevantTCL: [FixedIncome], sharia: '', currency: '', risk: '' },
    ],
    ['what suits', { risk: '5', currency: 'usd', isShariaOnly: true }, { sharia: '1', currency: 'USD', risk: '5,5' }],
  ])('looks for %s', (_, criteria, filters) => {
    // Each row overrides only part of noCriteria, and toMatchObject compares only the filters that
    // the row names. Lists still have to agree in length and order.
    expect(searchFilters(groups, { ...noCriteria, ...criteria })).toMatchObject(filters);
  });
});
