import type { TradingAccounts } from '../accounts/create-accounts';
import type { Market } from '../market/market';
import type { Fill } from './flow-parts';
import type { OrderStore } from './order-store';
import type { Orders } from './orders';

export interface OrderSeedParts {
  readonly orders: Orders;
  readonly store: OrderStore;
  readonly accounts: TradingAccounts;
  readonly market: Market;
  readonly now: number;
  readonly fill: (clientOrderId: string, fill: Fill) => void;
}

/** Gives a new brokerage its first orders. */
export type OrderSeed = (parts: OrderSeedParts) => void;
