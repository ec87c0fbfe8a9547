/*
 * Builds the options for one to five decimals, with numbers as values and labels from the
 * translated text.
 */
import { PortfolioDecimalOption } from '@app/constants/portfolio';
import { Translations } from '@app/core/localization/translations';
import { SelectOption } from '@app/widget-framework/shared-controls/select-field.component';

const { One, Two, Three, Four, Five } = PortfolioDecimalOption;

/** From one decimal to five. */
export function decimalChoices({ DECIMALS_OF_NUMBER }: Translations): readonly SelectOption<number>[] {
  // `replace` with a string fills in only the first `|COUNT|` of the text.
  return [One, Two, Three, Four, Five].map(value => ({
    value: Number(value),
    viewValue: DECIMALS_OF_NUMBER.replace('|COUNT|', String(value)),
  }));
}
