import { percentageOf, sumOf, tidyAmount } from '../money/amounts';
import { HoldingFields } from './holding-fields';
import { isEtfOrEquity } from '../../market-data/quotes/instrument-kind';
import { kindOfHolding } from './holding-kind';
import { costValueOf, currentPriceOf, marketValueOf, ownPriceFactor } from './holding-valuation';

/** How a position in a managed portfolio is valued, in the currency of the holding. */
interface WealthRules {
  readonly averageCost: (holding: HoldingFields) => number;
  readonly marketValue: (holding: HoldingFields) => number;
  readonly gain: (holding: HoldingFields) => number;
  /** What the return is measured against. */
  readonly paidIn: (holding: HoldingFields) => number;
}

/** ETFs and equities: worth what the market says at the moment. */
const listed: WealthRules = {
  averageCost: holding => costValueOf(holding),
  marketValue: holding => marketValueOf(holding, 1, ownPriceFactor(holding)),
  gain: holding => sumOf([listed.marketValue(holding), -costValueOf(holding)]),
  paidIn: holding => costValueOf(holding),
};

/** Worth its face value at the price of the moment. The average cost is in per cent of the face value too. */
const bond: WealthRules = {
  averageCost: ({ totalCost, investmentAmount }) => percentageOf(totalCost, investmentAmount),
  marketValue: holding => tidyAmount((holding.investmentAmount * currentPriceOf(holding)) / 100),
  gain: holding => sumOf([bond.marketValue(holding), holding.accruedInterest, -holding.totalCost]),
  paidIn: ({ totalCost }) => totalCost,
};

/** Funds and strategies: worth what the back end says. */
const investment: WealthRules = {
  averageCost: ({ avgCost }) => avgCost,
  marketValue: ({ mktPrice }) => mktPrice,
  gain: ({ mktPrice, redeemedAmount, investmentAmount }) => sumOf([mktPrice, redeemedAmount, -investmentAmount]),
  paidIn: ({ investmentAmount }) => investmentAmount,
};

export type WealthKind = 'listed' | 'bond' | 'investment';

export const wealthRules: Readonly<Record<WealthKind, WealthRules>> = { listed, bond, investment };

/** Gold and contracts have a price for each unit as shares do. Of any other product the record says whether it is told as a whole. */
export function wealthKind(holding: HoldingFields): WealthKind {
  const { stockObject: stock, investmentAmount } = holding;
  if (!stock) return 'investment';
  if (stock.isMetaLoaded && isEtfOrEquity(stock)) return 'listed';
  const kind = kindOfHolding(holding);
  if (kind === 'traded') return investmentAmount > 0 ? 'investment' : 'listed';
  return kind === 'leveraged' ? 'listed' : kind;
}
