import { inject } from '@angular/core';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { OrderSides, hasPrice, isPurchase } from '@protocol/codes/orders';
import { OrderPriceOption, OrderQuantityOption } from '@app/constants/order-tickets';
import { PreferenceService } from '@app/core/preferences/preference.service';
import { Preferences } from '@app/core/preferences/preferences';
import { roundAmount, toNumber } from '../money/amounts';
import { NO_VALUE_TEXT } from '../orders/order-fields';
import { freeQuantity } from '../holdings/sellable-quantity';
import { OrderDraft } from './order-draft';
import { awaitedPrice } from './order-terms';
import { chosenPrice, defaultPrice } from './ticket-rules';

/** Price and quantity that an order has before anything is typed: from the market, the portfolio and the preferences. */
export class OrderDefaults {
  private readonly preferenceService = inject(PreferenceService);

  constructor(private readonly draft: OrderDraft) {}

  /** Orders at the market have none. Who wants the field empty gets it empty. */
  fillPrice(): void {
    const { order, stock } = this.draft;
    order.isPriceDirty = false;
    if (!hasPrice(order.orderType)) order.orderPrice = NO_VALUE_TEXT;
    else if (this.preferenceService.getPrefAsBool(Preferences.OrderTicketShowPriceEmpty)) order.orderPrice = null;
    else {
      const price = this.chosenPrice() ?? defaultPrice(order.side, stock);
      order.orderPrice = price === '' ? price : awaitedPrice(order, this.draft.terms()) || price;
    }
  }

  /** Null: the customer wants to type each one himself, or to order for an amount, which is no offer to buy all there is. */
  quantity(): number | null {
    if (this.isQuantityLeftEmpty || this.isAmountUsual) return null;
    const { order, quantityDecimals, stock } = this.draft;
    const chosen = this.chosenQuantity();
    if (chosen !== undefined) return chosen;
    if (order.side === OrderSides.Sell) return freeQuantity(this.draft.holding, order.dayOrder);
    return order.side === OrderSides.Buy ? roundAmount(Math.max(toNumber(stock.bestAskQty), 0), quantityDecimals) : 0;
  }

  get isQuantityLeftEmpty(): boolean {
    return this.preferenceService.getPrefAsBool(Preferences.OrderTicketShowQtyEmpty);
  }

  /** How new orders of the side begin; undefined: as the market offers, or empty. */
  quantityOption(side = this.draft.order.side): OrderQuantityOption | undefined {
    if (this.isQuantityLeftEmpty) return undefined;
    if (isPurchase(side))
      return this.preferenceService.getPrefAsInt(Preferences.OrderTicketBuyOrderQuantityOption) || undefined;
    const followsPurchases =
      this.preferenceService.getPrefAsInt(Preferences.OrderTicketSellOrderQuantityOption) ===
      Number(OrderQuantityOption.SameAsBuyRule);
    const option = followsPurchases ? this.quantityOption(OrderSides.Buy) : undefined;
    return option ?? OrderQuantityOption.AllHoldings;
  }

  /** The customer orders for one amount each time. */
  get isAmountUsual(): boolean {
    return this.quantityOption() === OrderQuantityOption.DefinedValue;
  }

  /** That amount; undefined where it is in the money of another market. */
  usualAmount(): number | undefined {
    const isMeant =
      this.isAmountUsual &&
      this.draft.currency === this.preferenceService.getPrefAsString(Preferences.OrderTicketBuyOrderCurrency);
    return isMeant ? this.positive(Preferences.OrderTicketBuyOrderValue) : undefined;
  }

  /** The number of shares that he wants to order each time. Contracts have a number of their own. */
  private chosenQuantity(): number | undefined {
    const isOption = this.draft.stock.assetClass === Number(AssetClassTypes.Options);
    return !isOption && this.quantityOption() === OrderQuantityOption.DefinedQuantity
      ? this.positive(Preferences.OrderTicketBuyOrderShares)
      : undefined;
  }

  private positive(key: Preferences): number | undefined {
    const number = Number(this.preferenceService.getPrefAsString(key));
    return number > 0 ? number : undefined;
  }

  /** Undefined when the customer has chosen none of the options. */
  private chosenPrice(): number | string | undefined {
    const { order, stock } = this.draft;
    const key = isPurchase(order.side)
      ? Preferences.OrderTicketBuyOrderPriceOption
      : Preferences.OrderTicketSellOrderPriceOption;
    const price = chosenPrice(this.preferenceService.getPrefAsString(key) as OrderPriceOption, stock);
    return price === undefined ? undefined : Number(price) || price;
  }
}
