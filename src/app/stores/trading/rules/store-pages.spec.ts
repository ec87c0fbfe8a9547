/*
 * Checks which pages the store gets for a set of kinds: the list page joins when two or more are
 * offered.
 */
import { InvestmentKind } from '@app/constants/investment-store';
import { storePagesFor } from './store-pages';

const { ETF, FUNDS, FIXED_INCOME } = InvestmentKind;

it.each([
  [[], []],
  [[FUNDS], ['storeFunds']],
  [
    [FIXED_INCOME, ETF],
    ['storeList', 'storeETFs', 'fixedIncome'],
  ],
])('the investment store has pages for %j', (kinds, pages) => {
  expect(storePagesFor(new Set(kinds))).toEqual(['storeOverview', ...pages, 'storeProviders', 'storeFAQ']);
});
