import { DestroyRef, inject } from '@angular/core';
import { TradeRecord } from '@protocol/trade/data';
import { InquiryRequests, TradeRequestValues } from '@app/core/trade/request-values';
import { InquiryAnswer, TradeInquiries } from '../response-handler/trade-inquiries.service';

/**
 * Asks the back end about an order that is still changing: only the answer to the latest question counts. One that nobody
 * answers is asked again, until the order changes or its ticket closes.
 */
export class OrderQuestion<R extends InquiryRequests> {
  private readonly tradeInquiries = inject(TradeInquiries);
  private questions = 0;

  constructor(
    private readonly request: R,
    private readonly take: (data: TradeRecord) => void,
  ) {
    inject(DestroyRef).onDestroy(() => {
      this.forget();
    });
  }

  async ask(...values: TradeRequestValues<R>): Promise<void> {
    this.forget();
    const question = this.questions;
    while (question === this.questions) {
      const outcome = await this.tradeInquiries.ask(this.request, ...values);
      if (outcome?.kind !== 'silent') {
        this.settle(question, outcome);
        return;
      }
      void outcome.late.then(answer => {
        this.settle(question, answer);
      });
    }
  }

  /** What is still to be answered doesn't matter any more. */
  forget(): void {
    this.questions++;
  }

  private settle(question: number, answer: InquiryAnswer | undefined): void {
    if (answer?.kind !== 'answered' || question !== this.questions) return;
    this.forget();
    this.take(answer.data);
  }
}
