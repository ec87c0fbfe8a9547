import { inject } from '@angular/core';
import { HoldingType } from '@protocol/codes/accounts';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { OrderSides, hasPrice, isPurchase } from '@protocol/codes/orders';
import { OrderPriceOption, OrderQuantityOption } from '@app/constants/order-tickets';
import { PreferenceService } from '@app/core/preferences/preference.service';
import { Preferences } from '@app/core/preferences/preferences';
import { toNumber } from '../money/amounts';
import { NO_VALUE_TEXT } from '../orders/order-fields';
import { TradeHelperService } from '../trade-helper/trade-helper.service';
import { WealthPortfolioDataStore } from '../wealth/wealth-portfolio-data-store';
import { OrderDraft, freeQuantity } from './order-draft';
import { chosenPrice, defaultPrice, roundAmount } from './ticket-rules';

/** Price and quantity that an order has before anything is typed: from the market, the portfolio and the preferences. */
export class OrderDefaults {
  private readonly preferenceService = inject(PreferenceService);
  private readonly tradeHelperService = inject(TradeHelperService);
  private readonly wealthPortfolioDataStore = inject(WealthPortfolioDataStore);

  constructor(private readonly draft: OrderDraft) {}

  /** Orders at the market have none. Who wants the field empty gets it empty. */
  fillPrice(): void {
    const { order, stock } = this.draft;
    order.isPriceDirty = false;
    if (!hasPrice(order.orderType)) order.orderPrice = NO_VALUE_TEXT;
    else if (this.preferenceService.getPrefAsBool(Preferences.OrderTicketShowPriceEmpty)) order.orderPrice = null;
    else order.orderPrice = this.chosenPrice() ?? defaultPrice(order.side, stock);
  }

  fillQuantity(): void {
    const isLeftEmpty = this.preferenceService.getPrefAsBool(Preferences.OrderTicketShowQtyEmpty);
    this.draft.order.orderQuantity = isLeftEmpty ? null : (this.chosenQuantity() ?? this.quantity());
  }

  /** What the other side offers to a purchase; what is held, to a sale. */
  quantity(): number {
    const { order, quantityDecimals, stock } = this.draft;
    const { side, exchangeCode, symbolCode, securityAccountNumber } = order;
    const holding = this.tradeHelperService.isStorePortfolio(securityAccountNumber)
      ? this.wealthPortfolioDataStore.getWealthPortfolioETFHoldings(exchangeCode, symbolCode, securityAccountNumber)
      : this.draft.holdingOf(HoldingType.Long);
    if (holding) order.holdingEntity = holding;
    const offered = side === OrderSides.Sell ? (holding ? freeQuantity(holding) : stock.bestBidQty) : 0;
    const quantity = side === OrderSides.Buy ? stock.bestAskQty : offered;
    return roundAmount(Math.max(toNumber(quantity), 0), quantityDecimals);
  }

  /** Whether new orders of the side begin with a quantity, with an amount, or with all that is held. */
  quantityOption(side = this.draft.order.side): number {
    const { OrderTicketBuyOrderQuantityOption, OrderTicketSellOrderQuantityOption } = Preferences;
    const key = isPurchase(side) ? OrderTicketBuyOrderQuantityOption : OrderTicketSellOrderQuantityOption;
    const option = this.preferenceService.getPrefAsInt(key);
    const followsPurchases = option === Number(OrderQuantityOption.SameAsBuyRule) && !isPurchase(side);
    return followsPurchases ? this.quantityOption(OrderSides.Buy) : option;
  }

  /** The amount for which the customer wants to buy each time; undefined where it is in the money of another market. */
  chosenAmount(): number | undefined {
    const { currency, order } = this.draft;
    const { OrderTicketBuyOrderValue, OrderTicketBuyOrderCurrency } = Preferences;
    const isMeant = currency === this.preferenceService.getPrefAsString(OrderTicketBuyOrderCurrency);
    return isPurchase(order.side) && isMeant ? this.positive(OrderTicketBuyOrderValue) : undefined;
  }

  /** The number of shares that he wants to buy each time. Contracts have a number of their own. */
  private chosenQuantity(): number | undefined {
    const { order, stock } = this.draft;
    const isMeant = isPurchase(order.side) && stock.assetClass !== Number(AssetClassTypes.Options);
    return isMeant && this.quantityOption() === Number(OrderQuantityOption.DefinedQuantity)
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
    const { OrderTicketBuyOrderPriceOption, OrderTicketSellOrderPriceOption } = Preferences;
    const key = isPurchase(order.side) ? OrderTicketBuyOrderPriceOption : OrderTicketSellOrderPriceOption;
    const price = chosenPrice(this.preferenceService.getPrefAsString(key) as OrderPriceOption, stock);
    return price === undefined ? undefined : Number(price) || price;
  }
}
