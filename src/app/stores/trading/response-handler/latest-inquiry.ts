import { inject, signal } from '@angular/core';
import { TradeRecord } from '@protocol/trade/data';
import { InquiryRequests, TradeRequestValues } from '@app/core/trade/request-values';
import { InquiryAnswer, TradeInquiries } from './trade-inquiries.service';

/**
 * Questions of one screen to the trade back end, of which each replaces the one before: with other dates, for another
 * page, or once more. Whatever comes late or out of order, only the latest one is answered.
 */
export class LatestInquiry {
  private readonly tradeInquiries = inject(TradeInquiries);
  private readonly answer = signal<InquiryAnswer | 'awaited'>('awaited');
  private question = 0;

  /** For `<app-data-state>` and grids. */
  readonly state = this.answer.asReadonly();

  /** Gives nothing when it was refused, or when something else has been asked for meanwhile. */
  async ask<R extends InquiryRequests>(request: R, ...values: TradeRequestValues<R>): Promise<TradeRecord | undefined> {
    const question = ++this.question;
    this.answer.set('awaited');
    const outcome = await this.tradeInquiries.ask(request, ...values);
    // A question changes nothing: its answer is as good later, and the screen says itself that it takes long.
    const answer = outcome?.kind === 'silent' ? await outcome.late : outcome;
    if (!answer || question !== this.question) return undefined;
    this.answer.set(answer);
    return answer.kind === 'answered' ? answer.data : undefined;
  }
}
