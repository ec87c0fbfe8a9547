import { inject } from '@angular/core';
import { OrderSides, TifTypes, isPurchase } from '@protocol/codes/orders';
import { TradingRuleTypes } from '@protocol/codes/trading-rules';
import { ExchangeDataStore } from '../../market-data/quotes/exchange-data-store';
import { roundAmount, tidyAmount, toNumber } from '../money/amounts';
import { isSentByAmount } from '../rules/order-value';
import { TradeHelperService } from '../trade-helper/trade-helper.service';
import { OrderDraft } from './order-draft';
import { mayInsistOnAll, quantityFor } from './ticket-rules';

/** Keeps quantity and value of an order in step: the customer enters one of them. Some exchanges take parts of a share. */
export class OrderAmounts {
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly tradeHelperService = inject(TradeHelperService);

  constructor(private readonly draft: OrderDraft) {}

  get isFractionAllowed(): boolean {
    const { exchangeCode, securityAccountNumber, isAmendOrder } = this.draft.order;
    if (isAmendOrder || !exchangeCode) return false;
    const exchange = this.exchangeDataStore.getOrAddExchange(exchangeCode);
    return exchange.getFractionalTradeEnabledDataForPortfolio(securityAccountNumber).isFractionalTradeEnabled;
  }

  /** Works out what the customer does not enter himself. */
  settle(): void {
    const { order } = this.draft;
    const worth = this.worth();
    if (order.byOrderQuantity) order.orderValNum = worth;
    else if (!this.draft.isUnanswered) order.orderQuantity = this.quantityFor(toNumber(order.orderValNum));
    // The back end is sent the amount itself, so it must be the one that was typed.
    order.orderVal = isSentByAmount(order) ? toNumber(order.orderValNum) : this.worth();
    this.enableAllOrNone();
  }

  /** A quantity that is no whole number makes an order in parts of a share, where the exchange takes such orders. */
  setFractionalOrderType(): void {
    const { isFractionAllowed } = this;
    const { byOrderQuantity, isAmendOrder, orderQuantity, side } = this.draft.order;
    if (isAmendOrder || side === OrderSides.Default || side === OrderSides.Disabled) return;
    if (byOrderQuantity || !isFractionAllowed) this.trade(isFractionAllowed && isFraction(orderQuantity));
  }

  enterByQuantity(): void {
    const { order } = this.draft;
    order.byOrderQuantity = true;
    this.trade(this.isFractionAllowed && isFraction(order.orderQuantity));
  }

  /** Only whole lots can be had for an amount, unless the exchange takes parts: of what is bought, or already sold so. */
  enterByValue(): { readonly isRounded: boolean } {
    const { order } = this.draft;
    const inParts = this.isFractionAllowed && (order.isFractionalTrading || isPurchase(order.side));
    const isRounded = !inParts && !order.isCryptoOrder;
    if (isRounded) order.orderQuantity = wholeLots(order.orderQuantity, this.draft.lotSize);
    this.settle();
    order.byOrderQuantity = false;
    this.trade(inParts);
    return { isRounded };
  }

  private trade(inParts: boolean): void {
    const { order } = this.draft;
    order.isFractionalTrading = inParts;
    if (inParts) order.tifType = TifTypes.DAY_ORDER;
  }

  /** In the money in which the order is settled. */
  private worth(): number {
    const { order, priceFactor, stock } = this.draft;
    const value = this.tradeHelperService.getOrderValue(order, stock.lotSize) / priceFactor;
    return order.decimalPlaces ? roundAmount(value, order.decimalPlaces) : tidyAmount(value);
  }

  private quantityFor(amount: number): number | null | undefined {
    const { order, priceFactor, quantityDecimals, smallestQuantity, stock } = this.draft;
    const price = this.tradeHelperService.getReferencePrice(order);
    const quantity = quantityFor(amount, { price, priceFactor, unit: stock.lotSize, decimals: quantityDecimals });
    return wholeLots(quantity, smallestQuantity);
  }

  private enableAllOrNone(): void {
    const { order } = this.draft;
    if (order.isAmendOrder || !order.exchangeCode) return;
    const rule = this.tradeHelperService.getTradingRule(order.exchangeCode, TradingRuleTypes.AonEnabled);
    const isAllowed = mayInsistOnAll(rule, toNumber(order.orderVal));
    if (isAllowed === undefined) return;
    order.disableAllOrNone = !isAllowed;
    if (!isAllowed) order.isAllOrNoneSelected = false;
  }
}

/** Where parts can be had, the quantity stays. */
function wholeLots(quantity: number | null | undefined, lot: number): number | null | undefined {
  return quantity && lot > 1 ? Math.floor(quantity / lot) * lot : quantity;
}

function isFraction(quantity: number | null | undefined): boolean {
  return !!quantity && Number.isFinite(quantity) && !Number.isInteger(quantity);
}
