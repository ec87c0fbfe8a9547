/*
 * Declares the bundle of services shared by the classes that move orders, and the shape of a
 * single fill.
 */
import type { TradingAccounts } from '../accounts/create-accounts';
import type { Clock } from '../clock/clock';
import type { Market } from '../market/market';
import type { OrderStore } from './order-store';
import type { PortfolioDrafts } from './portfolio-drafts';
import type { Pricing } from './pricing';
import type { Reserving } from './reserving';

/** What everyone who moves orders works with. */
export interface FlowParts {
  /**
   * `SimulatedOrders` passes its own instances in here, so a change to the store is seen by
   * everyone holding them.
   */
  readonly clock: Clock;
  readonly market: Market;
  readonly accounts: TradingAccounts;
  readonly drafts: PortfolioDrafts;
  readonly store: OrderStore;
  readonly pricing: Pricing;
  readonly reserving: Reserving;
}

export interface Fill {
  readonly price: number;
  readonly quantity: number;
  readonly time?: number;
}
