import type { Text } from '../market/exchange';
import type { Reports } from './reports/create-reports';
import type { BookedTrade, Dividend, PositionId } from './state';

/** A user, portfolio, order, holding or account summary under the readable names of the trade protocol, to be encoded. */
export type TradeRecord = Readonly<Record<string, unknown>>;

export interface Customer {
  readonly userId: string;
  readonly loginName: string;
  readonly institutionId: string;
  /** Codes of `EntitlementKey` that the customer was granted. */
  readonly entitlements: readonly string[];
  /** Exchange code to feed level: 0 delayed, 1 without depth, 2 everything. */
  readonly feedLevels: Readonly<Record<string, number>>;
  readonly securityAccounts: readonly string[];
  readonly cashAccounts: readonly string[];
  /** When the trading password is asked for: the codes of `Level2AuthMode`. */
  readonly level2AuthType: number;
}

export interface LedgerEntry {
  readonly time: number;
  readonly type: LedgerType;
  /** In the words of the house; what it names may have a name in each language. */
  readonly description: string | Text;
  readonly cashAccount: string;
  readonly currency: string;
  /** Smallest unit of the currency; entries of an account sum to its balance. */
  readonly amount: number;
  readonly balance: number;
}

/** What is traded on a deposit moves only its result. */
export type LedgerType =
  'opening' | 'trade' | 'result' | 'fees' | 'dividend' | 'deposit' | 'withdrawal' | 'transfer' | 'savings';

/** A request that must not be carried out; `errorCode` 9 hides whether the named thing exists. */
export interface Refusal {
  readonly refused: true;
  readonly errorCode: number;
  readonly reason: string;
}

export type Outcome<T> = { readonly refused: false; readonly value: T } | Refusal;

export type NoticeKind = 'marginCall' | 'positionsClosed' | 'cashRequest';

export interface AccountEvents {
  /** Holdings of these accounts changed: push 3/152 with `isFullList` 0. */
  holdings: {
    readonly userId: string;
    readonly holdings: readonly TradeRecord[];
    readonly accounts: readonly string[];
  };
  /** Cash or margin changed: push 3/153. */
  summary: { readonly userId: string; readonly accounts: readonly string[] };
  /** The customer's own money no longer covers these positions: they are sold or bought back at once. */
  closeOut: { readonly userId: string; readonly positions: readonly PositionId[] };
  notice: { readonly userId: string; readonly kind: NoticeKind; readonly data: TradeRecord };
}

/** Amounts in requests are in the major currency of the account that they leave, or enter when they come from outside. */
export interface TransferRequest {
  readonly fromCashAccount: string;
  readonly toCashAccount: string;
  readonly amount: number;
}

export interface DepositRequest {
  readonly cashAccount: string;
  readonly amount: number;
  readonly paymentMethod?: string;
}

/** Money in and out. A request gives its `requestId`, `status` and further fields of `requestList`. */
export interface CashDesk {
  /** Moves the money at once, in both accounts or in none. */
  transfer(userId: string, request: TransferRequest): Outcome<TradeRecord>;
  /** Approved after 20 seconds; above 10,000 it waits for `approve`. */
  requestDeposit(userId: string, request: DepositRequest): Outcome<TradeRecord>;
  /** Blocks the amount until the request is approved, rejected or cancelled. */
  requestWithdrawal(userId: string, request: DepositRequest): Outcome<TradeRecord>;
  /** Credits money that a partner has already collected, such as a card payment. */
  deposit(userId: string, request: DepositRequest): Outcome<TradeRecord>;
  cancelRequest(userId: string, requestId: string): Outcome<TradeRecord>;
  /**
   * The payment partner begins to pay a withdrawal out: from now on nobody can cancel it, and he decides it by `approve`.
   */
  beginPayout(userId: string, requestId: string, amount: number): Outcome<TradeRecord>;
  /** Decides a waiting request; `status` is the code of an approved or rejected request. */
  approve(requestId: string, status: number, rejectReason?: string): Outcome<TradeRecord>;
  /** Newest first. Dates are "YYYYMMDD", both included. */
  requestHistory(userId: string, fromDate?: string, toDate?: string): readonly TradeRecord[];
  /** Opens a cash account, with a securities account that trades from it. */
  createCashAccount(userId: string, currency: string): Outcome<TradeRecord>;
}

/** Customers, their cash, holdings and ledger. Every amount in a record is in the major currency. */
export interface Accounts extends CashDesk {
  readonly reports: Reports;
  customer(userId: string): Customer | undefined;
  /** The user without his `portfolioList`. */
  userRecord(userId: string): TradeRecord;
  /** Changes fields of the user that the customer may choose himself. */
  changeSettings(userId: string, settings: TradeRecord): void;
  /** Adds or changes feed levels, by exchange; price sockets follow with their next login. */
  subscribe(userId: string, feedLevels: Readonly<Record<string, number>>): void;
  /** Lets the customer trade on these exchanges too, from his first account. */
  openExchanges(userId: string, exchanges: readonly string[]): void;
  /** His portfolios. */
  portfolios(userId: string): readonly TradeRecord[];
  /** Holdings of these accounts, of the account categories given. */
  holdings(securityAccounts: readonly string[], categories?: readonly number[]): readonly TradeRecord[];
  /** Account summaries. */
  summaries(securityAccounts: readonly string[]): readonly TradeRecord[];
  ledger(cashAccount: string): readonly LedgerEntry[];
  /** Executions of the customer, oldest first; the reports are computed from them. Amounts in the smallest unit. */
  trades(userId: string): readonly BookedTrade[];
  dividends(userId: string): readonly Dividend[];
  /** Whose securities or cash account this is. */
  ownerOf(account: string): string | undefined;
  /** Whether this securities or cash account belongs to the customer. */
  owns(userId: string, account: string): boolean;
  on<K extends keyof AccountEvents>(event: K, listener: (event: AccountEvents[K]) => void): () => void;
  /** Plain data of everything that changes. */
  snapshot(): unknown;
  /** Takes what `snapshot()` gave; throws for data of another shape. */
  restore(data: unknown): void;
}
