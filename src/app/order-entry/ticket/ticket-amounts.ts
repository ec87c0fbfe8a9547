import { Directive } from '@angular/core';
import { HoldingType } from '@protocol/codes/accounts';
import { OrderSides, TifTypes, isPurchase } from '@protocol/codes/orders';
import { TradingRuleTypes } from '@protocol/codes/trading-rules';
import { OrderQuantityOption } from '@app/constants/order-tickets';
import { Preferences } from '@app/core/preferences/preferences';
import { tidyAmount, toNumber } from '@app/stores/trading/money/amounts';
import { isSentByAmount } from '@app/stores/trading/rules/order-value';
import { TicketCharges } from './ticket-charges';
import { freeQuantity } from './ticket-order';
import { mayInsistOnAll, quantityFor, roundAmount } from './ticket-rules';

/** Keeps quantity and value of the order in step: the user enters one of them. */
@Directive()
export abstract class TicketAmounts extends TicketCharges {
  isFractionalTradingEnableForExchange = false;
  protected _disableOrderType = false;

  /** A part of a share can be ordered only at the market or at a limit. */
  get disableOrderType(): boolean {
    return this._disableOrderType;
  }

  updateOrderValue(): void {
    const order = this.orderEntity;
    // The back end is sent the amount itself, so it must be the one that was typed.
    order.orderVal = isSentByAmount(order) ? toNumber(order.orderValNum) : this.worthAt(order.decimalPlaces);
    this.enableAllOrNone();
  }

  enableAllOrNone(): void {
    const order = this.orderEntity;
    if (order.isAmendOrder || !order.exchangeCode) return;
    const rule = this.tradeHelperService.getTradingRule(order.exchangeCode, TradingRuleTypes.AonEnabled);
    const isAllowed = mayInsistOnAll(rule, toNumber(order.orderVal));
    if (isAllowed === undefined) return;
    order.disableAllOrNone = !isAllowed;
    if (!isAllowed) order.isAllOrNoneSelected = false;
  }

  /** Works out what the user does not enter himself. */
  updateQtyValueField(): void {
    const order = this.orderEntity;
    if (order.byOrderQuantity) {
      order.orderValNum = this.worthAt(order.decimalPlaces);
      return;
    }
    order.orderQuantity = quantityFor(toNumber(order.orderValNum), {
      price: this.tradeHelperService.getReferencePrice(order),
      priceFactor: this.priceFactor,
      unit: this.stock.lotSize,
      decimals: this.getOrderQtyDecimals(),
    });
  }

  validateByQuantityProperties(option: number, recalculateOnly = false): void {
    if (option === Number(OrderQuantityOption.AllHoldings) && !recalculateOnly) {
      this.orderEntity.byOrderQuantity = true;
      this.onAllHoldingsSelected();
    } else {
      const ofBuying = this.preferencesService.getPrefAsInt(Preferences.OrderTicketBuyOrderQuantityOption);
      this.buyQuantityOption(option === Number(OrderQuantityOption.SameAsBuyRule) ? ofBuying : option, recalculateOnly);
    }
  }

  /** Applies what the customer has chosen for new orders of the side. */
  validateOrderQuantityValueProperties(recalculateOnly = false): void {
    this.validateByQuantityProperties(this.quantityOption, recalculateOnly);
  }

  protected get quantityOption(): number {
    const { OrderTicketBuyOrderQuantityOption, OrderTicketSellOrderQuantityOption } = Preferences;
    const isBuying = isPurchase(this.orderEntity.side);
    return this.preferencesService.getPrefAsInt(
      isBuying ? OrderTicketBuyOrderQuantityOption : OrderTicketSellOrderQuantityOption,
    );
  }

  /** A quantity that is no whole number makes an order in parts of a share, where the exchange takes such orders. */
  setFractionalOrderType(quantity: number | null | undefined): void {
    const order = this.orderEntity;
    const hasSide = order.side !== OrderSides.Default && order.side !== OrderSides.Disabled;
    if (!hasSide || !order.byOrderQuantity || !this.isFractionalTradingEnableForExchange) return;
    const isFraction = quantity !== null && quantity !== undefined && quantity % 1 !== 0;
    order.isFractionalTrading = isFraction && Number.isFinite(quantity);
    this._disableOrderType = order.isFractionalTrading;
    if (order.isFractionalTrading) order.tifType = TifTypes.DAY_ORDER;
  }

  protected onAllHoldingsSelected(): void {
    const holding = this.holdingOf(HoldingType.Long);
    this.orderEntity.orderQuantity = holding ? Math.abs(freeQuantity(holding)) : 0;
    this.updateQtyValueField();
  }

  protected buyQuantityOption(option: number, recalculateOnly: boolean): void {
    if (option === Number(OrderQuantityOption.DefinedValue) && !recalculateOnly)
      this.orderEntity.byOrderQuantity = false;
    this.updateQtyValueField();
  }

  /** In the money in which the order is settled. */
  private worthAt(decimals: number): number {
    const value = this.tradeHelperService.getOrderValue(this.orderEntity, this.stock.lotSize) / this.priceFactor;
    return decimals ? roundAmount(value, decimals) : tidyAmount(value);
  }
}
