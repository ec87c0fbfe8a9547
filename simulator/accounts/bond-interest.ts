import { accruedRate, couponTermsOf } from '../market/coupon-schedule';
import type { Instrument } from '../market/instrument';
import { amountOf, type Minor } from './money';

/** What so many bonds have earned since their last coupon, in the settlement currency; 0 for everything else. */
export function accruedInterest(instrument: Instrument, quantity: number, time: number): Minor {
  const terms = couponTermsOf(instrument);
  if (!terms) return 0;
  return amountOf(instrument.settlementCurrency, [quantity, instrument.multiplier, accruedRate(terms, time)]);
}
