import { Translations } from '@app/core/localization/translations';
import { bandProblem, portfoliosFor, possibleNotional } from './bond-order';

const texts = new Proxy({}, { get: (_, key) => `${String(key)} |FRAC_CUTOFF| |PORTFOLIO_CUTOFF|` }) as Translations;

describe('The face amount of a bond', () => {
  const terms = { minInvest: 10_000, minIncrement: 1000 };

  it.each([
    [9000, 10_000],
    [10_000, 10_000],
    [12_400, 12_000],
    [12_500, 13_000],
  ])('%i leads to %i', (typed, possible) => {
    expect(possibleNotional(typed, terms)).toBe(possible);
  });

  it('is free above the smallest one where there are no steps', () => {
    expect(possibleNotional(12_345, { ...terms, minIncrement: 0 })).toBe(12_345);
  });

  it.each([
    [50_000, 50_000, undefined],
    [50_000, 51_000, 'FI_AMEND_ORDER_VALIDATION_ERROR_1 50,000 200,000'],
    [51_000, 199_000, undefined],
    [51_000, 50_000, 'FI_AMEND_ORDER_VALIDATION_ERROR_2 50,000 200,000'],
    [51_000, 200_000, 'FI_AMEND_ORDER_VALIDATION_ERROR_2 50,000 200,000'],
    [200_000, 199_000, 'FI_AMEND_ORDER_VALIDATION_ERROR_3 50,000 200,000'],
  ])('of an order can be amended from %i to %i: %s', (first, next, problem) => {
    const cutOffs = { fiFractionalCutOff: 50_000, fiPortfolioCutOff: 200_000 };
    expect(bandProblem(first, next, cutOffs, texts)).toBe(problem);
    expect(bandProblem(first, next, {}, texts)).toBeUndefined();
  });

  it('decides which portfolios can take it, where they are told apart', () => {
    const portfolios = [{ enabledOrderForCutoffValue: 1 }, { enabledOrderForCutoffValue: 0 }, {}];
    expect(portfoliosFor(portfolios, 1_000_000, 1_000_000)).toEqual([portfolios[0]]);
    expect(portfoliosFor(portfolios, 999_999, 1_000_000)).toEqual([portfolios[1]]);
    expect(portfoliosFor(portfolios, 999_999, undefined)).toEqual(portfolios);
  });
});
