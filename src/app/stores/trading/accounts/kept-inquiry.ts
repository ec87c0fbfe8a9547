import { computed, inject, signal } from '@angular/core';
import { TradeRecord } from '@protocol/trade/data';
import { TradeErrorCodes } from '@protocol/trade/error-codes';
import { SessionEndService } from '@app/core/events/session-end.service';
import { InquiryRequests, TradeRequestValues } from '@app/core/trade/request-values';
import { LatestInquiry } from '../response-handler/latest-inquiry';

/**
 * Once the answer is there it stays, whatever becomes of later questions: what is shown then is only older. Of products that
 * a back end doesn't have (`isOptional`), it need not know the question: then nobody holds any.
 */
export class KeptInquiry {
  private readonly inquiry = new LatestInquiry(true);
  private readonly isKept = signal(false);

  readonly state = computed(() => (this.isKept() || this.isTold() ? 'there' : this.inquiry.state()));

  constructor(private readonly isOptional = false) {
    inject(SessionEndService).onEnd(() => {
      this.isKept.set(false);
    });
  }

  /** Gives nothing when it was refused, or when it has been asked again meanwhile. */
  async ask<R extends InquiryRequests>(request: R, ...values: TradeRequestValues<R>): Promise<TradeRecord | undefined> {
    const data = await this.inquiry.ask(request, ...values);
    if (this.isTold()) this.isKept.set(true);
    return data;
  }

  private isTold(): boolean {
    const answer = this.inquiry.state();
    if (answer === 'awaited') return false;
    const isUnknown = answer.kind === 'refused' && answer.errorCode === TradeErrorCodes.MessageTypeNotSupported;
    return answer.kind === 'answered' || (this.isOptional && isUnknown);
  }
}

/** What is refused counts before what is still awaited. */
export function stateOfAll(inquiries: readonly Pick<KeptInquiry, 'state'>[]) {
  const missing = inquiries.map(({ state }) => state()).filter(state => state !== 'there');
  return missing.find(state => state !== 'awaited') ?? missing[0] ?? 'there';
}
