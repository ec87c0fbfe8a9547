import { HoldingEntity } from '../holdings/holding-entity';
import { HoldingFields } from '../holdings/holding-fields';
import { isInBuiltPortfolio, kindOfHolding } from '../holdings/holding-kind';
import { paidPriceOf } from '../holdings/holding-valuation';
import { freeQuantity } from '../holdings/sellable-quantity';
import { scaleOf, sumOf, tidyAmount, toNumber } from '../money/amounts';

/** What several positions in one instrument have together. */
const summedFields = [
  'qty',
  'netPosition',
  'netBuyPosition',
  'netSellPosition',
  'buyPending',
  'sellPending',
  'sellPendingUnits',
  'netDayHolding',
  'daySellPending',
  'pledgedQty',
  'tPlusPendingHoldings',
  'tPlusOneNetHoldings',
  'tPlusOneSellPendings',
  'tPlusOnePendingHoldings',
  'totalCoveredCallHoldingQty',
  'pendingOptionExerciseContracts',
  'investmentAmount',
  'redeemedAmount',
  'cashDividends',
  'totalCost',
  'accruedInterest',
  'wealthQuantity',
] as const satisfies readonly (keyof HoldingFields)[];

/** What screens write on the entity that they show. */
const shownFields: ReadonlySet<string> = new Set<keyof HoldingFields>([
  'costValue',
  'marketValue',
  'gainLoss',
  'gainLossPercentage',
  'closePrice',
  'calculatedAvgCost',
  'shortDesc',
  'unrealizedPnL',
  'unrealizedPnLPerctentage',
  'invokeFromOrderList',
  'invokeFromPortfolio',
]);

type Sums = Readonly<Record<(typeof summedFields)[number], number>>;

/** A position of which nothing is left. */
export const nothingHeld: Partial<HoldingFields> = {
  ...(Object.fromEntries(summedFields.map(name => [name, 0])) as Sums),
  availableQtyForSell: undefined,
  mktPrice: 0, // of funds and strategies this is the value of the whole
};

/** Makes the target what the parts are together; for the rest it is like the largest of them that can be traded. */
export function mergeHoldings(target: HoldingEntity, parts: readonly HoldingEntity[]): void {
  const free = parts.filter(part => !isInBuiltPortfolio(part));
  const [largest] = (free.length ? free : parts).toSorted((one, other) => sizeOf(other) - sizeOf(one));
  if (!largest) return;
  target.stockObject = largest.stockObject;
  target.setValues({ ...positionOf(largest), ...(parts.length > 1 && sumsOf(parts, largest)) });
}

function sumsOf(parts: readonly HoldingEntity[], largest: HoldingEntity): object {
  const { stockObject: stock, mktPrice } = largest;
  const sums = Object.fromEntries(
    summedFields.map(name => [name, sumOf(parts.map(part => toNumber(part[name])))]),
  ) as Sums;
  const kind = kindOfHolding(largest);
  const averageOf = (priceOf: (part: HoldingEntity) => number) =>
    average(sumOf(parts.map(part => part.qty * priceOf(part))), sums.qty);
  return {
    ...sums,
    availableQtyForSell: sumOf(parts.map(part => freeQuantity(part))),
    // What a bond has cost contains interest, its price doesn't.
    avgCost:
      kind === 'bond'
        ? averageOf(paidPriceOf)
        : average(sumOf(parts.map(part => part.getCostValue())), sums.qty * scaleOf(stock?.lotSize)),
    portfolioAveragePrice: averageOf(part => part.portfolioAveragePrice),
    mktPrice: kind === 'investment' ? sumOf(parts.map(part => part.mktPrice)) : mktPrice,
  };
}

function positionOf(holding: HoldingEntity): object {
  return Object.fromEntries(Object.entries(holding).filter(([name]) => !shownFields.has(name)));
}

/** Of products that are not counted in units yet, the money invested decides. */
function sizeOf({ qty, investmentAmount }: HoldingEntity): number {
  return Math.abs(qty) || investmentAmount;
}

function average(total: number, quantity: number): number {
  return quantity === 0 ? 0 : tidyAmount(total / quantity);
}
