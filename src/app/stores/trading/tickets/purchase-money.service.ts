import { Injectable, inject } from '@angular/core';
import { isPurchase } from '@protocol/codes/orders';
import { AccountSummaryDataStore } from '../accounts/account-summary-data-store';
import { convertAmount, sumOf, toNumber } from '../money/amounts';
import { OrderTicketEntity } from '../orders/order-ticket-entity';
import { ExchangeRateDataStore } from '../rates/exchange-rate-data-store';
import { isOnDeposit } from './submission-kinds';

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

  /** Undefined while it isn't known. */
  moneyFor(order: OrderTicketEntity, currency: string): PurchaseMoney | undefined {
    const { securityAccountNumber: account, marginableBuyingPower } = order;
    if (!account) return undefined;
    const cash = this.accountSummaryDataStore.getBuyingPowerRawValue(account, currency);
    const { overNightMarginBuyingPower: power, currency: given = currency } = marginableBuyingPower ?? {};
    if (power === undefined) return { amount: cash, own: undefined };
    const amount = convertAmount(power, this.exchangeRateDataStore.getCurrencyRate(currency, given));
    return { amount, own: amount > cash ? Math.max(cash, 0) : undefined };
  }

  /** How much of a purchase the customer would owe; 0 where his own money is enough. */
  creditFor(order: OrderTicketEntity, currency: string): number {
    // An amendment is paid with what its order holds back already, which nobody tells.
    if (!isPurchase(order.side) || order.isAmendOrder || isOnDeposit(order)) return 0;
    const own = this.moneyFor(order, currency)?.own;
    return own === undefined ? 0 : Math.max(sumOf([toNumber(order.netOrdVal), -own]), 0);
  }
}
