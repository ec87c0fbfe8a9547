import { AssetCategory } from '@protocol/codes/instruments';
import { HoldingEntity } from '../holdings/holding-entity';
import { holdingKind } from '../../market-data/quotes/instrument-kind';
import { kindOfHolding } from '../holdings/holding-kind';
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
export function isLeveraged(holding: HoldingEntity): boolean {
  const { stockObject: stock } = holding;
  return (
    stock?.tcl1 === Number(AssetCategory.CFD) || [holdingKind(stock), kindOfHolding(holding)].includes('leveraged')
  );
}
