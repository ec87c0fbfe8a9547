import { RecurringPaymentFrequency } from '@protocol/codes/cash';
import { paymentTime } from '@protocol/trade/payment-days';

const DAY_MS = 86_400_000;

/** Moments in UTC; before the first payment there is no last one. */
interface PaymentTimes {
  readonly setUpAt: number;
  readonly frequency: RecurringPaymentFrequency;
  readonly lastAt: number | undefined;
  readonly nextAt: number;
}

/**
 * The day of the last payment that was due and was not made, for instance for want of money: a back end tells only of
 * those that were. Undefined as well where it pays on other days than we know.
 */
export function missedPayment({ setUpAt, frequency, lastAt, nextAt }: PaymentTimes): number | undefined {
  const firstDay = dayOf(setUpAt);
  const days = [firstDay];
  while ((days.at(-1) ?? NaN) < dayOf(nextAt)) days.push(paymentTime(firstDay, frequency, days.length) ?? NaN);
  const [next, last] = [days.indexOf(dayOf(nextAt)), days.indexOf(dayOf(lastAt ?? setUpAt))];
  return last >= 0 && next - last > 1 ? days[next - 1] : undefined;
}

function dayOf(time: number): number {
  return Math.floor(time / DAY_MS) * DAY_MS;
}
