import { inject } from '@angular/core';
import { PaymentMethod, TradeRequestStatus } from '@protocol/codes/cash';
import { TradeRecord } from '@protocol/trade/data';
import { CashRequestRecord } from '@protocol/trade/history-records';
import { isCashRequestRecord, recordsOf } from '@protocol/trade/record-guards';
import { TradeRequests } from '@protocol/trade/requests';
import { LatestInquiry } from '@app/stores/trading/response-handler/latest-inquiry';
import { TradeInquiries } from '@app/stores/trading/response-handler/trade-inquiries.service';

/**
 * Card payments that the brokerage has credited since a moment. The card page tells nothing when it leads back, so the
 * list of requests before the payment is compared with the one after it.
 */
export class CardCredits {
  private readonly tradeInquiries = inject(TradeInquiries);
  private readonly after = new LatestInquiry();
  private former: Promise<readonly CashRequestRecord[] | undefined> = Promise.resolve(undefined);

  /** To be called before the customer can pay. */
  start(): void {
    this.former = this.askBefore();
  }

  /** Nothing when it can't be told, or when it has been asked for again meanwhile. */
  async find(): Promise<readonly CashRequestRecord[] | undefined> {
    const [former, now] = await Promise.all([this.former, this.askAfter()]);
    const known = former && new Set(former.map(({ requestId }) => requestId));
    return known && now?.filter(request => isCardCredit(request) && !known.has(request.requestId));
  }

  /** Never asked again by itself when a line was lost: by then the payment may stand in the list already. */
  private async askBefore(): Promise<readonly CashRequestRecord[] | undefined> {
    const outcome = await this.tradeInquiries.ask(TradeRequests.RequestHistory);
    const answer = outcome?.kind === 'silent' ? await outcome.late : outcome;
    return answer?.kind === 'answered' ? readRequests(answer.data) : undefined;
  }

  private async askAfter(): Promise<readonly CashRequestRecord[] | undefined> {
    const answer = await this.after.ask(TradeRequests.RequestHistory);
    return answer && readRequests(answer);
  }
}

function isCardCredit({ paymentMethod, status }: CashRequestRecord): boolean {
  return paymentMethod === PaymentMethod.Card && status === TradeRequestStatus.APPROVED;
}

function readRequests({ requestList }: TradeRecord): readonly CashRequestRecord[] {
  return recordsOf(requestList, isCashRequestRecord);
}
