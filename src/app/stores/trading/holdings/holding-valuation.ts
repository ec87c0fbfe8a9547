import { PriceHelperService } from '../../market-data/price-helper/price-helper.service';
import { StockEntity } from '../../market-data/quotes/stock-entity';
import { convertAmount, percentageOf, sumOf, valueAtPrice } from '../money/amounts';
import { fundPrices } from './fund-prices';
import { HoldingFields } from './holding-fields';
import { holdingKind, isCurrencyPair, isFund } from './holding-kind';

/**
 * Values a position by the live prices of its stock entity. In all valuations `rate` leads from the holding's currency
 * to the one asked for, and `priceFactor` from the quoted price to the holding's currency.
 */
export abstract class HoldingValuation extends HoldingFields {
  getMarketValue(rate?: number, priceFactor?: number): number {
    const { stockObject: stock } = this;
    if (!stock) return 0;
    const price = marketPrice(stock);
    if (!price && holdingKind(stock) === 'investment') return convertAmount(this.mktPrice, rate);
    return valueAtPrice(this.qty, price || this.mktPrice, { unit: stock.lotSize, priceFactor, rate });
  }

  getMarketValueByCloseValue(rate?: number, priceFactor?: number): number {
    const { stockObject: stock } = this;
    if (!stock) return 0;
    const price = stock.closePrice || stock.previousClosePrice || 0;
    return valueAtPrice(Math.abs(this.qty), price, { unit: stock.lotSize, priceFactor, rate });
  }

  /** Unrealised. */
  getGainLoss(rate?: number, priceFactor?: number): number {
    const { stockObject: stock, qty } = this;
    if (!stock) return 0;
    if (holdingKind(stock) === 'leveraged') {
      const difference = sumOf([this.getCurrentPrice(), -this.portfolioAveragePrice]);
      return valueAtPrice(qty, difference, { unit: leveragedUnit(stock), priceFactor, rate });
    }
    const marketValue = this.getMarketValue(rate, priceFactor);
    const cost = this.getCostValue(rate, priceFactor);
    return sumOf(qty > 0 ? [marketValue, -cost] : [Math.abs(cost), -Math.abs(marketValue)]);
  }

  /** Negative for a short position; without arguments in the holding's currency. */
  getCostValue(rate?: number, priceFactor = this.ownPriceFactor, stock = this.stockObject): number {
    switch (holdingKind(stock)) {
      case 'leveraged':
        return valueAtPrice(this.qty, this.portfolioAveragePrice, { unit: leveragedUnit(stock), priceFactor, rate });
      case 'bond':
        return convertAmount(this.totalCost, rate);
      case 'investment':
        return convertAmount(this.investmentAmount - this.redeemedAmount, rate);
      case 'traded':
        return valueAtPrice(this.qty, this.avgCost, { unit: stock?.lotSize, rate });
    }
  }

  /** What the position could be closed at now. */
  getCurrentPrice(): number {
    const { stockObject: stock, mktPrice } = this;
    if (!stock) return mktPrice;
    const closing = this.qty < 0 ? stock.bestAskPrice : stock.bestBidPrice;
    return firstPrice([closing, stock.lastTradePrice, stock.previousClosePrice, mktPrice]);
  }

  getGainLossPercentage(priceFactor?: number): number {
    return percentageOf(this.getGainLoss(1, priceFactor), this.getCostValue(1, priceFactor));
  }

  /** Shares that stand behind written calls: they can't be sold. */
  getTotalCoveredCallHoldingQty(): number {
    return this.totalCoveredCallHoldingQty || 0;
  }

  /** Leads from the quoted price to the holding's own currency. */
  protected get ownPriceFactor(): number {
    const { stockObject: stock } = this;
    return stock ? PriceHelperService.getInstance().getPriceFactorFromSymbolCurrency(stock.currency) : 1;
  }
}

/** 0 when the market has none. */
function marketPrice(stock: StockEntity): number {
  if (isFund(stock)) return fundPrices.lastTradePrice(stock.exchangeCode, stock.symbolCode) ?? 0;
  const { lastTradePrice, previousClosePrice, closePrice, bestBidPrice, midPrice } = stock;
  return firstPrice([lastTradePrice, previousClosePrice, closePrice, bestBidPrice, midPrice]);
}

function leveragedUnit(stock: StockEntity | undefined): number {
  return !stock || isCurrencyPair(stock) ? 1 : stock.lotSize;
}

function firstPrice(prices: readonly number[]): number {
  return prices.find(price => price > 0) ?? 0;
}
