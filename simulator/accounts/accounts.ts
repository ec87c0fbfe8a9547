/**
 * A record under the readable names of the trade protocol, ready to be encoded (records U, P, O, H and S of the
 * message tables).
 */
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
  readonly type: string;
  readonly description: string;
  readonly cashAccount: string;
  readonly currency: string;
  /** Smallest unit of the currency; entries of an account sum to its balance. */
  readonly amount: number;
  readonly balance: number;
}

/** A request that must not be carried out; `errorCode` 9 hides whether the named thing exists. */
export interface Refusal {
  readonly refused: true;
  readonly errorCode: number;
  readonly reason: string;
}

export type Outcome<T> = { readonly refused: false; readonly value: T } | Refusal;

export interface AccountEvents {
  /** Holdings of these accounts changed: push 3/152 with `isFullList` 0. */
  holdings: {
    readonly userId: string;
    readonly holdings: readonly TradeRecord[];
    readonly accounts: readonly string[];
  };
  /** Cash or margin changed: push 3/153. */
  summary: { readonly userId: string; readonly accounts: readonly string[] };
  /** Margin call, approved request and other notices. */
  notice: { readonly userId: string; readonly kind: string; readonly data: TradeRecord };
}

/** Customers, their cash, holdings and ledger. Every amount that leaves here is in the major currency. */
export interface Accounts {
  customer(userId: string): Customer | undefined;
  /** Record U without its `portfolioList`. */
  userRecord(userId: string): TradeRecord;
  /** Records P. */
  portfolios(userId: string): readonly TradeRecord[];
  /** Records H of these accounts, of the account categories given. */
  holdings(securityAccounts: readonly string[]): readonly TradeRecord[];
  /** Records S. */
  summaries(securityAccounts: readonly string[]): readonly TradeRecord[];
  ledger(cashAccount: string): readonly LedgerEntry[];
  /** Whether this securities or cash account belongs to the customer. */
  owns(userId: string, account: string): boolean;
  on<K extends keyof AccountEvents>(event: K, listener: (event: AccountEvents[K]) => void): () => void;
}
