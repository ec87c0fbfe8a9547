/*
 * Trades the shares of real-money portfolios through the books and keeps each portfolio's
 * uninvested cash as a reservation under its portfolio id. A purchase books one trade per symbol
 * and reserves what is left of the amount; a sale releases that reservation, books the opposite
 * trades and moves the money on if another cash account is to get it. Sums are counted in minor
 * units, and conversion happens only where a cash account may have another currency.
 */
import { OrderSides } from '@protocol/codes/orders';
import type { TradingAccounts } from '../accounts/create-accounts';
import { NO_FEES } from '../accounts/fees';
import { amountOf, major, type Minor } from '../accounts/money';
import type { CashAccount } from '../accounts/state';
import type { SymbolKey } from '../market/instrument';
import type { Market } from '../market/market';
import type { Holdings } from './holdings';

const CURRENCY = 'USD';

export interface Purchase {
  readonly portfolioId: string;
  readonly name: string;
  readonly orderId: string;
  /** Securities account that the shares come into. */
  readonly account: string;
}

/** Portfolios of real money: their shares stand in the customer's account, and their cash is held back beside them. */
export class BoughtPortfolios {
  constructor(
    private readonly market: Market,
    private readonly accounts: TradingAccounts,
  ) {}

  /** Gives what was really bought, and what is left of the amount. */
  buy(purchase: Purchase, amount: number, units: Holdings['units']): Holdings {
    // A trade that is not booked counts as 0 here, so its money ends up in the rest: 1,000 USD
    // with trades of 992.50 leaves 7.50 as cash.
    const spent = Object.entries(units).map(([key, quantity]) => this.trade(purchase, key, quantity, true));
    const rest = amountOf(CURRENCY, [amount]) - spent.reduce((sum, value) => sum + value, 0);
    const cash = this.cashOf(purchase.account);
    if (cash) {
      const { books, valuation } = this.accounts;
      books.replace({
        id: purchase.portfolioId,
        cashAccount: cash.number,
        cash: valuation.convert(rest, CURRENCY, cash.currency),
      });
    }
    return { units, cash: major(rest, CURRENCY) };
  }

  /** All of it becomes money of the other account. */
  sell(sale: Purchase, units: Holdings['units'], proceedsTo: string): void {
    const { portfolioId, name, account } = sale;
    const { books, valuation } = this.accounts;
    const [from, to] = [this.cashOf(account), this.cashOf(proceedsTo)];
    if (!from || !to) return;
    // Read before the release, because the reservation is the only record here of how much cash
    // belongs to the portfolio.
    const held = books.data().reservations[portfolioId]?.cash ?? 0;
    books.release(portfolioId);
    const before = from.balance;
    for (const [key, quantity] of Object.entries(units)) this.trade(sale, key, quantity, false);
    // The account is read again after the trades, so this relies on the books changing the same
    // object in place.
    const proceeds = from.balance - before;
    // With one and the same cash account the money is already where it should be.
    if (from === to) return;
    const text = `Sale of ${name}`;
    books.movePendingSales(from, to, proceeds);
    // The reserved cash leaves together with the proceeds: 900 from the trades and 50 held back
    // post -950 here and the converted 950 on the other side.
    books.post(from.number, 'transfer', text, -(proceeds + held));
    books.post(to.number, 'transfer', text, valuation.convert(proceeds + held, from.currency, to.currency));
  }

  private trade({ orderId, account, name }: Purchase, key: SymbolKey, quantity: number, isBuying: boolean): Minor {
    const price = this.market.quote(key)?.lastTradePrice ?? 0;
    // Without a price or a quantity nothing is booked, and the caller sees a value of 0.
    if (quantity <= 0 || price <= 0) return 0;
    const side = isBuying ? OrderSides.Buy : OrderSides.Sell;
    const position = { account, key };
    const shared = { orderId, position, side, isBuying, quantity, price, fees: NO_FEES };
    const trade = this.accounts.books.book({ ...shared, portfolio: name });
    return trade.refused ? 0 : trade.value.value;
  }

  private cashOf(account: string): CashAccount | undefined {
    const { cash, securities } = this.accounts.books.data();
    return cash[securities[account]?.cashAccount ?? ''];
  }
}
