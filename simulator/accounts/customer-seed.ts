import type { Market } from '../market/market';
import type { Customer, TradeRecord } from './accounts';
import type { Books } from './books';
import type { CashAccount, SecurityAccount } from './state';

export interface CustomerProfile extends Omit<Customer, 'securityAccounts' | 'cashAccounts'> {
  /** Fields of the user beside those that follow from the profile. */
  readonly record: TradeRecord;
}

/** Customers and their accounts as a new brokerage starts with them. */
export interface CustomerSeed {
  readonly customers: readonly CustomerProfile[];
  readonly cash: readonly Pick<CashAccount, 'number' | 'userId' | 'currency'>[];
  readonly securities: readonly SecurityAccount[];
  /** Books the past by the same functions that book the present. */
  readonly history?: (books: Books, market: Market, now: number) => void;
}
