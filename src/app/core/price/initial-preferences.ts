import { isGoodStatus } from '@protocol/price/answer';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { ParsedPriceAnswer } from './parsed-price-answer';

/**
 * Marks the server's copy of the preferences: an answer without `path`, which holds nothing but nodes. A failed read
 * stays unmarked, or it would pass for the empty copy of a new user.
 */
export function markInitialPreferences(answer: ParsedPriceAnswer): ParsedPriceAnswer {
  const { MT, ...pref } = answer;
  const isCopy = MT === PriceMessageTypes.SavePreferences && !answer['path'];
  const isGood = isGoodStatus(answer.STC);
  return isCopy && isGood ? { ...answer, pref, isInitialPref: true } : answer;
}
