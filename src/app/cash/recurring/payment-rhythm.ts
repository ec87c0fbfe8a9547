/*
 * Gives every payment frequency its two translation keys, one for the choice and one for the
 * button. A Map is iterated in the order of insertion, so moving a row here changes the order for
 * whoever iterates it: weekly comes first, semi-annual last.
 */
import { RecurringPaymentFrequency } from '@protocol/codes/cash';
import { TranslationKey } from '@app/core/localization/translations';

const { Monthly, Quarterly, Semi_Annual, Two_Months, Two_Weeks, Weekly } = RecurringPaymentFrequency;

interface Rhythm {
  readonly label: TranslationKey;
  /** Of the button; `|AMOUNT|` stands for the amount. */
  readonly action: TranslationKey;
}

/** In the order offered. */
export const rhythms: ReadonlyMap<RecurringPaymentFrequency, Rhythm> = new Map([
  [Weekly, { label: 'PERIODICITY_WEEK', action: 'INVEST_EVERY_WEEK' }],
  [Two_Weeks, { label: 'PERIOD_2_WEEKS', action: 'INVEST_EVERY_TWO_WEEKS' }],
  [Monthly, { label: 'PERIODICITY_MONTH', action: 'INVEST_EVERY_MONTH' }],
  [Two_Months, { label: 'PERIOD_2_MONTHS', action: 'INVEST_EVERY_TWO_MONTHS' }],
  [Quarterly, { label: 'QUARTERLY', action: 'INVEST_EVERY_QUARTER' }],
  [Semi_Annual, { label: 'SEMI_ANNUAL', action: 'INVEST_EVERY_HALF_YEAR' }],
]);
