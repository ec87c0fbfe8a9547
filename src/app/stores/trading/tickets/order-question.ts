import { inject } from '@angular/core';
import { TradeRecord } from '@protocol/trade/data';
import { InquiryRequests, TradeRequestValues } from '@app/core/trade/request-values';
import { TradeInquiries } from '../response-handler/trade-inquiries.service';

/** Asks the back end about an order that is still changing: only the answer to the latest question counts. */
export class OrderQuestion<R extends InquiryRequests> {
  private readonly tradeInquiries = inject(TradeInquiries);
  private questions = 0;

  constructor(
    private readonly request: R,
    private readonly take: (data: TradeRecord) => void,
  ) {}

  async ask(...values: TradeRequestValues<R>): Promise<void> {
    this.forget();
    const question = this.questions;
    const outcome = await this.tradeInquiries.ask(this.request, ...values);
    const answer = outcome?.kind === 'silent' ? await outcome.late : outcome;
    if (answer?.kind === 'answered' && question === this.questions) this.take(answer.data);
  }

  /** What is still to be answered doesn't matter any more. */
  forget(): void {
    this.questions++;
  }
}
