/*
 * Checks the pricing of options, bonds and coupons as pure functions of terms and a fixed time, so
 * the results do not depend on the clock. Some cases compare with worked numbers, others with
 * relations that must hold between two functions, such as price and yield undoing each other.
 */
import { bondPrice, bondYield } from './bond-pricing';
import { accruedRate, interestBetween, paymentsBetween } from './coupon-schedule';
import { BondTerms, OptionTerms } from './listing';
import { optionPrice } from './option-pricing';

const now = Date.UTC(2025, 5, 4);
const YEAR_MS = 365.25 * 86_400_000;

describe('optionPrice', () => {
  const call: OptionTerms = { underlying: '', isCall: true, strike: 100, expiry: now + YEAR_MS, volatility: 0.2 };

  it('keeps calls and puts in parity and is worth its exercise at expiry', () => {
    const put = { ...call, isCall: false };
    expect(optionPrice(call, 100, now)).toBeCloseTo(9.925, 2);
    // With price and strike both 100 and a year left, call minus put is 100 - 100 × e^-0.04, about
    // 3.92, whatever the volatility.
    expect(optionPrice(call, 100, now) - optionPrice(put, 100, now)).toBeCloseTo(100 - 100 * Math.exp(-0.04), 6);
    expect(optionPrice(put, 90, call.expiry)).toBe(10);
    expect(optionPrice(call, 90, call.expiry)).toBe(0);
  });
});

describe('bond prices', () => {
  const terms: BondTerms = { couponRate: 5, couponsPerYear: 2, maturity: now + 5 * YEAR_MS, spread: 0 };

  // Half-yearly coupons over 3.3 years make 6.6 periods, so this case begins in the middle of one.
  it.each([
    ['coupon bond', terms],
    ['between two coupons', { ...terms, maturity: now + 3.3 * YEAR_MS }],
    ['zero-coupon bond', { ...terms, couponRate: 0, couponsPerYear: 0 }],
  ])('turns yield into price and back: %s', (_, bond) => {
    // The rates lie below and above the coupon of 5, which puts the coupon bonds above and below
    // par.
    for (const rate of [0.5, 4, 12]) expect(bondYield(bond, bondPrice(bond, rate, now), now)).toBeCloseTo(rate, 6);
  });

  it('is at par when the yield is the coupon', () => {
    expect(bondPrice(terms, 5, now)).toBeCloseTo(100, 6);
  });
});

describe('coupons', () => {
  const terms = { couponRate: 4, couponsPerYear: 4, maturity: Date.UTC(2026, 0, 15) };
  // Mid-afternoon UTC, so that a coupon's own day has already begun.
  const day = (month: number, date: number): number => Date.UTC(2025, month - 1, date, 15);

  it('build up interest until their day begins', () => {
    // Each quarter pays 1. On 14 April 89 of 90 days have passed, on the 15th the count starts
    // again, and on the 16th it is 1 of 91.
    expect([day(4, 14), day(4, 15), day(4, 16)].map(time => accruedRate(terms, time))).toEqual([0.988889, 0, 0.010989]);
    expect(accruedRate({ ...terms, couponRate: 0, couponsPerYear: 0 }, day(4, 14))).toBe(0);
  });

  it('end with the face value', () => {
    // The coupon of 15 July is not among them, since its day has begun.
    const payments = paymentsBetween(terms, day(7, 15));
    expect(payments.map(({ time, ...paid }) => [new Date(time).toISOString().slice(0, 10), paid])).toEqual([
      ['2025-10-15', { interest: 1, principal: 0 }],
      ['2026-01-15', { interest: 1, principal: 100 }],
    ]);
  });

  it('are earned whether they were paid or not', () => {
    expect(interestBetween(terms, day(1, 15), day(10, 15))).toBe(3);
    // Across the payment of 15 April this is the last 1/90 of one quarter and the first 1/91 of
    // the next.
    expect(interestBetween(terms, day(4, 14), day(4, 16))).toBeCloseTo(1 - 0.988889 + 0.010989, 6);
  });
});
