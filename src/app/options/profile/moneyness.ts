import { OptionType } from '@protocol/codes/options';
import { isolate } from '@app/core/formatting/isolate';
import { NO_NUMBER, percentText } from '@app/core/formatting/number-text';
import { Translations } from '@app/core/localization/translations';

export interface StrikeTerms {
  readonly optionType: OptionType | number;
  readonly strikePrice: number;
}

/** How far the contract is in or out of the money, in per cent of the price of its share: "+10.0% ITM". */
export function moneynessText(
  { optionType, strikePrice }: StrikeTerms,
  sharePrice: number,
  { IN_THE_MONEY, OUT_OF_THE_MONEY }: Pick<Translations, 'IN_THE_MONEY' | 'OUT_OF_THE_MONEY'>,
): string {
  if (!(sharePrice > 0)) return NO_NUMBER;
  const gain = optionType === Number(OptionType.Call) ? sharePrice - strikePrice : strikePrice - sharePrice;
  const percent = percentText((gain / sharePrice) * 100, 1);
  return gain < 0
    ? OUT_OF_THE_MONEY.replace('|PERCENT|', isolate(percent))
    : IN_THE_MONEY.replace('|PERCENT|', isolate(`+${percent}`));
}
