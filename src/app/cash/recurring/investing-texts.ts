import { RecurringPaymentFrequency as Frequency } from '@protocol/codes/cash';
import { TranslationKey } from '@app/core/localization/translations';

/** What the button says; `|AMOUNT|` stands for the amount. */
export const investingTexts: Readonly<Record<Frequency, TranslationKey>> = {
  [Frequency.Weekly]: 'INVEST_EVERY_WEEK',
  [Frequency.Two_Weeks]: 'INVEST_EVERY_TWO_WEEKS',
  [Frequency.Monthly]: 'INVEST_EVERY_MONTH',
  [Frequency.Two_Months]: 'INVEST_EVERY_TWO_MONTHS',
  [Frequency.Quarterly]: 'INVEST_EVERY_QUARTER',
  [Frequency.Semi_Annual]: 'INVEST_EVERY_HALF_YEAR',
};
