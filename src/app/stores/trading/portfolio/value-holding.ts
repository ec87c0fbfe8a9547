import { AssetCategory, AssetClassTypes } from '@protocol/codes/instruments';
import { HoldingEntity } from '../holdings/holding-entity';
import { Conversion } from '../money/amounts';
import { HoldingValue } from './holding-sums';

export function valueHolding(holding: HoldingEntity, { rate, priceFactor }: Conversion): HoldingValue {
  return {
    marketValue: holding.getMarketValue(rate, priceFactor),
    cost: holding.getCostValue(rate, priceFactor),
    gain: holding.getGainLoss(rate, priceFactor),
    interest: 0,
  };
}

/** Of positions on a deposit nothing but the gain or loss belongs to the customer. */
export function isLeveraged({ stockObject: stock }: HoldingEntity): boolean {
  if (!stock) return false;
  const isForex = stock.assetClass === Number(AssetClassTypes.Forex);
  return stock.isCFD || isForex || stock.tcl1 === Number(AssetCategory.CFD);
}
