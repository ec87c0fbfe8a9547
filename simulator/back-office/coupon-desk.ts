import { OrderSides } from '@protocol/codes/orders';
import type { TradingAccounts } from '../accounts/create-accounts';
import { NO_FEES } from '../accounts/fees';
import { isoDate } from '../accounts/times';
import type { Clock } from '../clock/clock';
import { eachDay } from '../clock/each-day';
import { couponTermsOf, PAR_VALUE, paymentsBetween } from '../market/coupon-schedule';
import type { SymbolKey } from '../market/instrument';
import type { Market } from '../market/market';
import { codeFreeSince } from '../seed/instruments-bonds';

/** Pays coupons to whoever holds a bond as their day begins, and in the end what he has lent. */
export class CouponDesk {
  constructor(
    private readonly clock: Clock,
    private readonly market: Market,
    private readonly accounts: TradingAccounts,
  ) {
    // What fell due while the brokerage was switched off.
    clock.after(0, () => {
      this.payDue();
    });
    eachDay(clock, () => {
      this.payDue();
    });
    market.on('maturity', ({ key }) => {
      this.end(key, clock.now());
    });
  }

  private payDue(): void {
    const { positions } = this.accounts.books.data();
    for (const key of new Set(positions.map(position => position.key))) {
      this.end(key, codeFreeSince(this.market.instruments.get(key)));
      this.pay(key, this.clock.now());
    }
  }

  /** For those who have held it since before that time. */
  private end(key: SymbolKey, time: number): void {
    this.pay(key, time); // to those who hold it, so before they don't any more
    this.repay(key, time);
  }

  private pay(key: SymbolKey, until: number): void {
    const instrument = this.market.instruments.get(key);
    const terms = instrument && couponTermsOf(instrument);
    if (!terms) return;
    const { books } = this.accounts;
    const { positions, dividends } = books.data();
    const oldest = Math.min(...positions.filter(held => held.key === key).map(({ openedAt }) => openedAt));
    for (const { time, interest } of paymentsBetween(terms, oldest, until)) {
      const exDate = isoDate(time);
      const isPaid = dividends.some(paid => paid.key === key && paid.exDate === exDate);
      if (!isPaid) books.payDividend(key, interest, exDate);
    }
  }

  private repay(key: SymbolKey, time: number): void {
    const { books } = this.accounts;
    const repayment = { orderId: '', side: OrderSides.Sell, isBuying: false, price: PAR_VALUE, fees: NO_FEES };
    for (const position of books.data().positions.filter(held => held.key === key && held.openedAt < time)) {
      books.book({ ...repayment, position, quantity: position.quantity, isRepayment: true });
    }
  }
}
