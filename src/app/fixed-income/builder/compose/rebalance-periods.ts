import { Translations, TranslationKey } from '@app/core/localization/translations';
import { SelectOption } from '@app/widget-framework/shared-controls/select-field.component';

/** How the advisory back end takes it that no period was chosen. */
export const NO_PERIOD = '0';

const periods: readonly { readonly key: string; readonly label: TranslationKey }[] = [
  { key: '1M', label: 'PERIOD_1_MONTH' },
  { key: '2M', label: 'PERIOD_2_MONTHS' },
  { key: '3M', label: 'PERIOD_3_MONTHS' },
  { key: '6M', label: 'PERIOD_6_MONTHS' },
  { key: '1Y', label: 'ANNUAL' },
];

/** After which the shares of a portfolio are given their weights again. */
export function rebalancePeriods(texts: Translations): readonly SelectOption<string>[] {
  return periods.map(({ key, label }) => ({ value: key, viewValue: texts[label] }));
}
