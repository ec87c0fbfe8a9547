import type { Instrument } from './instrument';
import type { BondTerms } from './listing';

const DAY_MS = 86_400_000;

/** Prices, coupons and interest of bonds are told for so much of their face value. */
export const PAR_VALUE = 100;

/** What decides when a bond pays, and how much. */
export type CouponTerms = Pick<BondTerms, 'couponRate' | 'couponsPerYear' | 'maturity'>;

/** Where a day stands between two coupons. A coupon is paid as its day begins, and interest starts anew. */
export interface CouponPeriod {
  /** The part of the period that has passed: 0.5 in its middle. */
  readonly passed: number;
  /** Coupon days still to come; 0 from maturity on. */
  readonly left: number;
}

/** What a bond pays on a day, for 100 of its face value. */
export interface BondPayment {
  readonly time: number;
  readonly interest: number;
  readonly principal: number;
}

/** As the reference data tells it: 1 yearly, 2 half-yearly, 3 quarterly, 5 no coupon. */
export const frequencyCodes: Readonly<Record<number, number>> = { 0: 5, 1: 1, 2: 2, 4: 3 };

/** The terms of a bond in the reference data; undefined for everything else. */
export function couponTermsOf({ extra }: Instrument): CouponTerms | undefined {
  const { couponRate, couponFrequency, maturityDate } = extra;
  const perYear = Object.keys(frequencyCodes).find(count => frequencyCodes[Number(count)] === couponFrequency);
  if (perYear === undefined || typeof maturityDate !== 'string') return undefined;
  const [year, month, day] = [maturityDate.slice(0, 4), maturityDate.slice(4, 6), maturityDate.slice(6)];
  return {
    couponRate: Number(couponRate),
    couponsPerYear: Number(perYear),
    maturity: Date.parse(`${year}-${month}-${day}`),
  };
}

export function couponPeriod(terms: CouponTerms, time: number): CouponPeriod {
  const left = couponsLeft(terms, time);
  if (left === 0) return { passed: 0, left };
  const [last, next] = [couponDay(terms, left), couponDay(terms, left - 1)];
  return { passed: (startOfDay(time) - last) / (next - last), left };
}

/** One coupon, for 100 of the face value. */
export function couponOf({ couponRate, couponsPerYear }: CouponTerms): number {
  return couponsPerYear === 0 ? 0 : couponRate / couponsPerYear;
}

/**
 * Interest that has built up since the last coupon, for 100 of the face value. Who buys pays it to who sells; quoted
 * prices leave it out. It has as many digits as it is told with, so that everybody reckons the same.
 */
export function accruedRate(terms: CouponTerms, time: number): number {
  return Number((couponOf(terms) * couponPeriod(terms, time).passed).toFixed(6));
}

/** What is paid after the first time, up to the second one; everything to come without it. */
export function paymentsBetween(terms: CouponTerms, after: number, until = terms.maturity): readonly BondPayment[] {
  const days = Array.from({ length: couponsLeft(terms, after) }, (_, index) => couponDay(terms, index)).toReversed();
  return days
    .filter(time => time <= until)
    .map(time => ({ time, interest: couponOf(terms), principal: time === couponDay(terms, 0) ? PAR_VALUE : 0 }))
    .filter(({ interest, principal }) => interest + principal > 0);
}

/** Interest that a holder has earned between two times, paid or not, for 100 of the face value: part of his return. */
export function interestBetween(terms: CouponTerms, start: number, end: number): number {
  const paid = paymentsBetween(terms, start, end).reduce((sum, { interest }) => sum + interest, 0);
  return paid + accruedRate(terms, end) - accruedRate(terms, start);
}

/** The coupon day so many coupons before maturity. */
function couponDay({ couponsPerYear, maturity }: CouponTerms, back: number): number {
  const end = new Date(maturity);
  return Date.UTC(end.getUTCFullYear(), end.getUTCMonth() - back * monthsBetween(couponsPerYear), end.getUTCDate());
}

function couponsLeft({ couponsPerYear, maturity }: CouponTerms, time: number): number {
  const [end, day] = [new Date(maturity), new Date(time)];
  const months = (end.getUTCFullYear() - day.getUTCFullYear()) * 12 + end.getUTCMonth() - day.getUTCMonth();
  const begun = end.getUTCDate() > day.getUTCDate() ? months + 1 : months;
  return Math.max(0, Math.ceil(begun / monthsBetween(couponsPerYear)));
}

function monthsBetween(couponsPerYear: number): number {
  return 12 / (couponsPerYear || 1);
}

function startOfDay(time: number): number {
  return Math.floor(time / DAY_MS) * DAY_MS;
}
