import { Injectable, inject } from '@angular/core';
import { injectTexts } from '@app/core/localization/inject-texts';
import { PriceHelperService } from '../../market-data/price-helper/price-helper.service';
import { strategyNameIn } from '../../market-data/price-helper/strategy-names';
import { HoldingEntity } from '../holdings/holding-entity';
import { kindOfHolding } from '../holdings/holding-kind';
import { paidPriceOf } from '../holdings/holding-valuation';
import { marketPriceOf } from '../holdings/market-price';
import { freeQuantity } from '../holdings/sellable-quantity';
import { convertAmount, percentageOf, sumOf, valueAtPrice } from '../money/amounts';
import { isManaged } from '../user/portfolio-lists';
import { valueManagedHolding } from '../wealth/value-managed-holding';
import { HoldingConversion, HoldingConversions } from './holding-conversions.service';
import { holdingKey, joinKnown } from './holding-key';
import { gainPercentage, isCounted, isHeld, worthOf } from './holding-sums';
import { isLeveraged, valueHolding } from './value-holding';

/** Not rounded, in the currency that the view shows. */
export interface HoldingWorth {
  readonly costValue: number;
  readonly marketValue: number;
  readonly gainLoss: number;
  readonly gainLossPercentage: number;
}

const shownFields = [
  ...(['exchange', 'symbol', 'exchangeCode', 'symbolCode', 'displaySymbol'] as const),
  ...(['securityAccountNumber', 'positionId', 'uniqueStrategyID'] as const),
  ...(['qty', 'buyPending', 'sellPending', 'pledgedQty', 'dayMarginNotifyLevel'] as const),
  ...(['expireDate', 'totalCoveredCallHoldingQty', 'isCoveredCallMaster', 'isDelisted'] as const),
] as const;

/** A holding as one view shows it. The holding itself stays as the back end told it: others show it in another currency. */
export interface HoldingRow extends HoldingWorth, Readonly<Pick<HoldingEntity, (typeof shownFields)[number]>> {
  readonly holding: HoldingEntity;
  readonly availableQtyForSell: number;
  /** Of the position among those of its list. */
  readonly key: string;
  /** By which lists group their rows; empty until reference data has come. */
  readonly assetClassName: string;
  /** Of the amounts. */
  readonly currency: string;
  /** Of the prices: 250.5 fils are 0.2505 dinars. */
  readonly decimalPlaces: number;
  /** Whether prices are in per cent of the face value, in whichever currency the amounts are. */
  readonly isInPercent: boolean;
  readonly mktPrice: number;
  readonly closePrice: number;
  readonly calculatedAvgCost: number;
  readonly accruedInterest: number;
}

export interface HoldingTotal extends HoldingWorth {
  /** Positions on a deposit are in it with the value of their contracts, of which only the result is the customer's. */
  readonly hasLeveraged?: boolean;
  readonly isHoldingTotalEntry: true;
}

/** The rows of a list of holdings with their total. */
export interface HoldingsWithTotal {
  readonly holdingList: readonly HoldingRow[];
  readonly holdingTotalEntry: HoldingTotal;
}

/** By which grids tell rows apart: through a cash account several portfolios may hold the same. */
export function rowIdOf({ securityAccountNumber, key }: HoldingRow): string {
  return `${securityAccountNumber}|${key}`;
}

/** What a list without holdings gives. */
export type NoHoldings = readonly [] & { readonly [Name in keyof HoldingsWithTotal]?: undefined };

const NO_HOLDINGS: NoHoldings = [];
const NOTHING: HoldingWorth = { costValue: 0, marketValue: 0, gainLoss: 0, gainLossPercentage: 0 };
/** In a currency for which there is no rate. */
const UNKNOWN: HoldingWorth = { costValue: NaN, marketValue: NaN, gainLoss: NaN, gainLossPercentage: NaN };

/** Values holdings for the views that list them, each in its own currency. */
@Injectable({ providedIn: 'root' })
export class HoldingRows {
  private readonly conversions = inject(HoldingConversions);
  private readonly priceHelperService = inject(PriceHelperService);
  private readonly texts = injectTexts();

  withTotal(holdings: readonly HoldingEntity[], currency: string): HoldingsWithTotal | NoHoldings {
    const holdingList = holdings.filter(isHeld).map(holding => this.rowOf(holding, currency));
    if (!holdingList.length) return NO_HOLDINGS;
    const hasLeveraged = holdingList.some(({ holding }) => isLeveraged(holding));
    return { holdingList, holdingTotalEntry: { ...totalOf(holdingList), ...(hasLeveraged && { hasLeveraged }) } };
  }

  rowOf(holding: HoldingEntity, currency: string): HoldingRow {
    const conversion = this.conversions.ofHolding(holding, currency);
    const canConvert = this.conversions.hasRate(currency, holding.currency);
    const prices = pricesOf(holding, conversion);
    return {
      ...(Object.fromEntries(shownFields.map(name => [name, holding[name]])) as Pick<HoldingRow, 'exchange'>),
      displaySymbol: strategyNameIn(this.texts, holding.displaySymbol),
      holding,
      availableQtyForSell: freeQuantity(holding),
      key: this.keyOf(holding),
      assetClassName: holding.isDelisted ? this.texts.OTHERS : (holding.stockObject?.tclDescription ?? ''),
      currency,
      decimalPlaces: this.decimalsOf(holding, prices.isInPercent ? undefined : currency),
      ...prices,
      ...(!canConvert && !prices.isInPercent && { mktPrice: NaN, closePrice: NaN, calculatedAvgCost: NaN }),
      accruedInterest: canConvert ? holding.getAccruedInterest(conversion.rate) : NaN,
      // The row of a whole covered call repeats its legs
      ...(isCounted(holding) ? (canConvert ? valuesOf(holding, conversion) : UNKNOWN) : NOTHING),
    } as HoldingRow;
  }

  /** A fund can be held by several investments. */
  private keyOf(holding: HoldingEntity): string {
    const areNumbered = this.priceHelperService.isUnifiedFIExchange(holding.exchange);
    return joinKnown(holding.investmentID, holdingKey(holding, areNumbered));
  }

  private decimalsOf({ stockObject: stock, currency }: HoldingEntity, shown: string | undefined): number {
    return stock
      ? this.conversions.priceDecimals(stock, shown === currency ? undefined : shown)
      : this.priceHelperService.getDecimalPlacesFromCurrency(shown ?? currency);
  }
}

function valuesOf(holding: HoldingEntity, conversion: HoldingConversion): HoldingWorth {
  const value = (isManaged(holding) ? valueManagedHolding : valueHolding)(holding, conversion);
  const { cost: costValue, gain: gainLoss } = value;
  return { costValue, marketValue: worthOf(value), gainLoss, gainLossPercentage: gainPercentage(value) };
}

type HoldingPrices = Pick<HoldingRow, 'isInPercent' | 'mktPrice' | 'closePrice' | 'calculatedAvgCost'>;

/** Of funds and strategies the back end tells the price of the whole investment. */
function pricesOf(holding: HoldingEntity, { rate, priceFactor }: HoldingConversion): HoldingPrices {
  const { stockObject: stock, mktPrice } = holding;
  const kind = kindOfHolding(holding);
  const isInPercent = kind === 'bond';
  const conversion = isInPercent ? {} : { rate, priceFactor };
  const calculatedAvgCost = isInPercent ? paidPriceOf(holding) : convertAmount(holding.avgCost, rate);
  const price = stock && marketPriceOf(stock);
  if (!stock || !price) {
    const told = valueAtPrice(1, mktPrice, kind === 'investment' ? { rate } : conversion);
    return { isInPercent, mktPrice: told, closePrice: 0, calculatedAvgCost };
  }
  return {
    isInPercent,
    mktPrice: valueAtPrice(1, price, conversion),
    closePrice: valueAtPrice(1, stock.previousClosePrice || price, conversion),
    calculatedAvgCost,
  };
}

/** What several rows are worth together. */
export function totalOf(rows: readonly HoldingWorth[]): HoldingTotal {
  if (rows.some(({ marketValue }) => Number.isNaN(marketValue))) return { isHoldingTotalEntry: true, ...UNKNOWN };
  const sum = (name: 'costValue' | 'marketValue' | 'gainLoss') => sumOf(rows.map(row => row[name]));
  const [costValue, gainLoss] = [sum('costValue'), sum('gainLoss')];
  return {
    isHoldingTotalEntry: true,
    costValue,
    marketValue: sum('marketValue'),
    gainLoss,
    gainLossPercentage: percentageOf(gainLoss, costValue),
  };
}
