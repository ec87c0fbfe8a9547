/*
 * Builds the simulated accounts and joins their parts: books, valuation, holding records, reports,
 * cash desk and change feed. One data object holds the state, and the parts reach it through a
 * getter, so that restore can swap it for all of them. Changes pass through the books to the
 * change feed, which tells the listeners registered with on. Construction wires the parts first
 * and then loads the seed, because the seed's history is written through the finished books.
 */
import { Entitlements } from '@protocol/codes/accounts';
import type { Clock } from '../clock/clock';
import { Listeners } from '../market/listeners';
import type { Market } from '../market/market';
import type { AccountEvents, Accounts, Customer, LedgerEntry, TradeRecord } from './accounts';
import { Books } from './books';
import { CashRequests } from './cash-desk';
import { ChangeFeed } from './change-feed';
import { customerOf, portfolioRecord, userRecord } from './customer-records';
import type { CustomerProfile, CustomerSeed } from './customer-seed';
import { HoldingRecords } from './holding-records';
import { MarginWatch } from './margin-watch';
import { openCashAccount } from './new-accounts';
import { createReports, type Reports } from './reports/create-reports';
import type { BookedTrade, Dividend, SecurityAccount } from './state';
import { emptyData, readAccountsData, type AccountsData } from './state';
import { summaryRecord } from './summary-records';
import { Valuation } from './valuation';

/** The accounts with the books behind them, for those who trade in them. */
export interface TradingAccounts extends Accounts {
  readonly books: Books;
  readonly valuation: Valuation;
}

export function createAccounts(clock: Clock, market: Market, seed: CustomerSeed): TradingAccounts {
  return new SimulatedAccounts(clock, market, seed);
}

class SimulatedAccounts implements TradingAccounts {
  readonly books: Books;
  readonly valuation: Valuation;
  readonly reports: Reports;
  private data: AccountsData = emptyData();
  private readonly profiles: ReadonlyMap<string, CustomerProfile>;
  private readonly listeners = new Listeners<AccountEvents>();
  private readonly records: HoldingRecords;
  private readonly changes: ChangeFeed;
  private readonly desk: CashRequests;

  constructor(clock: Clock, market: Market, seed: CustomerSeed) {
    // A function instead of the object itself: restore assigns a new object, and a part holding
    // the old one would go on with stale data.
    const data = (): AccountsData => this.data;
    const now = (): number => clock.now();
    this.profiles = new Map(seed.customers.map(profile => [profile.userId, profile]));
    // The order follows the dependencies: each part takes those built before it, so moving one up
    // would pass undefined.
    this.valuation = new Valuation(market, data, now);
    this.records = new HoldingRecords(market, this.valuation, data, now);
    this.changes = new ChangeFeed(clock, this.listeners, data, this.records);
    this.books = new Books(clock, market, this.valuation, this.changes, data);
    this.reports = createReports(market, this.books, this.valuation);
    this.desk = new CashRequests(
      clock,
      this.books,
      this.valuation,
      {
        mayWithdraw: (userId, currency) => this.mayWithdraw(userId, currency),
        // Both the number 1 and the text '1' grant this; a missing setting becomes NaN and does
        // not.
        mayMovePendingSales: userId => Number(this.userRecord(userId)['alowPendingSales']) === 1,
      },
      (userId, request) => {
        this.listeners.emit('notice', { userId, kind: 'cashRequest', data: request });
      },
    );
    this.start(seed, market, now());
    // Created after the seed is loaded, so it starts with the seeded accounts in place. No
    // reference is kept here, as nothing in this class calls it.
    new MarginWatch(clock, market, this.valuation, this.listeners, data);
  }

  customer(userId: string): Customer | undefined {
    const profile = this.profiles.get(userId);
    return profile && customerOf(profile, this.data);
  }

  userRecord(userId: string): TradeRecord {
    const profile = this.profiles.get(userId);
    return profile ? userRecord(profile, this.data) : {};
  }

  changeSettings(userId: string, settings: TradeRecord): void {
    // Merged by key: settings not named in the call keep their value, and named ones are
    // overwritten.
    this.data.settings[userId] = { ...this.data.settings[userId], ...settings };
  }

  subscribe(userId: string, feedLevels: Readonly<Record<string, number>>): void {
    // A new level replaces the old one for the same key, even when it is lower.
    this.data.feedLevels[userId] = { ...this.data.feedLevels[userId], ...feedLevels };
  }

  openExchanges(userId: string, exchanges: readonly string[]): void {
    // Only the customer's first securities account is extended; without one the call does nothing.
    const [account] = this.securitiesOf(userId);
    if (!account) return;
    // Stores a new object because start put the seed's own account objects into the data, and
    // changing one in place would alter the seed. The Set drops repeats: A, B opened with B, C
    // gives A, B, C.
    this.data.securities[account.number] = {
      ...account,
      exchanges: [...new Set([...account.exchanges, ...exchanges])],
    };
  }

  portfolios(userId: string): readonly TradeRecord[] {
    return this.securitiesOf(userId).map(account => portfolioRecord(account, this.data));
  }

  holdings(securityAccounts: readonly string[], categories?: readonly number[]): readonly TradeRecord[] {
    return this.records.list(securityAccounts, categories);
  }

  summaries(securityAccounts: readonly string[]): readonly TradeRecord[] {
    // Numbers that are unknown, or whose cash account is missing, are left out, so the result can
    // be shorter than the list asked for.
    return securityAccounts.flatMap(number => {
      const account = this.data.securities[number];
      const cash = account && this.data.cash[account.cashAccount];
      return cash ? [summaryRecord(account, cash, this.valuation.cash(cash))] : [];
    });
  }

  ledger(cashAccount: string): readonly LedgerEntry[] {
    // The stored list itself, not a copy; an unknown account gives an empty one.
    return this.data.cash[cashAccount]?.entries ?? [];
  }

  trades(userId: string): readonly BookedTrade[] {
    return this.data.trades.filter(trade => trade.userId === userId);
  }

  dividends(userId: string): readonly Dividend[] {
    // Dividends carry only an account, so the customer is found through the securities account.
    return this.data.dividends.filter(dividend => this.data.securities[dividend.account]?.userId === userId);
  }

  ownerOf(account: string): string | undefined {
    // Accepts the number of either kind of account and tries securities first.
    return (this.data.securities[account] ?? this.data.cash[account])?.userId;
  }

  owns(userId: string, account: string): boolean {
    // An unknown account has no owner, so it belongs to nobody.
    return this.ownerOf(account) === userId;
  }

  on<K extends keyof AccountEvents>(event: K, listener: (event: AccountEvents[K]) => void): () => void {
    return this.listeners.on(event, listener);
  }

  /**
   * These fields are set before the constructor body creates the desk. That works because each
   * arrow function reads this.desk only when it is called.
   */
  transfer: Accounts['transfer'] = (userId, request) => this.desk.transfer(userId, request);
  requestDeposit: Accounts['requestDeposit'] = (userId, request) => this.desk.requestDeposit(userId, request);
  requestWithdrawal: Accounts['requestWithdrawal'] = (userId, request) => this.desk.requestWithdrawal(userId, request);
  deposit: Accounts['deposit'] = (userId, request) => this.desk.deposit(userId, request);
  cancelRequest: Accounts['cancelRequest'] = (userId, requestId) => this.desk.cancelRequest(userId, requestId);
  beginPayout: Accounts['beginPayout'] = (userId, requestId, amount) =>
    this.desk.beginPayout(userId, requestId, amount);
  approve: Accounts['approve'] = (requestId, status, reason) => this.desk.approve(requestId, status, reason);
  requestHistory: Accounts['requestHistory'] = (userId, from, to) => this.desk.requestHistory(userId, from, to);
  createCashAccount: Accounts['createCashAccount'] = (userId, currency) =>
    openCashAccount(this.books, userId, { currency, hasBuiltPortfolios: this.mayHavePortfoliosBuilt(userId) });

  snapshot(): unknown {
    // Hands out the live object, so a caller that keeps it sees later changes until it is written
    // out.
    return this.data;
  }

  restore(data: unknown): void {
    // The data must be replaced first, since resume reads the open requests through the getter and
    // sets timers for them.
    this.data = readAccountsData(data);
    this.desk.resume();
  }

  private securitiesOf(userId: string): readonly SecurityAccount[] {
    return Object.values(this.data.securities).filter(account => account.userId === userId);
  }

  private start(seed: CustomerSeed, market: Market, now: number): void {
    // Each cash account starts at 0 with no entries, so opening money has to come from the seed's
    // history. The spread makes a copy and leaves the seed's cash accounts untouched.
    for (const account of seed.cash) this.data.cash[account.number] = { ...account, balance: 0, entries: [] };
    for (const account of seed.securities) this.data.securities[account.number] = account;
    seed.history?.(this.books, market, now);
    // Loading the history may have queued changes; they are dropped so that listeners do not hear
    // of start data.
    this.changes.clear();
  }

  private mayHavePortfoliosBuilt(userId: string): boolean {
    // A customer without a profile counts as not entitled.
    return this.customer(userId)?.entitlements.includes(Entitlements.PORTFOLIO_BUILDER) ?? false;
  }

  /** Currencies that the customer's record allows for withdrawals; without a list all are. */
  private mayWithdraw(userId: string, currency: string): boolean {
    const allowed = this.userRecord(userId)['restrictedCurrencyList'];
    const withdrawal = allowed && typeof allowed === 'object' && '2' in allowed ? allowed['2'] : undefined;
    // A list of only KWD refuses USD, and a list with no entries refuses every currency.
    return !Array.isArray(withdrawal) || withdrawal.includes(currency);
  }
}
