import { PriceMessageTypes } from '@protocol/price/message-types';
import { DepthDisplayLevels } from '@app/constants/depth-display-levels';

/** A symbol has one book of each kind: by price or by order, whole or only the best rows. */
export interface DepthView {
  readonly isByPrice: boolean;
  readonly level: DepthDisplayLevels;
}

const { ShowAllLevels, ShowFiveLevels } = DepthDisplayLevels;

/** What the messages of each type fill. */
export const depthViews: ReadonlyMap<PriceMessageTypes, DepthView> = new Map([
  [PriceMessageTypes.DepthByPriceAllRecords, { isByPrice: true, level: ShowAllLevels }],
  [PriceMessageTypes.DepthByPriceLimitedRecords, { isByPrice: true, level: ShowFiveLevels }],
  [PriceMessageTypes.DepthByOrderAllRecords, { isByPrice: false, level: ShowAllLevels }],
  [PriceMessageTypes.DepthByOrderLimitedRecords, { isByPrice: false, level: ShowFiveLevels }],
  [PriceMessageTypes.CryptoDepth, { isByPrice: true, level: ShowAllLevels }],
  [PriceMessageTypes.CryptoDepthByPriceLimitedRecords, { isByPrice: true, level: ShowFiveLevels }],
]);
