/*
 * Pins down the exact text of the screener terms and which typed limits are accepted, using the
 * real range rules, so a changed factor or rounding shows up here.
 */
import { boundsFor, isPossible, rangeRule } from './range-rules';
import { allOf, choiceTerm, maturityTerm, rangeTerm, textTerm } from './screener-terms';

/**
 * A column without a rule would write NaN into its term and fail, rather than pass with a made-up
 * factor.
 */
const rule = (column: string) => rangeRule(column) ?? { factor: NaN };

describe('What the screener of the store is asked', () => {
  // The rate of 3.75 changes _minInvest but not _couponRate, which is no amount. A low of 0 is a
  // limit like others, as only undefined leaves an end open.
  it.each([
    ['_minInvest', { low: 1000, high: 50_000 }, 1, '(_minInvest >= 1000.00 && _minInvest <= 50000.00)'],
    ['_minInvest', { low: 1000, high: 2000 }, 3.75, '(_minInvest >= 3750.00 && _minInvest <= 7500.00)'],
    ['_minInvest', { low: 1000.5, high: 2000 }, 1.5, '(_minInvest >= 1500.75 && _minInvest <= 3000.00)'],
    ['_avgTurnover20d', { high: 2.5 }, 1, '(_avgTurnover20d <= 2500000.00)'],
    ['_couponRate', { low: 3, high: 7.5 }, 3.75, '(_couponRate >= 3.0 && _couponRate <= 7.5)'],
    ['_return1Y', { low: 0 }, 3.75, '(_return1Y >= 0.0)'],
    ['_return1Y', { low: 5.25 }, 1, '(_return1Y >= 0.0525)'],
    ['_devYield', { low: 3 }, 1, '(_devYield >= 0.03)'],
    ['_return1Y', {}, 1, ''],
  ])('limits %s to %j at a rate of %d', (column, limits, rate, term) => {
    expect(rangeTerm(column, limits, rule(column), rate)).toBe(term);
  });

  it('joins what is chosen, and leaves out the rest', () => {
    const terms = [choiceTerm('_riskClass', [1, 2]), choiceTerm('_rating', []), textTerm('_issuer', 'C9"0'), ''];
    expect(allOf(terms)).toBe('(_riskClass == 1 || _riskClass == 2) && (_issuer == "C90")');
  });

  it('finds bonds that are paid back between two days, at their end or before', () => {
    const days = '>= 20250604000000 && X <= 20300604000000';
    // Puts the column in both places, before the days and for the X.
    const term = (column: string) => `(${column} ${days.replace('X', column)})`;
    expect(maturityTerm('20250604', '20300604')).toBe(`(${term('_nextCallDate')} || ${term('_maturity')})`);
    expect(maturityTerm('', '')).toBe('');
  });

  it.each([
    [{ low: 0 }, true],
    [{ low: -5, high: 25 }, true],
    [{ low: 4, high: 4 }, true],
    [{ low: 4.5, high: 4 }, false],
    [{ low: 26 }, false],
    [{ high: -6 }, false],
    [{ high: NaN }, false],
  ])('takes the limits %j: %s', (limits, isTaken) => {
    // The figures become -4.3 and 24.66. Their span of 28.96 over 50 places gives a step of 0.1,
    // and rounding outwards makes 24.7 of the upper one.
    const bounds = boundsFor({ factor: 0.01 }, -0.043, 0.2466);
    expect(bounds).toMatchObject({ low: -4.3, high: 24.7 });
    // Missing bounds would give undefined here, which fails the rows that expect false as well.
    expect(bounds && isPossible(limits, bounds)).toBe(isTaken);
  });
});
