/*
 * Pins down the filter language: which records a rule accepts, how tightly the operators bind, and
 * which texts are refused.
 */
import { ExpressionError, parseExpression } from './expression';

/**
 * The _gics value is a text on purpose: compared with the number 40 it has no order, so even
 * equality fails.
 */
const bank: Record<string, unknown> = { _price: 25.5, _gics: '40', _pctChange: -1.2, _volume: 20250604000000 };

function accepts(text: string): boolean {
  return parseExpression(text)(field => bank[field]);
}

describe('parseExpression', () => {
  it.each([
    ['', true],
    ['_price >= 10', true],
    ['(_price >= 10 && _price <= 50) && (_gics == "40")', true],
    ['(_price > 25.5) || (_gics != "40")', false],
    ['_price > 100 || _price < 30 && _gics == "40"', true],
    ['(_price > 100 || _price < 30) && _gics == "45"', false],
    ['_pctChange < -1', true],
    ['_volume >= 20250604000000', true],
    ['_unknown == 0', false],
    ['_unknown != 0', false],
    ['_gics == 40', false],
  ])('%s gives %s', (text, expected) => {
    expect(accepts(text)).toBe(expected);
  });

  it.each([
    'alert(1)',
    '_price',
    '_price => 1',
    '_price >= ',
    '(_price > 1',
    '_price > 1)',
    '_price > 1 &&',
    '_price > 1 _gics == "40"',
    '_gics == "40',
    'constructor.constructor("x")()',
  ])('refuses %s', text => {
    // Refusal comes from parsing alone; no record is read.
    expect(() => parseExpression(text)).toThrow(ExpressionError);
  });

  it('refuses brackets that would fill the stack', () => {
    // About 10,000 characters stay below the length limit, so it is the depth limit that refuses
    // this, at the 41st bracket.
    const deep = '('.repeat(5000) + '_price > 1' + ')'.repeat(5000);
    expect(() => parseExpression(deep)).toThrow(ExpressionError);
  });
});
