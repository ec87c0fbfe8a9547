import { Injectable, inject } from '@angular/core';
import { Resolve } from '@angular/router';
import { TradeRequests } from '@protocol/trade/requests';
import { LatestInquiry } from '@app/stores/trading/response-handler/latest-inquiry';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';

/** Has it asked, when the form for transfers opens, what the institution wants to know of them. The form doesn't wait. */
@Injectable({ providedIn: 'root' })
export class CashTransferConfigResolver implements Resolve<void> {
  private readonly userEntity = inject(TradeUserDataStore).userEntity;
  private readonly inquiry = new LatestInquiry();
  /** The answer itself stands in the store of trade requests. */
  readonly state = this.inquiry.state;

  resolve(): void {
    void this.inquiry.ask(TradeRequests.GetCashTransferConfigurations, this.userEntity.institutionId);
  }

  canDeactivate(): boolean {
    return true;
  }
}
