import { Injectable, inject } from '@angular/core';
import { Observable } from 'rxjs';
import { TradeRequests } from '@protocol/trade/requests';
import { InquiryAnswer, InquiryOutcome, TradeInquiries } from '../response-handler/trade-inquiries.service';
import { allCategories } from '../rules/request-lists';
import { TradeUserDataStore } from '../user/trade-user-data-store';
import { ListReload } from './list-reload';

/** Gets the list of today's orders anew, however long it takes. */
@Injectable({ providedIn: 'root' })
export class OrderListReload {
  private readonly tradeInquiries = inject(TradeInquiries);
  private readonly tradeUserDataStore = inject(TradeUserDataStore);

  private readonly list = new ListReload(() => this.ask());
  private readonly shownList = new ListReload(() => this.ask());
  readonly isAwaited = this.list.isAwaited;

  /** The orders of all portfolios; nothing when the customer has left, or once `isNeedless` emits. */
  load(isNeedless?: Observable<unknown>): Promise<InquiryAnswer | undefined> {
    return this.list.load(isNeedless);
  }

  /** For a screen that has no list. No order waits for it: none has an unknown outcome. */
  async show(): Promise<void> {
    if (!this.shownList.isAwaited()) await this.shownList.load();
  }

  private ask(): Promise<InquiryOutcome | undefined> {
    const accounts = this.tradeUserDataStore.getSecurityAccountList();
    return this.tradeInquiries.ask(TradeRequests.OrderListV3, accounts, allCategories);
  }
}
