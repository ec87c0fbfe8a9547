/*
 * Keeps the portfolios that drafts have become, in the shared advisory state, from purchase to
 * sale. A portfolio with an account is real: its trades go through the books. One without an
 * account is only counted and never touches them. A sale runs in two steps: liquidating marks the
 * portfolio with the account for the proceeds, and a timer later removes it and books the trades.
 * Since the mark is in the state, sales can be taken up again after a restart.
 */
import { textOf } from '@protocol/json';
import { OrderStatus } from '@protocol/codes/orders';
import type { AdvisoryOutcome, ManagedOrderRecord, ManagedPortfolioRecord } from '@protocol/services/advisory-records';
import type { TradingAccounts } from '../accounts/create-accounts';
import { sharesNow } from '../accounts/positions';
import type { PositionId } from '../accounts/state';
import type { Clock } from '../clock/clock';
import type { Market } from '../market/market';
import type { AdvisoryState, Draft, Portfolio } from './advisory-state';
import { BoughtPortfolios, type Purchase } from './bought-portfolios';
import { buy, worthOf, worthOfEach, type Holdings } from './holdings';
import type { Orders } from '../orders/orders';
import { DAY_MS, DONE, failed } from './requests';

const SALE_MS = 15_000;

/**
 * The list below reports only the last two: whether a sale has begun is read from proceedsTo, not
 * stored as a status.
 */
export const PortfolioStatus = { BeingBought: 0, Held: 1, BeingSold: 2 } as const;

type Fields = Readonly<Record<string, unknown>>;

/** What has become of the drafts, with real money and with money that is only counted. */
export class KeptPortfolios {
  private readonly bought: BoughtPortfolios;
  /**
   * Undefined until sellThrough is called; a sale that comes due before that uses the portfolio's
   * id as its order id.
   */
  private orderBook: Pick<Orders, 'noteSale'> | undefined;

  constructor(
    private readonly clock: Clock,
    private readonly market: Market,
    private readonly accounts: TradingAccounts,
    private readonly state: () => AdvisoryState,
  ) {
    this.bought = new BoughtPortfolios(market, accounts);
  }

  /** Customers find their sales there. They are made later than this desk, which they ask for drafts. */
  sellThrough(orders: Pick<Orders, 'noteSale'>): void {
    this.orderBook = orders;
  }

  of(userId: string): readonly Portfolio[] {
    return this.state().portfolios.filter(portfolio => portfolio.userId === userId);
  }

  find(userId: string, id: unknown): Portfolio | undefined {
    return this.of(userId).find(portfolio => portfolio.id === id);
  }

  /** Under these names cash is held back for portfolios of real money. */
  reservationIds(): readonly string[] {
    // Counted portfolios are left out, as their cash is in no account.
    return this.state().portfolios.flatMap(({ id, account }) => (account === undefined ? [] : [id]));
  }

  /** What should stand in the accounts for built portfolios. */
  shares(): readonly (PositionId & { readonly quantity: number })[] {
    return this.state().portfolios.flatMap(portfolio => {
      const { account } = portfolio;
      if (account === undefined) return [];
      // Units after splits, so that they can be compared with positions that were split as well.
      return Object.entries(this.holdingsOf(portfolio).units).map(([key, quantity]) => ({ account, key, quantity }));
    });
  }

  /** With a purchase it is paid for. */
  add(
    { userId, name, mix }: Draft,
    id: string,
    invested: number,
    purchase?: Pick<Purchase, 'account' | 'orderId'>,
  ): void {
    const planned = buy(this.market, mix, invested);
    // The plan is the same for both kinds; for real money the cash is then what the booked trades
    // left over, not what was planned.
    const holdings = purchase
      ? this.bought.buy({ ...purchase, portfolioId: id, name }, invested, planned.units)
      : planned;
    const costs = worthOfEach(this.market, holdings);
    // The key is left out altogether for counted portfolios, since a missing account is what tells
    // the two kinds apart.
    const account = purchase ? { account: purchase.account } : {};
    const boughtAt = this.clock.now();
    this.state().portfolios.push({ id, userId, name, mix, holdings, costs, invested, boughtAt, ...account });
  }

  /** Shares may have been split since. */
  holdingsOf({ boughtAt, holdings }: Portfolio): Holdings {
    // The stored units stay as they were bought and splits are applied at each reading, counted
    // from boughtAt. Writing the result back would apply the same split twice.
    const { splits } = this.accounts.books.data();
    const units = Object.entries(holdings.units).map(
      ([key, quantity]) => [key, sharesNow(splits, { key, quantity, time: boughtAt })] as const,
    );
    return { ...holdings, units: Object.fromEntries(units) };
  }

  list(userId: string, isVirtual: boolean): readonly ManagedPortfolioRecord[] {
    // Both sides are booleans: a missing account must go with a request for virtual portfolios,
    // and a present one with real ones.
    const wanted = this.of(userId).filter(({ account }) => (account === undefined) === isVirtual);
    return wanted.map(portfolio => {
      const { id, name, invested, boughtAt, proceedsTo } = portfolio;
      // Cash is included, so the return covers the whole amount: 1,100 now for 1,000 invested is
      // 10 per cent.
      const value = worthOf(this.market, this.holdingsOf(portfolio));
      return {
        portfolioId: id,
        name,
        isVirtual: isVirtual ? 1 : 0,
        currency: 'USD',
        value,
        returnPercentage: Number(((value / invested - 1) * 100).toFixed(2)),
        status: proceedsTo === undefined ? PortfolioStatus.Held : PortfolioStatus.BeingSold,
        created: Math.floor(boughtAt / DAY_MS),
      };
    });
  }

  orders(userId: string, id: unknown): readonly ManagedOrderRecord[] | undefined {
    const portfolio = this.find(userId, id);
    // Shows the units as they were bought, without later splits, and all of them as filled. An
    // unknown id gives undefined, not an empty list.
    return portfolio && ordersFor(portfolio.holdings, true);
  }

  rename(userId: string, { portfolioId, name }: Fields): AdvisoryOutcome {
    const text = textOf(name).trim();
    // A blank name and an unknown portfolio both end in the same failure.
    return text && this.change(this.find(userId, portfolioId), { name: text }) ? DONE : failed('Enter a name');
  }

  /** One that is gone or on its way counts as done: whoever got no answer asks again. */
  liquidate(userId: string, { portfolioId, securityAccountNumber }: Fields): AdvisoryOutcome {
    const portfolio = this.find(userId, portfolioId);
    if (!portfolio || portfolio.proceedsTo !== undefined) return DONE;
    const isReal = portfolio.account !== undefined;
    const proceedsTo = isReal ? textOf(securityAccountNumber) : '';
    // Only accounts of the same user may get the proceeds; for counted portfolios the result is
    // not looked at.
    const isOwn = this.accounts.books.data().securities[proceedsTo]?.userId === userId;
    if (isReal && !isOwn) return failed('Choose the account that gets the money');
    // Marked before the timer starts, because the timer skips portfolios without the mark. Any
    // defined value counts as a sale under way.
    this.change(portfolio, { proceedsTo });
    this.sellLater(portfolio.id);
    return DONE;
  }

  /** Goes on with the sales that were under way when the data was saved. */
  resume(): void {
    // The full delay starts anew for each sale, however long it had been waiting.
    for (const { id, proceedsTo } of this.state().portfolios) if (proceedsTo !== undefined) this.sellLater(id);
  }

  private sellLater(id: string): void {
    this.clock.after(SALE_MS, () => {
      // Looked up again by id, as the object may have been replaced in the meantime, for instance
      // by a rename. If two timers run for one sale, the second finds nothing and stops.
      const portfolio = this.state().portfolios.find(kept => kept.id === id);
      if (portfolio?.proceedsTo === undefined) return;
      // Taken out before the trades, so that shares and reservationIds no longer count it once
      // they are booked.
      this.state().portfolios = this.state().portfolios.filter(kept => kept !== portfolio);
      const { userId, name, account, proceedsTo } = portfolio;
      if (account === undefined) return;
      const holdings = this.holdingsOf(portfolio);
      // Valued before the trades, as the sale is noted under an order id that the trades then
      // carry.
      const amount = worthOf(this.market, holdings);
      const orderId = this.orderBook?.noteSale({ userId, account, draftId: draftIdIn(id), amount }) ?? id;
      this.bought.sell({ portfolioId: id, name, orderId, account }, holdings.units, proceedsTo);
    });
  }

  private change(portfolio: Portfolio | undefined, values: Partial<Portfolio>): boolean {
    const { portfolios } = this.state();
    // Found by identity, so the caller must pass the object that is in the state now. It is
    // replaced by a copy, which makes older references useless for another change.
    const place = portfolio ? portfolios.indexOf(portfolio) : -1;
    if (!portfolio || place < 0) return false;
    portfolios[place] = { ...portfolio, ...values };
    return true;
  }
}

/** Of the portfolio of real money that a draft becomes. */
export function realIdOf(draftId: number): string {
  // Draft 12 becomes R12, and draftIdIn cuts off the first letter to get 12 back; the two must
  // change together.
  return `R${draftId}`;
}

function draftIdIn(realId: string): string {
  return realId.slice(1);
}

/** One order for each symbol. */
export function ordersFor({ units }: Holdings, isFilled: boolean): readonly ManagedOrderRecord[] {
  return Object.entries(units).map(([key, quantity]) => {
    // A key such as NSDQ~A is split into exchange and symbol.
    const [exchange = '', symbol = ''] = key.split('~');
    const status = isFilled ? OrderStatus.FILLED : OrderStatus.PENDING_NEW;
    return { symbol, exchange, quantity, filled: isFilled ? quantity : 0, status };
  });
}
