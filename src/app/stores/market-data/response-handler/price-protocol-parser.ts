import { isRecord } from '@protocol/json';
import { depthMessageTypes } from '@protocol/price/depth-frame';
import { splitPriceToken } from '@protocol/price/answer';
import { readFieldFrame } from '@protocol/price/field-frame';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { markInitialPreferences } from '@app/core/price/initial-preferences';
import { ParsedPriceAnswer } from '@app/core/price/parsed-price-answer';

/** Turns the object of a frame into answers as the stores read them. */
export class PriceProtocolParser {
  processPriceResponse(frame: unknown): ParsedPriceAnswer[] {
    if (!isRecord(frame)) throw new TypeError('A frame of the price back end is one object');
    const { MT, HED, DAT } = frame;
    if (typeof HED === 'string' && typeof DAT === 'string') {
      if (depthMessageTypes.has(Number(MT))) return [frame as ParsedPriceAnswer]; // the depth store reads the rows
      const answer = readFieldFrame(HED, DAT);
      answer['MT'] = MT;
      return [answer as ParsedPriceAnswer];
    }
    const answer = frame as ParsedPriceAnswer;
    const marked = MT === PriceMessageTypes.SavePreferences ? markInitialPreferences(answer) : answer;
    return [{ ...marked, TKN: splitPriceToken(frame['TKN']) }];
  }
}
