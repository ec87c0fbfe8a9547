import { computed, inject } from '@angular/core';
import { OrderSides } from '@protocol/codes/orders';
import { formatQtyValue } from '@app/core/formatting/number-text';
import { injectTexts } from '@app/core/localization/inject-texts';
import { freeQuantity } from '../holdings/sellable-quantity';
import { sumOf, toNumber } from '../money/amounts';
import { PortfolioDataStore } from '../portfolio/portfolio-data-store';
import { AmendedOrders } from './amended-orders.service';
import { OrderDraft } from './order-draft';
import { isOnDeposit } from './submission-kinds';

/** How much of what is held an order can sell: the brokerage refuses more, but only once the password was typed. */
export class SaleLimit {
  private readonly amendedOrders = inject(AmendedOrders);
  private readonly portfolioDataStore = inject(PortfolioDataStore);
  private readonly texts = injectTexts();

  /** Why the order sells too much; empty where it doesn't, and while nobody knows what is held. */
  readonly excess = computed(() => {
    const { order } = this.draft;
    // Who sells short, or on a deposit, need not own anything.
    if (order.side !== OrderSides.Sell || isOnDeposit(order) || order.isOrderSubmitted) return '';
    const holding = this.draft.holding?.live();
    if (!holding && !this.portfolioDataStore.portfolioStore.has(order.securityAccountNumber)) return '';
    // An amended order holds back itself what it sells; what it has sold already counts in its quantity, too.
    const sellable = sumOf([freeQuantity(holding, order.dayOrder), this.amendedOrders.quantityOf(order)]);
    if (toNumber(order.orderQuantity) <= sellable) return '';
    return holding
      ? this.texts.SELL_AT_MOST.replace('|QUANTITY|', formatQtyValue(sellable))
      : this.texts.NOTHING_TO_SELL;
  });

  constructor(private readonly draft: OrderDraft) {}
}
