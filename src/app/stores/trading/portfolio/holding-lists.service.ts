import { Injectable, inject } from '@angular/core';
import { FrameBatch } from '@app/core/live/frame-batch';
import { HoldingEntity } from '../holdings/holding-entity';
import { holdingKind } from '../holdings/holding-kind';
import { convertAmount, percentageOf, sumOf, valueAtPrice } from '../money/amounts';
import { HoldingConversions } from './holding-conversions.service';
import { isCounted } from './holding-sums';

/** The rows of a list of holdings with their total. */
export interface HoldingsWithTotal {
  readonly holdingList: readonly HoldingEntity[];
  readonly holdingTotalEntry: HoldingEntity;
}

/** What a list without holdings gives. */
export type NoHoldings = readonly [] & { readonly [Name in keyof HoldingsWithTotal]?: undefined };

const NO_HOLDINGS: NoHoldings = [];

/** Writes what holdings are worth onto them, where lists show it. Whoever shows a holding follows. */
@Injectable({ providedIn: 'root' })
export class HoldingLists {
  private readonly conversions = inject(HoldingConversions);
  private readonly frameBatch = inject(FrameBatch);

  withTotal(holdings: readonly HoldingEntity[], currency: string): HoldingsWithTotal | NoHoldings {
    const holdingList = holdings.filter(({ qty }) => qty !== 0);
    if (!holdingList.length) return NO_HOLDINGS;
    const valued = holdingList.filter(({ isCoveredCallMaster }) => !isCoveredCallMaster);
    for (const holding of valued) this.value(holding, currency);
    return { holdingList, holdingTotalEntry: totalOf(valued) };
  }

  /** Brings the values up to date that change with the price. */
  updateValues(holdings: readonly HoldingEntity[], currency: string): void {
    for (const holding of holdings) {
      if (holding.qty === 0 || !isCounted(holding) || holding.stockObject?.isSuspended) continue;
      this.write(holding, this.currentValues(holding, currency, holding.costValue));
    }
  }

  writeGain(holding: HoldingEntity, currency: string): void {
    const { rate, priceFactor } = this.conversions.ofHolding(holding, currency);
    if (holding.stockObject) this.write(holding, { gainLoss: holding.getGainLoss(rate, priceFactor) });
  }

  private value(holding: HoldingEntity, currency: string): void {
    const { rate, priceFactor } = this.conversions.ofHolding(holding, currency);
    const costValue = holding.getCostValue(rate, priceFactor);
    if (!holding.stockObject) {
      this.write(holding, { costValue });
      return;
    }
    this.write(holding, {
      costValue,
      ...shownPrices(holding, { rate, priceFactor }),
      calculatedAvgCost: convertAmount(holding.avgCost, rate),
      ...this.currentValues(holding, currency, costValue),
    });
  }

  private currentValues(holding: HoldingEntity, currency: string, costValue: number): Partial<HoldingEntity> {
    const { rate, priceFactor } = this.conversions.ofHolding(holding, currency);
    const gainLoss = holding.getGainLoss(rate, priceFactor);
    const marketValue = holding.getMarketValue(rate, priceFactor);
    return { marketValue, gainLoss, gainLossPercentage: percentageOf(gainLoss, costValue) };
  }

  /** Templates that show the holding may be the ones that ask: without a change they must not be woken again. */
  private write(holding: HoldingEntity, values: Partial<HoldingEntity>): void {
    const names = Object.keys(values) as (keyof HoldingEntity)[];
    if (names.every(name => holding[name] === values[name])) return;
    Object.assign(holding, values);
    this.frameBatch.add(holding);
  }
}

/** Of funds and strategies the back end tells the price of the whole investment, which must stay. */
function shownPrices(
  { stockObject: stock }: HoldingEntity,
  conversion: { readonly rate: number; readonly priceFactor: number },
): Partial<HoldingEntity> {
  if (!stock?.lastTradePrice || holdingKind(stock) === 'investment') return {};
  const closePrice = stock.previousClosePrice || stock.lastTradePrice;
  return {
    mktPrice: valueAtPrice(1, stock.lastTradePrice, conversion),
    closePrice: valueAtPrice(1, closePrice, conversion),
  };
}

function totalOf(holdings: readonly HoldingEntity[]): HoldingEntity {
  const total = new HoldingEntity();
  const sum = (name: 'costValue' | 'marketValue' | 'gainLoss', rows: readonly HoldingEntity[]) =>
    sumOf(rows.map(row => row[name]));
  const priced = holdings.filter(({ stockObject }) => stockObject);
  total.isHoldingTotalEntry = true;
  total.costValue = sum('costValue', holdings);
  total.marketValue = sum('marketValue', priced);
  total.gainLoss = sum('gainLoss', priced);
  total.gainLossPercentage = percentageOf(total.gainLoss, total.costValue);
  return total;
}
