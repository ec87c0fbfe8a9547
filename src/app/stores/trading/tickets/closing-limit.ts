import { computed, inject } from '@angular/core';
import { OrderSides } from '@protocol/codes/orders';
import { formatQtyValue } from '@app/core/formatting/number-text';
import { injectTexts } from '@app/core/localization/inject-texts';
import { freeQuantity, owedQuantity } from '../holdings/sellable-quantity';
import { sumOf, toNumber } from '../money/amounts';
import { PortfolioDataStore } from '../portfolio/portfolio-data-store';
import { AmendedOrders } from './amended-orders.service';
import { OrderDraft } from './order-draft';
import { isOnDeposit } from './submission-kinds';

/** How much of a position an order can sell or buy back: the brokerage refuses more, but only once the password was typed. */
export class ClosingLimit {
  private readonly amendedOrders = inject(AmendedOrders);
  private readonly portfolioDataStore = inject(PortfolioDataStore);
  private readonly texts = injectTexts();

  /** Why the order closes too much; empty where it doesn't, and while nobody knows what is held. */
  readonly excess = computed(() => {
    const { order } = this.draft;
    const isBuyingBack = order.side === OrderSides.BuyToCover;
    // Who sells short, or on a deposit, need not own anything.
    if ((order.side !== OrderSides.Sell && !isBuyingBack) || isOnDeposit(order) || order.isOrderSubmitted) return '';
    const holding = this.draft.holding?.live();
    if (!holding && !this.portfolioDataStore.portfolioStore.has(order.securityAccountNumber)) return '';
    // An amended order holds back itself what it closes; what it has closed already counts in its quantity, too.
    const free = isBuyingBack ? owedQuantity(holding) : freeQuantity(holding, order.dayOrder);
    const most = sumOf([free, this.amendedOrders.quantityOf(order)]);
    if (toNumber(order.orderQuantity) <= most) return '';
    const { BUY_BACK_AT_MOST, NOTHING_TO_SELL, REST_IS_HELD, SELL_AT_MOST } = this.texts;
    if (!holding) return NOTHING_TO_SELL;
    const limit = (isBuyingBack ? BUY_BACK_AT_MOST : SELL_AT_MOST).replace('|QUANTITY|', formatQtyValue(most));
    // On the margin of the day only what was bought today can be sold.
    return most < Math.abs(holding.qty) && !order.dayOrder ? `${limit} ${REST_IS_HELD}` : limit;
  });

  constructor(private readonly draft: OrderDraft) {}
}
