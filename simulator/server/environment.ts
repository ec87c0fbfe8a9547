import type { Accounts } from '../accounts/accounts';
import type { AdvisoryDesk } from '../advisory/advisory-desk';
import type { BackOffice } from '../back-office/back-office';
import type { Clock } from '../clock/clock';
import type { Market } from '../market/market';
import type { Orders } from '../orders/orders';
import type { Partner } from '../partner/partner';
import type { Access } from '../sessions/access';
import type { Sessions } from '../sessions/sessions';
import type { Faults } from './faults';
import type { Routes } from './routes';

/** A part of the brokerage whose data survives a restart. */
export interface SavedPart {
  /** Plain data, as JSON can hold it. */
  snapshot(): unknown;
  /** Takes what `snapshot()` gave; data of another shape is refused by an exception and the seed stays. */
  restore(data: unknown): void;
}

/** Keeps the saved parts of an environment in its state file. */
export interface SavedState {
  /** Restores the part at once when the file holds it. */
  add(name: string, part: SavedPart): void;
  /** Something worth keeping changed; the file is written a little later. */
  changed(): void;
}

/** One brokerage behind one path prefix: its own users and accounts over the common market. */
export interface Environment {
  readonly name: 'live' | 'demo';
  /** Does no more than a brokerage must: it knows no repeated request again. */
  readonly isTerse: boolean;
  /** Addresses of this environment, without a slash at the end: `ws://localhost:7001/demo`. */
  readonly socketAddresses: readonly string[];
  readonly httpAddress: string;
  /** Where the client is served; partners send their customers there. */
  readonly clientAddress: string;
  readonly clock: Clock;
  readonly market: Market;
  readonly accounts: Accounts;
  readonly orders: Orders;
  /** Builds portfolios for customers. */
  readonly advisory: AdvisoryDesk;
  readonly backOffice: BackOffice;
  /** Where the customers have their other account. */
  readonly partner: Partner;
  readonly sessions: Sessions;
  /** Users, passwords, codes, partner identities: what the trade side and the redirector need of a login. */
  readonly access: Access;
  readonly routes: Routes;
  readonly faults: Faults;
  readonly state: SavedState;
}
