import { computed, inject, signal } from '@angular/core';
import { TradeRecord } from '@protocol/trade/data';
import { TradeErrorCodes } from '@protocol/trade/error-codes';
import { SessionEndService } from '@app/core/events/session-end.service';
import { InquiryRequests, TradeRequestValues } from '@app/core/trade/request-values';
import { LatestInquiry } from '../response-handler/latest-inquiry';
import { InquiryAnswer } from '../response-handler/trade-inquiries.service';

/**
 * Once the answer is there it stays, whatever becomes of later questions: what is shown then is only older. Of products that
 * a back end doesn't have (`isOptional`), it need not know the question: then nobody holds any.
 */
export class KeptInquiry {
  private readonly inquiry = new LatestInquiry(true);
  private readonly isKept = signal(false);

  readonly state = computed(() => {
    const state = this.inquiry.state();
    return this.isKept() || (state !== 'awaited' && this.isTold(state)) ? 'there' : state;
  });

  constructor(private readonly isOptional = false) {
    inject(SessionEndService).onEnd(() => {
      this.isKept.set(false);
    });
  }

  /** Gives nothing when it was refused, or when it has been asked again meanwhile. */
  async ask<R extends InquiryRequests>(request: R, ...values: TradeRequestValues<R>): Promise<TradeRecord | undefined> {
    const data = await this.inquiry.ask(request, ...values);
    if (data) this.isKept.set(true);
    return data;
  }

  private isTold(answer: InquiryAnswer): boolean {
    if (answer.kind === 'answered') return true;
    return this.isOptional && answer.errorCode === TradeErrorCodes.MessageTypeNotSupported;
  }
}

/** What is refused counts before what is still awaited. */
export function stateOfAll(inquiries: readonly Pick<KeptInquiry, 'state'>[]) {
  const missing = inquiries.map(({ state }) => state()).filter(state => state !== 'there');
  return missing.find(state => state !== 'awaited') ?? missing[0] ?? 'there';
}
