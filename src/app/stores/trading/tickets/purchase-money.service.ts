import { Injectable, inject } from '@angular/core';
import { OrderSides, isPurchase } from '@protocol/codes/orders';
import { AccountSummaryDataStore } from '../accounts/account-summary-data-store';
import { sumOf, toNumber } from '../money/amounts';
import { OrderTicketEntity } from '../orders/order-ticket-entity';
import { ExchangeRateDataStore } from '../rates/exchange-rate-data-store';
import { isOnMargin } from './submission-kinds';

export interface PurchaseMoney {
  /** What can be bought for in all. */
  readonly amount: number;
  /** The part of it that is no credit; undefined where the portfolio buys without credit. */
  readonly own: number | undefined;
}

/** With what a purchase is paid: the customer's own money first, then the credit that his portfolio has. */
@Injectable({ providedIn: 'root' })
export class PurchaseMoneyService {
  private readonly accountSummaryDataStore = inject(AccountSummaryDataStore);
  private readonly exchangeRateDataStore = inject(ExchangeRateDataStore);

  /** Undefined while it isn't known, or can't be told in the currency. */
  moneyFor(order: OrderTicketEntity, currency: string): PurchaseMoney | undefined {
    const { securityAccountNumber: account, marginableBuyingPower } = order;
    if (!account || (currency && !this.accountSummaryDataStore.canConvertCash(account, currency))) return undefined;
    const cash = this.accountSummaryDataStore.getBuyingPowerRawValue(account, currency);
    const { overNightMarginBuyingPower: power, currency: given = currency } = marginableBuyingPower ?? {};
    if (power === undefined) return { amount: cash, own: undefined };
    // An account without money needs no rate, but the credit on it does
    if (currency && given && !this.exchangeRateDataStore.hasRate(currency, given)) return undefined;
    const amount = this.exchangeRateDataStore.purchaseFor(power, currency, given);
    return { amount, own: amount > cash ? Math.max(cash, 0) : undefined };
  }

  /** How much of a purchase the customer would owe; 0 where his own money is enough. */
  creditFor(order: OrderTicketEntity, currency: string): number {
    const own = isPaidInFull(order) ? this.moneyFor(order, currency)?.own : undefined;
    return own === undefined ? 0 : Math.max(sumOf([toNumber(order.netOrdVal), -own]), 0);
  }

  /**
   * With what a purchase could be paid that costs more; undefined where the money is enough. The order may leave all the
   * same: the brokerage may count credit, sales or rates that nobody has told yet.
   */
  tooLittleFor(order: OrderTicketEntity, currency: string): number | undefined {
    const amount = isPaidInFull(order) ? this.moneyFor(order, currency)?.amount : undefined;
    return amount !== undefined && toNumber(order.netOrdVal) > amount ? amount : undefined;
  }
}

/** A short position pays itself for its end, an amendment is paid with what its order holds back, which nobody tells. */
function isPaidInFull(order: OrderTicketEntity): boolean {
  const { side, isAmendOrder } = order;
  return isPurchase(side) && side !== OrderSides.BuyToCover && !isAmendOrder && !isOnMargin(order);
}
