import { TranslationKey } from '@app/core/localization/translations';

/** Codes of the back ends for the time up to today. */
export const analysisPeriods: readonly (readonly [code: string, label: TranslationKey])[] = [
  ['1MO', 'PERIOD_1_MONTH'],
  ['3MO', 'PERIOD_3_MONTHS'],
  ['6MO', 'PERIOD_6_MONTHS'],
  ['YTD', 'PERIOD_YEAR_TO_DATE'],
  ['1YR', 'PERIOD_1_YEAR'],
];

export function periodLabel(period: string): TranslationKey {
  return analysisPeriods.find(([code]) => code === period)?.[1] ?? 'PERIOD';
}
