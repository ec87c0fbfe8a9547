import { Translations } from '@app/core/localization/translations';
import { SelectOption } from '@app/widget-framework/shared-controls/select-field.component';

/** How parts of a whole are written. Settings hold these numbers. */
export enum DisplayMode {
  ByPercentage = 1,
  ByValue = 2,
}

export function displayModes({ BY_PERCENTAGE, BY_VALUE }: Translations): readonly SelectOption<DisplayMode>[] {
  return [
    { value: DisplayMode.ByPercentage, viewValue: BY_PERCENTAGE },
    { value: DisplayMode.ByValue, viewValue: BY_VALUE },
  ];
}
