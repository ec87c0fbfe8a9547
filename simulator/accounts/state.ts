import type { SymbolKey } from '../market/instrument';
import type { LedgerEntry, TradeRecord } from './accounts';
import type { Fees } from './fees';
import type { Minor } from './money';

export interface CashAccount {
  readonly number: string;
  readonly userId: string;
  readonly currency: string;
  balance: Minor;
  readonly entries: LedgerEntry[];
}

export interface SecurityAccount {
  readonly number: string;
  readonly userId: string;
  readonly name: string;
  readonly category: number;
  readonly cashAccount: string;
  readonly exchanges: readonly string[];
  readonly dayMargin: boolean;
  readonly overnightMargin: boolean;
  readonly treasury: boolean;
}

/** What tells one position of an account from another: two strategies may hold the same contract. */
export interface PositionId {
  readonly account: string;
  readonly key: SymbolKey;
  /** Option strategy that the position belongs to. */
  readonly strategyId?: string;
  /** Lot of a bond or a managed investment. */
  readonly lotId?: string;
}

export interface Position extends PositionId {
  /** Negative when short. */
  quantity: number;
  /** Paid for a long position, received for a short one, without fees; in the settlement currency. */
  cost: Minor;
  /** Part of the cost: what bonds had earned since their last coupon when they were bought, until the next one. */
  interest?: Minor;
  /** Fees of the trades that opened it, which its result bears too. */
  charges?: Minor;
  /** Bought as a day order on the day of `dayTime`. */
  dayQuantity: number;
  dayTime: number;
  /** Contracts that wait for their exercise. */
  exercising: number;
  dividends: Minor;
  /** Everything that was ever put in and taken out again, as managed investments show it. */
  invested: Minor;
  redeemed: Minor;
  readonly openedAt: number;
}

/** Money and quantity that an open order or request holds back. */
export interface Reservation {
  readonly id: string;
  readonly cashAccount: string;
  /** In the currency of the cash account. */
  readonly cash: Minor;
  readonly position?: PositionId;
  readonly buying?: number;
  readonly selling?: number;
  readonly dayOrder?: boolean;
}

/** One execution as it was booked; the reports are computed from these. */
export interface BookedTrade {
  readonly id: string;
  readonly time: number;
  readonly userId: string;
  readonly account: string;
  readonly key: SymbolKey;
  readonly orderId: string;
  readonly side: string;
  readonly quantity: number;
  readonly price: number;
  readonly value: Minor;
  readonly fees: Fees;
  readonly currency: string;
  /** What the closed part had cost; 0 when the trade only opened. */
  readonly closedCost: Minor;
  /** Part of that cost: interest that was bought with a bond. */
  readonly closedInterest?: Minor;
  /** Fees with which the closed part had been opened. */
  readonly closedCharges?: Minor;
  readonly closedQuantity: number;
  readonly realized: Minor;
  readonly openedAt: number;
}

export interface Dividend {
  readonly account: string;
  readonly key: SymbolKey;
  readonly exDate: string;
  readonly paymentDate: string;
  readonly perShare: number;
  readonly shares: number;
  readonly gross: Minor;
  /** Part of it: interest that the holder had bought with a bond. */
  readonly interest?: Minor;
  readonly received: Minor;
  readonly currency: string;
}

/** Every share held became `ratio` shares at that time. */
export interface Split {
  readonly key: SymbolKey;
  readonly time: number;
  readonly ratio: number;
}

/** Money lent to the treasury, in dollars. It stays the customer's, and comes back with interest. */
export interface TreasuryBill {
  /** Of its order. */
  readonly id: string;
  readonly account: string;
  readonly key: SymbolKey;
  readonly amount: Minor;
  readonly boughtAt: number;
  repaidAt?: number;
  /** What came back, with its interest. */
  repaid?: Minor;
}

export type CashRequestKind = 'deposit' | 'withdrawal' | 'transfer';

export interface CashRequest {
  readonly id: string;
  readonly userId: string;
  readonly kind: CashRequestKind;
  readonly amount: Minor;
  readonly currency: string;
  readonly fromCashAccount?: string;
  readonly toCashAccount?: string;
  readonly paymentMethod?: string;
  readonly time: number;
  status: number;
  rejectReason?: string;
}

/** Proceeds of a sale that may not be withdrawn yet. */
export interface Settlement {
  readonly cashAccount: string;
  readonly amount: Minor;
  readonly settlesAt: number;
}

/** Everything that changes; plain data, as it is saved and read back. */
export interface AccountsData {
  cash: Record<string, CashAccount>;
  securities: Record<string, SecurityAccount>;
  positions: Position[];
  reservations: Record<string, Reservation>;
  trades: BookedTrade[];
  dividends: Dividend[];
  splits: Split[];
  bills: TreasuryBill[];
  requests: CashRequest[];
  settlements: Settlement[];
  /** User id to what he changed in his record. */
  settings: Record<string, TradeRecord>;
  /** User id to the feed levels that he has subscribed beside those that he began with. */
  feedLevels: Record<string, Readonly<Record<string, number>>>;
  sequence: number;
}

export function emptyData(): AccountsData {
  return {
    cash: {},
    securities: {},
    positions: [],
    reservations: {},
    trades: [],
    dividends: [],
    splits: [],
    bills: [],
    requests: [],
    settlements: [],
    settings: {},
    feedLevels: {},
    sequence: 0,
  };
}

/** Reads saved data; parts that an older version didn't know start empty, those of another shape refuse the whole. */
export function readAccountsData(data: unknown): AccountsData {
  if (typeof data !== 'object' || data === null || !('cash' in data)) throw new TypeError('No saved accounts');
  const saved = { ...emptyData(), ...(structuredClone(data) as Partial<Record<keyof AccountsData, unknown>>) };
  for (const [name, empty] of Object.entries(emptyData())) {
    const value = saved[name as keyof AccountsData];
    const fits = Array.isArray(empty) ? Array.isArray(value) : typeof value === typeof empty && value !== null;
    if (!fits) throw new TypeError(`"${name}" is not what was saved`);
  }
  return saved as AccountsData;
}
