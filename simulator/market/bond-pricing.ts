import { accruedRate, couponOf, couponPeriod, PAR_VALUE, type CouponTerms } from './coupon-schedule';

/** Present value of the payments still to come at a yearly yield, in per cent of the face value, and its slope. */
function value(terms: CouponTerms, yieldPercent: number, time: number): { price: number; slope: number } {
  const perYear = terms.couponsPerYear || 1;
  const base = 1 + yieldPercent / 100 / perYear;
  const { left, passed } = couponPeriod(terms, time);
  const coupon = couponOf(terms);
  let price = 0;
  let slope = 0;
  const add = (amount: number, periods: number): void => {
    const present = amount * base ** -periods;
    price += present;
    slope -= (present * periods) / base / 100 / perYear;
  };
  for (let payment = 1; payment <= left; payment++) add(coupon, payment - passed);
  add(PAR_VALUE, left - passed);
  return { price, slope };
}

/** Quoted price, in per cent of the face value, at a yearly yield in per cent. */
export function bondPrice(terms: CouponTerms, yieldPercent: number, time: number): number {
  return value(terms, yieldPercent, time).price - accruedRate(terms, time);
}

/** The yield at which `bondPrice` gives that price. */
export function bondYield(terms: CouponTerms, price: number, time: number): number {
  const target = price + accruedRate(terms, time);
  let result = terms.couponRate || 4;
  for (let round = 0; round < 40; round++) {
    const { price: found, slope } = value(terms, result, time);
    if (Math.abs(found - target) < 1e-9 || slope === 0) break;
    result = Math.max(-50, result - (found - target) / slope);
  }
  return result;
}
