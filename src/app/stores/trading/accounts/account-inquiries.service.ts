import { Injectable, computed, inject, signal } from '@angular/core';
import { TradeRequests } from '@protocol/trade/requests';
import { SessionEndService } from '@app/core/session/session-end.service';
import { InquiryRequests, TradeRequestValues } from '@app/core/trade/request-values';
import { LatestInquiry } from '../response-handler/latest-inquiry';
import { TradeUserDataStore } from '../user/trade-user-data-store';

/** Once the answer is there it stays, whatever becomes of later questions: what is shown then is only older. */
class KeptInquiry {
  private readonly inquiry = new LatestInquiry();
  private readonly isKept = signal(false);

  readonly state = computed(() => {
    const state = this.inquiry.state();
    return this.isKept() || (state !== 'awaited' && state.kind === 'answered') ? 'there' : state;
  });

  constructor() {
    inject(SessionEndService).onEnd(() => {
      this.isKept.set(false);
    });
  }

  async ask<R extends InquiryRequests>(request: R, ...values: TradeRequestValues<R>): Promise<void> {
    if (await this.inquiry.ask(request, ...values)) this.isKept.set(true);
  }
}

/**
 * Asks for the customer's money and for what he holds; the stores take the answers themselves. Here stands what has become
 * of the questions, so that nobody reads that he owns nothing when it is only not known.
 */
@Injectable({ providedIn: 'root' })
export class AccountInquiries {
  private readonly tradeUserDataStore = inject(TradeUserDataStore);
  private readonly summary = new KeptInquiry();
  private readonly holdings = new KeptInquiry();

  readonly holdingsState = this.holdings.state;
  /** Of both, for what counts cash and holdings together. */
  readonly state = computed(() => {
    const state = this.summary.state();
    return state === 'there' ? this.holdingsState() : state;
  });

  load(): void {
    this.loadSummary();
    void this.holdings.ask(TradeRequests.Portfolio, this.tradeUserDataStore.getSecurityAccountList());
  }

  loadSummary(): void {
    void this.summary.ask(TradeRequests.AccountSummary, this.tradeUserDataStore.getSecurityAccountList());
  }
}
