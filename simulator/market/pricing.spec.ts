import { bondPrice, bondYield } from './bond-pricing';
import { BondTerms, OptionTerms } from './listing';
import { optionPrice } from './option-pricing';

const now = Date.UTC(2025, 5, 4);
const YEAR_MS = 365.25 * 86_400_000;

describe('optionPrice', () => {
  const call: OptionTerms = { underlying: '', isCall: true, strike: 100, expiry: now + YEAR_MS, volatility: 0.2 };

  it('keeps calls and puts in parity and is worth its exercise at expiry', () => {
    const put = { ...call, isCall: false };
    expect(optionPrice(call, 100, now)).toBeCloseTo(9.925, 2);
    expect(optionPrice(call, 100, now) - optionPrice(put, 100, now)).toBeCloseTo(100 - 100 * Math.exp(-0.04), 6);
    expect(optionPrice(put, 90, call.expiry)).toBe(10);
    expect(optionPrice(call, 90, call.expiry)).toBe(0);
  });
});

describe('bond prices', () => {
  const terms: BondTerms = { couponRate: 5, couponsPerYear: 2, maturity: now + 5 * YEAR_MS, spread: 0 };

  it.each([
    ['coupon bond', terms],
    ['between two coupons', { ...terms, maturity: now + 3.3 * YEAR_MS }],
    ['zero-coupon bond', { ...terms, couponRate: 0, couponsPerYear: 0 }],
  ])('turns yield into price and back: %s', (_, bond) => {
    for (const rate of [0.5, 4, 12]) expect(bondYield(bond, bondPrice(bond, rate, now), now)).toBeCloseTo(rate, 6);
  });

  it('is at par when the yield is the coupon', () => {
    expect(bondPrice(terms, 5, now)).toBeCloseTo(100, 6);
  });
});
