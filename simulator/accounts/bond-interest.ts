import type { Instrument } from '../market/instrument';
import { kindOf, numberField } from './instrument-kind';

const DAY_MS = 86_400_000;

/**
 * What so many bonds have earned since the last first of January or July, the coupon dates of all bonds here; in the major
 * currency, and 0 for everything else.
 */
export function accruedInterest(instrument: Instrument, quantity: number, time: number): number {
  if (kindOf(instrument) !== 'bond') return 0;
  const date = new Date(time);
  const lastCoupon = Date.UTC(date.getUTCFullYear(), date.getUTCMonth() < 6 ? 0 : 6, 1);
  const days = Math.floor((time - lastCoupon) / DAY_MS);
  return Number(((quantity * numberField(instrument, 'couponRate') * days) / 36_500).toFixed(2));
}
