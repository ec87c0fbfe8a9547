import type { TradingAccounts } from '../accounts/create-accounts';
import { isoDate } from '../accounts/times';
import type { Clock } from '../clock/clock';
import { couponTermsOf, paymentsBetween } from '../market/coupon-schedule';
import type { SymbolKey } from '../market/instrument';
import type { Market } from '../market/market';

const DAY_MS = 86_400_000;

/** Pays coupons to whoever holds a bond as their day begins. */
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
    clock.after(DAY_MS - (clock.now() % DAY_MS), () => {
      this.payDue();
      clock.every(DAY_MS, () => {
        this.payDue();
      });
    });
  }

  private payDue(): void {
    const { positions } = this.accounts.books.data();
    for (const key of new Set(positions.map(position => position.key))) this.pay(key);
  }

  private pay(key: SymbolKey): void {
    const instrument = this.market.instruments.get(key);
    const terms = instrument && couponTermsOf(instrument);
    if (!terms) return;
    const { books } = this.accounts;
    const { positions, dividends } = books.data();
    const oldest = Math.min(...positions.filter(held => held.key === key).map(({ openedAt }) => openedAt));
    for (const { time, interest } of paymentsBetween(terms, oldest, this.clock.now())) {
      const exDate = isoDate(time);
      const isPaid = dividends.some(paid => paid.key === key && paid.exDate === exDate);
      if (!isPaid) books.payDividend(key, interest, exDate);
    }
  }
}
