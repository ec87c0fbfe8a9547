import { TranslationKey } from '@app/core/localization/translations';

/** As long as a back test may go back, by the name that the advisory back end gives it. */
export const backTestPeriods: readonly { readonly key: string; readonly label: TranslationKey }[] = [
  { key: '1WK', label: 'ONE_WEEK' },
  { key: '2WK', label: 'PERIOD_2_WEEKS' },
  { key: '1MO', label: 'PERIOD_1_MONTH' },
  { key: '2MO', label: 'PERIOD_2_MONTHS' },
  { key: '3MO', label: 'PERIOD_3_MONTHS' },
  { key: '6MO', label: 'PERIOD_6_MONTHS' },
  { key: '1YR', label: 'PERIOD_1_YEAR' },
  { key: '2YR', label: 'PERIOD_2_YEAR' },
  { key: '3YR', label: 'PERIOD_3_YEAR' },
  { key: '5YR', label: 'PERIOD_5_YEAR' },
  { key: '10YR', label: 'PERIOD_10_YEAR' },
];
