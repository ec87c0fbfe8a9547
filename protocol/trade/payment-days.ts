import { RecurringPaymentFrequency as Frequency } from '../codes/cash';
import { monthsLater } from '../months';

const WEEK_MS = 7 * 86_400_000;

const weeksBetween: Partial<Record<Frequency, number>> = { [Frequency.Weekly]: 1, [Frequency.Two_Weeks]: 2 };
const monthsBetween: Partial<Record<Frequency, number>> = {
  [Frequency.Monthly]: 1,
  [Frequency.Two_Months]: 2,
  [Frequency.Quarterly]: 3,
  [Frequency.Semi_Annual]: 6,
};

/**
 * When a recurring payment is made for the nth time; the first one follows a full period after it was set up. Months
 * without that day take their last one. Undefined for a frequency that isn't offered.
 */
export function paymentTime(setUpAt: number, frequency: Frequency, nth: number): number | undefined {
  const weeks = weeksBetween[frequency];
  if (weeks !== undefined) return setUpAt + nth * weeks * WEEK_MS;
  const months = monthsBetween[frequency];
  return months === undefined ? undefined : monthsLater(setUpAt, nth * months);
}
