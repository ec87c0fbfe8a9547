import { RecurringPaymentFrequency as Frequency } from '@protocol/codes/cash';
import { TranslationKey } from '@app/core/localization/translations';

/** How often a recurring payment is made, in the order of forms. */
export const paymentFrequencies: readonly (readonly [Frequency, TranslationKey])[] = [
  [Frequency.Weekly, 'PERIODICITY_WEEK'],
  [Frequency.Two_Weeks, 'PERIOD_2_WEEKS'],
  [Frequency.Monthly, 'PERIODICITY_MONTH'],
  [Frequency.Two_Months, 'PERIOD_2_MONTHS'],
  [Frequency.Quarterly, 'QUARTERLY'],
  [Frequency.Semi_Annual, 'SEMI_ANNUAL'],
];
