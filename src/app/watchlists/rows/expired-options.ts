import { AssetClassTypes } from '@protocol/codes/instruments';
import { writeDate } from '@app/core/formatting/date-pattern';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';

const DAY = /^\d{8}$/;

/** An option lives through the day of its expiry; markets of every zone that trade them close before that day ends. */
export function isExpiredOption({ assetClass, optionDate }: StockEntity, nowMs: number): boolean {
  if (assetClass !== Number(AssetClassTypes.Options) || !DAY.test(optionDate)) return false;
  return optionDate < writeDate(nowMs, 'YYYYMMDD');
}
