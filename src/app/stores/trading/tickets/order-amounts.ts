import { inject } from '@angular/core';
import { OrderSides } from '@protocol/codes/orders';
import { TradingRuleTypes } from '@protocol/codes/trading-rules';
import { ExchangeDataStore } from '../../market-data/quotes/exchange-data-store';
import { roundAmount, tidyAmount, toNumber } from '../money/amounts';
import { TradeHelperService } from '../trade-helper/trade-helper.service';
import { OrderDraft } from './order-draft';
import { isForAmount, tradesWithoutStop } from './order-terms';
import { cutQuantity, mayInsistOnAll, quantityFor } from './ticket-rules';

/** Keeps quantity and value of an order in step: the customer enters one of them. Some exchanges take parts of a share. */
export class OrderAmounts {
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly tradeHelperService = inject(TradeHelperService);

  constructor(private readonly draft: OrderDraft) {}

  private get isFractionAllowed(): boolean {
    const { exchangeCode, securityAccountNumber, isAmendOrder } = this.draft.order;
    if (isAmendOrder || !exchangeCode) return false;
    const exchange = this.exchangeDataStore.getOrAddExchange(exchangeCode);
    return exchange.getFractionalTradeEnabledDataForPortfolio(securityAccountNumber).isFractionalTradeEnabled;
  }

  /** Works out what the customer does not enter himself. */
  settle(): void {
    const { order } = this.draft;
    if (!order.byOrderQuantity && !this.draft.isUnanswered) order.orderQuantity = this.quantityByValue();
    if (!order.isAmountGiven) order.orderValNum = this.worth() || undefined; // an empty field, too
    // The back end is sent the amount itself, so it must be the one that was typed.
    const isSentByAmount = order.isFractionalTrading && isForAmount(order);
    order.orderVal = isSentByAmount ? toNumber(order.orderValNum) : this.worth();
    this.enableAllOrNone();
  }

  setFractionalOrderType(): void {
    const { order } = this.draft;
    const hasSide = order.side !== OrderSides.Default && order.side !== OrderSides.Disabled;
    if (!order.isAmendOrder && hasSide) order.isFractionalTrading = this.isInParts();
  }

  /** An amount orders parts of a share wherever they can be had, unless the order waits for a stop price. */
  get isAmountInParts(): boolean {
    return tradesWithoutStop(this.draft.order) && this.isFractionAllowed;
  }

  /** What is held may be finer than any order: the rest is cut off, or the ticket would refuse what it offers. */
  orderable<Quantity extends number | null | undefined>(quantity: Quantity): Quantity | number {
    return quantity ? cutQuantity(quantity, this.draft.decimalsOf(this.isFractionAllowed)) : quantity;
  }

  private isInParts(): boolean {
    const { order } = this.draft;
    return isForAmount(order) ? this.isAmountInParts : isFraction(order.orderQuantity) && this.isFractionAllowed;
  }

  /** In the money in which the order is settled. */
  private worth(): number {
    const { order, priceFactor, stock } = this.draft;
    const value = this.tradeHelperService.getOrderValue(order, stock.lotSize) / priceFactor;
    return order.decimalPlaces ? roundAmount(value, order.decimalPlaces) : tidyAmount(value);
  }

  /** Who sees the value alone doesn't see what of a quantity can't be ordered: it is cut off. */
  private quantityByValue(): number | null | undefined {
    const { order, quantityDecimals, smallestQuantity } = this.draft;
    const quantity = isForAmount(order)
      ? this.quantityFor(toNumber(order.orderValNum))
      : order.orderQuantity && cutQuantity(order.orderQuantity, quantityDecimals);
    return order.isQuantityTyped && !isForAmount(order) ? quantity : wholeLots(quantity, smallestQuantity);
  }

  private quantityFor(amount: number): number | undefined {
    const { order, priceFactor, quantityDecimals: decimals, stock } = this.draft;
    const price = this.tradeHelperService.getReferencePrice(order);
    return quantityFor(amount, { price, priceFactor, unit: stock.lotSize, decimals });
  }

  private enableAllOrNone(): void {
    const { order } = this.draft;
    if (order.isAmendOrder || !order.exchangeCode) return;
    const rule = this.tradeHelperService.getTradingRule(order.exchangeCode, TradingRuleTypes.AonEnabled);
    const isAllowed = mayInsistOnAll(rule, toNumber(order.orderVal));
    if (isAllowed !== undefined) order.disableAllOrNone = !isAllowed;
  }
}

/** Where parts can be had, the quantity stays. */
function wholeLots(quantity: number | null | undefined, lot: number): number | null | undefined {
  return quantity && lot > 1 ? Math.floor(quantity / lot) * lot : quantity;
}

function isFraction(quantity: number | null | undefined): boolean {
  return !!quantity && Number.isFinite(quantity) && !Number.isInteger(quantity);
}
