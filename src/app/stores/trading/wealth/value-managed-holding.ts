import { AssetClassTypes } from '@protocol/codes/instruments';
import { HoldingEntity } from '../holdings/holding-entity';
import { isFundStock } from '../../market-data/quotes/instrument-kind';
import { Conversion, sumOf } from '../money/amounts';
import { HoldingValue } from '../portfolio/holding-sums';

/** What a position in a managed product is worth. */
export function valueManagedHolding(holding: HoldingEntity, { rate, priceFactor }: Conversion): HoldingValue {
  const { qty, stockObject: stock } = holding;
  const isPricedByUnit = !!stock && isFundStock(stock);
  const marketValue = isPricedByUnit
    ? holding.getMarketValue(rate, priceFactor)
    : holding.getWealthMarketValue(rate, priceFactor);
  const cost = hasCost(holding) ? holding.getWealthCostValue(rate, priceFactor) : 0;
  return {
    marketValue,
    cost,
    gain: isPricedByUnit && qty !== 0 ? sumOf([marketValue, -cost]) : holding.getWealthUnPL(rate, priceFactor),
    interest: holding.getAccruedInterest(rate, priceFactor),
  };
}

/** Of a bond that was repaid and a fund that was sold, only what is still to come in counts. */
function hasCost({ stockObject, qty, investmentAmount }: HoldingEntity): boolean {
  switch (stockObject?.assetClass) {
    case AssetClassTypes.FixedIncome:
      return investmentAmount !== 0;
    case AssetClassTypes.MutualFund:
      return qty !== 0;
    default:
      return true;
  }
}
