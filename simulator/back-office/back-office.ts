/*
 * Builds the services around one set of trading accounts and hands them out as one object. The
 * customer files and the corporate action desk are made first, because later services take them as
 * arguments. Both are also added to the saved state, while recurring payments receive that state
 * themselves.
 */
import type { TradingAccounts } from '../accounts/create-accounts';
import type { Clock } from '../clock/clock';
import type { Market } from '../market/market';
import type { Orders } from '../orders/orders';
import { customerFileSeed } from '../seed/customer-files';
import type { SavedState } from '../server/environment';
import { CorporateActionDesk } from './corporate-action-desk';
import { CorporateActionRecords } from './corporate-action-records';
import { CouponDesk } from './coupon-desk';
import { CustomerFiles } from './customer-files';
import { DataSubscriptions } from './data-subscriptions';
import { RecurringPayments } from './recurring-payments';

/** Who looks after customers beside their trading. */
export interface BackOffice {
  readonly files: CustomerFiles;
  readonly subscriptions: DataSubscriptions;
  readonly recurringPayments: RecurringPayments;
  readonly corporateActions: CorporateActionDesk;
  readonly corporateActionRecords: CorporateActionRecords;
}

export interface BackOfficeParts {
  readonly clock: Clock;
  readonly market: Market;
  readonly accounts: TradingAccounts;
  readonly orders: Orders;
  readonly state: SavedState;
}

export function createBackOffice({ clock, market, accounts, orders, state }: BackOfficeParts): BackOffice {
  // The clock's present time goes into the seed, so the customer files depend on when the
  // brokerage starts.
  const files = new CustomerFiles(customerFileSeed(clock.now()));
  const corporateActions = new CorporateActionDesk(clock, market, accounts);
  // Nothing keeps a reference to this desk: its constructor hooks it up to the clock and the
  // market, and those calls drive it from then on.
  new CouponDesk(clock, market, accounts);
  state.add('customer-files', files);
  state.add('corporate-actions', corporateActions);
  return {
    files,
    corporateActions,
    subscriptions: new DataSubscriptions({ clock, market, accounts, files }),
    recurringPayments: new RecurringPayments({ clock, market, accounts, orders, files, state }),
    corporateActionRecords: new CorporateActionRecords(clock, market, accounts, corporateActions),
  };
}
