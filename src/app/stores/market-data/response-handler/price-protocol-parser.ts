import { isRecord } from '@protocol/json';
import { depthMessageTypes } from '@protocol/price/depth-frame';
import { readHead, splitPriceToken } from '@protocol/price/answer';
import { readFieldFrame } from '@protocol/price/field-frame';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { readWritten } from '@protocol/price/written-values';
import { keepSoundValues } from '@protocol/sound-values';
import { markInitialPreferences } from '@app/core/price/initial-preferences';
import { ParsedPriceAnswer } from '@app/core/price/parsed-price-answer';
import { entityMachinery } from '../quotes/entity-machinery';

/** Turns the object of a frame into answers as the stores read them. */
export class PriceProtocolParser {
  processPriceResponse(received: unknown): ParsedPriceAnswer[] {
    if (!isRecord(received)) throw new TypeError('A frame of the price back end is one object');
    const frame = readHead(received);
    const { MT, HED, DAT } = frame;
    if (typeof HED === 'string' && typeof DAT === 'string') {
      if (depthMessageTypes.has(Number(MT))) return [frame as ParsedPriceAnswer]; // the depth store reads the rows
      const answer = readFieldFrame(HED, DAT);
      answer['MT'] = MT;
      return [answer as ParsedPriceAnswer];
    }
    const answer = frame as ParsedPriceAnswer;
    const marked = markInitialPreferences(this.checkAnswer(answer));
    return [{ ...marked, TKN: splitPriceToken(frame['TKN']) }];
  }

  /**
   * Records of JSON may name any member, and entities take over all of them; frames of live data name known fields only.
   * Preferences are checked where they are read, so that what is stored stays whole.
   */
  checkAnswer(answer: ParsedPriceAnswer): ParsedPriceAnswer {
    return answer.MT === PriceMessageTypes.SavePreferences
      ? answer
      : keepSoundValues(answer, entityMachinery, readWritten);
  }
}
