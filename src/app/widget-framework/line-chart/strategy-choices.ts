import { OptionStrategyType } from '@protocol/codes/options';
import { Translations } from '@app/core/localization/translations';
import { SelectOption } from '../shared-controls/select-field.component';
import { linePath } from './line-path';

const { CoveredCall, LongCall, LongPut, LongStraddle, LongStrangle, ShortPut } = OptionStrategyType;

/** What each brings as the share rises, in equal steps. */
const results: readonly (readonly [OptionStrategyType, readonly number[]])[] = [
  [LongCall, [0, 0, 0, 1, 2]],
  [LongPut, [2, 1, 0, 0, 0]],
  [LongStraddle, [2, 1, 0, 1, 2]],
  [LongStrangle, [2, 1, 0, 0, 1, 2]],
  [ShortPut, [0, 1, 2, 2, 2]],
  [CoveredCall, [0, 1, 2, 2, 2]],
];

/** All strategies for options, each with the line of its result. */
export function strategyChoices(texts: Translations): readonly SelectOption<OptionStrategyType>[] {
  return results.map(([value, values]) => ({
    value,
    viewValue: texts[`OPTION_STRATEGY_${value}`] ?? '',
    line: linePath(values, 20, 12),
  }));
}
