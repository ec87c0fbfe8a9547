import { PriceHelperService } from '../../market-data/price-helper/price-helper.service';
import { StockEntity } from '../../market-data/quotes/stock-entity';
import { convertAmount, percentageOf, sumOf, valueAtPrice } from '../money/amounts';
import { HoldingFields } from './holding-fields';
import { isCurrencyPair, unitOf } from '../../market-data/quotes/instrument-kind';
import { kindOfHolding } from './holding-kind';
import { marketPriceOf } from './market-price';

// Positions are valued by the live prices of their stock entity. `rate` always leads from the holding's currency to the
// one asked for, and `priceFactor` from the quoted price to the holding's currency.

export function marketValueOf(holding: HoldingFields, rate?: number, priceFactor?: number): number {
  const { stockObject: stock, mktPrice, qty } = holding;
  if (!stock) return 0;
  const price = marketPriceOf(stock);
  const kind = kindOfHolding(holding);
  if (!price && kind === 'investment') return convertAmount(mktPrice, rate);
  return valueAtPrice(qty, price || mktPrice, { unit: unitOf(stock, kind === 'bond'), priceFactor, rate });
}

export function closeValueOf({ stockObject: stock, qty }: HoldingFields, rate?: number, priceFactor?: number): number {
  if (!stock) return 0;
  const price = stock.closePrice || stock.previousClosePrice || 0;
  return valueAtPrice(Math.abs(qty), price, { unit: unitOf(stock), priceFactor, rate });
}

/** Unrealised. */
export function gainLossOf(holding: HoldingFields, rate?: number, priceFactor?: number): number {
  const { stockObject: stock, qty, portfolioAveragePrice } = holding;
  if (!stock) return 0;
  if (kindOfHolding(holding) === 'leveraged') {
    const difference = sumOf([currentPriceOf(holding), -portfolioAveragePrice]);
    return valueAtPrice(qty, difference, { unit: leveragedUnit(stock), priceFactor, rate });
  }
  const marketValue = marketValueOf(holding, rate, priceFactor);
  const cost = costValueOf(holding, rate, priceFactor);
  return sumOf(qty > 0 ? [marketValue, -cost] : [Math.abs(cost), -Math.abs(marketValue)]);
}

/** Negative for a short position; without more arguments in the holding's currency. */
export function costValueOf(
  holding: HoldingFields,
  rate?: number,
  priceFactor = ownPriceFactor(holding),
  stock = holding.stockObject,
): number {
  switch (kindOfHolding(holding, stock)) {
    case 'leveraged':
      return valueAtPrice(holding.qty, holding.portfolioAveragePrice, {
        unit: leveragedUnit(stock),
        priceFactor,
        rate,
      });
    case 'bond':
      return convertAmount(holding.totalCost, rate);
    case 'investment':
      return convertAmount(holding.investmentAmount - holding.redeemedAmount, rate);
    case 'traded':
      return valueAtPrice(holding.qty, holding.avgCost, { unit: stock?.lotSize, rate });
  }
}

/**
 * What was paid for a bond, in per cent of its face value and without interest, as it is quoted. Where the back end doesn't
 * tell it, the whole cost stands in.
 */
export function paidPriceOf({ avgCost, totalCost, investmentAmount }: HoldingFields): number {
  return avgCost || percentageOf(totalCost, investmentAmount);
}

/** What a unit of the position is valued with. */
export function currentPriceOf({ stockObject: stock, mktPrice }: HoldingFields): number {
  const price = stock ? marketPriceOf(stock) : 0;
  return price > 0 ? price : mktPrice;
}

/** Leads from the quoted price to the holding's own currency. */
export function ownPriceFactor({ stockObject: stock }: HoldingFields): number {
  if (!stock) return 1;
  const priceHelperService = PriceHelperService.getInstance();
  return priceHelperService.getPriceFactorFromSymbolCurrency(priceHelperService.getQuotedCurrency(stock));
}

function leveragedUnit(stock: StockEntity | undefined): number {
  return !stock || isCurrencyPair(stock) ? 1 : stock.lotSize;
}
