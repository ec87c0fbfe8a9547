import { computed, inject, signal } from '@angular/core';
import { toObservable } from '@angular/core/rxjs-interop';
import { merge, skip } from 'rxjs';
import { TradeRequestStatus } from '@protocol/codes/cash';
import { CashRequestRecord } from '@protocol/trade/history-records';
import { isCashRequestRecord, recordsOf } from '@protocol/trade/record-guards';
import { TradeRequests } from '@protocol/trade/requests';
import { AccountSummaryDataStore } from '@app/stores/trading/accounts/account-summary-data-store';
import { LatestInquiry } from '@app/stores/trading/response-handler/latest-inquiry';
import { TradeStreamingResponseHandler } from '@app/stores/trading/response-handler/trade-streaming-response-handler';

const { LEVEL_1_APPROVED, PENDING, VALIDATED } = TradeRequestStatus;
const undecided: ReadonlySet<TradeRequestStatus | undefined> = new Set([PENDING, VALIDATED, LEVEL_1_APPROVED]);

export function isUndecided({ status }: CashRequestRecord): boolean {
  return undecided.has(status);
}

/** Deposits, withdrawals and transfers that the customer has asked for. */
export class CashRequestList {
  private readonly accountSummaryDataStore = inject(AccountSummaryDataStore);
  private readonly inquiry = new LatestInquiry();
  readonly state = this.inquiry.state;
  readonly records = signal<readonly CashRequestRecord[]>([]);

  /** The brokerage decides on requests without a word to the list, but money moves then, or becomes free. */
  private readonly moneyChanges = toObservable(
    computed(() => {
      const summaries = [...this.accountSummaryDataStore.cashAccountSummaryList.values()].flat();
      return summaries.map(summary => `${summary.live().balance} ${summary.live().blockAmount}`).join();
    }),
  ).pipe(skip(1));
  /** Whatever has been answered, on any screen, the list may be another one now. */
  readonly changes = merge(inject(TradeStreamingResponseHandler).requestStatusStream$, this.moneyChanges);

  async load(): Promise<void> {
    const answer = await this.inquiry.ask(TradeRequests.RequestHistory);
    if (answer) this.records.set(recordsOf(answer['requestList'], isCashRequestRecord));
  }
}
