import { BondTerms } from './listing';

const YEAR_MS = 365.25 * 86_400_000;

/** Present value of the payments still to come at a yearly yield, in per cent of the face value, and its slope. */
function value(terms: BondTerms, yieldPercent: number, time: number): { price: number; slope: number } {
  const years = Math.max(0, (terms.maturity - time) / YEAR_MS);
  const perYear = terms.couponsPerYear || 1;
  const base = 1 + yieldPercent / 100 / perYear;
  const payments = terms.couponsPerYear === 0 ? 0 : Math.ceil(years * perYear);
  let price = 0;
  let slope = 0;
  const add = (amount: number, periods: number): void => {
    const present = amount * base ** -periods;
    price += present;
    slope -= (present * periods) / base / 100 / perYear;
  };
  for (let payment = 0; payment < payments; payment++) {
    add(terms.couponRate / perYear, years * perYear - payment);
  }
  add(100, years * perYear);
  return { price, slope };
}

/** Interest that has built up since the last coupon; quoted prices leave it out. */
function accrued(terms: BondTerms, time: number): number {
  if (terms.couponsPerYear === 0) return 0;
  const periods = Math.max(0, (terms.maturity - time) / YEAR_MS) * terms.couponsPerYear;
  return (Math.ceil(periods) - periods) * (terms.couponRate / terms.couponsPerYear);
}

/** Quoted price, in per cent of the face value, at a yearly yield in per cent. */
export function bondPrice(terms: BondTerms, yieldPercent: number, time: number): number {
  return value(terms, yieldPercent, time).price - accrued(terms, time);
}

/** The yield at which `bondPrice` gives that price. */
export function bondYield(terms: BondTerms, price: number, time: number): number {
  const target = price + accrued(terms, time);
  let result = terms.couponRate || 4;
  for (let round = 0; round < 40; round++) {
    const { price: found, slope } = value(terms, result, time);
    if (Math.abs(found - target) < 1e-9 || slope === 0) break;
    result = Math.max(-50, result - (found - target) / slope);
  }
  return result;
}
