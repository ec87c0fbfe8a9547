import { Injectable, inject } from '@angular/core';
import { TradeUserDataStore } from '../user/trade-user-data-store';
import { AccountInquiries } from './account-inquiries.service';

/** Asks for the cash and the margin of the accounts anew whenever a page that shows them is opened. Nobody waits for it. */
@Injectable({ providedIn: 'root' })
export class AccountSummaryResolver {
  private readonly accountInquiries = inject(AccountInquiries);
  private readonly tradeUserDataStore = inject(TradeUserDataStore);

  resolve(): void {
    // Without accounts the login is under way, which asks itself
    if (this.tradeUserDataStore.getSecurityAccountList().length) this.accountInquiries.loadSummary();
  }

  canDeactivate(): boolean {
    return true;
  }
}
