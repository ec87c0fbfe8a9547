import { Injectable, inject } from '@angular/core';
import { TradeRequests } from '@protocol/trade/requests';
import { TradeBackends } from '@app/constants/connections';
import { TradeService } from '@app/core/trade/trade.service';
import { TradeUserDataStore } from '../user/trade-user-data-store';

/** Asks for the cash and the margin of the accounts anew whenever a page that shows them is opened. Nobody waits for it. */
@Injectable({ providedIn: 'root' })
export class AccountSummaryResolver {
  private readonly tradeService = inject(TradeService);
  private readonly tradeUserDataStore = inject(TradeUserDataStore);

  resolve(): void {
    const accounts = this.tradeUserDataStore.getSecurityAccountList();
    if (!accounts.length) return; // the login, which is under way, asks itself
    this.tradeService.sendToTrade(TradeRequests.AccountSummary, TradeBackends.TRS, accounts);
  }

  canDeactivate(): boolean {
    return true;
  }
}
