import { splitPriceToken } from '@protocol/price/answer';
import { FieldFrameReader } from '@protocol/price/field-frame';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { markInitialPreferences } from '@app/core/price/initial-preferences';
import { ParsedPriceAnswer } from '@app/core/price/parsed-price-answer';

/** Their rows are read by the depth store. */
const depthTypes: ReadonlySet<unknown> = new Set([
  PriceMessageTypes.DepthByPriceAllRecords,
  PriceMessageTypes.DepthByPriceLimitedRecords,
  PriceMessageTypes.DepthByOrderAllRecords,
  PriceMessageTypes.DepthByOrderLimitedRecords,
  PriceMessageTypes.CryptoDepth,
  PriceMessageTypes.CryptoDepthByPriceLimitedRecords,
]);

type Frame = Readonly<Record<string, unknown>>;

/** Turns the object of a frame into answers as the stores read them. */
export class PriceProtocolParser {
  private readonly reader = new FieldFrameReader();

  processPriceResponse(frame: unknown): ParsedPriceAnswer[] {
    if (!isObject(frame)) throw new TypeError('A frame of the price back end is one object');
    const { MT, HED, DAT } = frame;
    if (typeof HED === 'string' && typeof DAT === 'string') {
      if (depthTypes.has(MT)) return [frame as ParsedPriceAnswer];
      const answer = this.reader.read(HED, DAT);
      answer['MT'] = MT;
      return [answer as ParsedPriceAnswer];
    }
    const answer = frame as ParsedPriceAnswer;
    const marked = MT === PriceMessageTypes.SavePreferences ? markInitialPreferences(answer) : answer;
    return [{ ...marked, TKN: splitPriceToken(frame['TKN']) }];
  }
}

function isObject(value: unknown): value is Frame {
  return typeof value === 'object' && value !== null && !Array.isArray(value);
}
