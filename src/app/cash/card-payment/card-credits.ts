import { PaymentMethod, TradeRequestStatus } from '@protocol/codes/cash';
import { CashRequestRecord } from '@protocol/trade/history-records';
import { isCashRequestRecord, recordsOf } from '@protocol/trade/record-guards';
import { TradeRequests } from '@protocol/trade/requests';
import { LatestInquiry } from '@app/stores/trading/response-handler/latest-inquiry';

/**
 * Card payments that the brokerage has credited since a moment. The card page tells nothing when it leads back, so the
 * list of requests before the payment is compared with the one after it.
 */
export class CardCredits {
  private readonly before = new LatestInquiry();
  private readonly after = new LatestInquiry();
  private former: Promise<readonly CashRequestRecord[] | undefined> = Promise.resolve(undefined);

  /** To be called before the customer can pay. */
  start(): void {
    this.former = this.ask(this.before);
  }

  /** Nothing when it can't be told, or when it has been asked for again meanwhile. */
  async find(): Promise<readonly CashRequestRecord[] | undefined> {
    const [former, now] = await Promise.all([this.former, this.ask(this.after)]);
    const known = former && new Set(former.map(({ requestId }) => requestId));
    return known && now?.filter(request => isCardCredit(request) && !known.has(request.requestId));
  }

  private async ask(inquiry: LatestInquiry): Promise<readonly CashRequestRecord[] | undefined> {
    const answer = await inquiry.ask(TradeRequests.RequestHistory);
    return answer && recordsOf(answer['requestList'], isCashRequestRecord);
  }
}

function isCardCredit({ paymentMethod, status }: CashRequestRecord): boolean {
  return paymentMethod === PaymentMethod.Card && status === TradeRequestStatus.APPROVED;
}
