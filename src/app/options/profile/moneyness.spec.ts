/*
 * Checks the text of `moneynessText` for calls and puts, and for share prices that allow no
 * percentage.
 */
import { OptionType } from '@protocol/codes/options';
import { isolate } from '@app/core/formatting/isolate';
import { moneynessText } from './moneyness';

const texts = { IN_THE_MONEY: '|PERCENT| ITM', OUT_OF_THE_MONEY: '|PERCENT| OTM' };

describe('moneynessText', () => {
  // A call at 110 with the share at 100 gains 100 − 110 = −10, hence −10.0%; a put gains +10.
  it.each([
    [OptionType.Call, 110, 100, `${isolate('−10.0%')} OTM`],
    [OptionType.Put, 110, 100, `${isolate('+10.0%')} ITM`],
    [OptionType.Call, 100, 100, `${isolate('+0.0%')} ITM`],
    [OptionType.Put, 97.5, 100, `${isolate('−2.5%')} OTM`],
    [OptionType.Call, 100, 0, '--'],
    [OptionType.Put, 100, -1, '--'],
  ])('type %s at %s with the share at %s: %s', (optionType, strikePrice, sharePrice, text) => {
    expect(moneynessText({ optionType, strikePrice }, sharePrice, texts)).toBe(text);
  });
});
