import { PositionPnLRecord } from '@protocol/trade/report-records';
import { Conversion, sumOf, toNumber, valueAtPrice } from '../money/amounts';
import { FullConversion } from '../portfolio/holding-conversions.service';

const pastValues = ['avgCost', 'initialPrice', 'initialValue', 'realizedPnL'] as const;
const endValues = ['endPrice', 'endValue', 'unRealizedPnL'] as const;

/** The results of a position in the currency that the conversion leads to, from the quoted unit in which they come. */
export function convertResults(
  row: PositionPnLRecord,
  { rate, priceFactor }: Conversion,
  withEndValues: boolean,
): PositionPnLRecord {
  const names = withEndValues ? [...pastValues, ...endValues] : pastValues;
  const converted = names.map(name => [name, valueAtPrice(1, toNumber(row[name]), { rate, priceFactor })]);
  return { ...row, ...Object.fromEntries(converted) } as PositionPnLRecord;
}

/** Puts what the market pays now in the place of the values at the end of the period. */
export function withLiveEnd(
  row: PositionPnLRecord,
  marketPrice: number,
  conversion: FullConversion,
): PositionPnLRecord {
  const { rate, priceFactor, unit } = conversion;
  const endQuantity = toNumber(row.endQuantity);
  const endPrice = valueAtPrice(1, marketPrice, { rate, priceFactor });
  return {
    ...row,
    endPrice,
    endValue: valueAtPrice(endQuantity, endPrice, { unit }),
    unRealizedPnL: valueAtPrice(endQuantity, sumOf([endPrice, -toNumber(row.avgCost)]), { unit }),
  };
}

/** Adds what bonds have earned since their last coupon. */
export function withInterest(row: PositionPnLRecord, interest: number): PositionPnLRecord {
  return {
    ...row,
    endValue: sumOf([toNumber(row.endValue), interest]),
    unRealizedPnL: sumOf([toNumber(row.unRealizedPnL), interest]),
  };
}
