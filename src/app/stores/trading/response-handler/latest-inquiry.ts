import { DestroyRef, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import {
  EMPTY,
  Observable,
  filter,
  firstValueFrom,
  from,
  map,
  merge,
  startWith,
  switchMap,
  takeUntil,
  takeWhile,
  tap,
} from 'rxjs';
import { Channels } from '@protocol/codes/connections';
import { TradeRecord } from '@protocol/trade/data';
import { AcceptedLogins } from '@app/core/connections/accepted-logins';
import { SessionEndService } from '@app/core/events/session-end.service';
import { InquiryRequests, TradeRequestValues } from '@app/core/trade/request-values';
import { InquiryAnswer, TradeInquiries } from './trade-inquiries.service';

/**
 * Questions of one screen to the trade back end, of which each replaces the one before: with other dates, for another
 * page, or once more. Whatever comes late or out of order, only the latest one is answered. It is asked again when the
 * line is back: without a line it could not leave, and an answer that was under way when the line broke never comes.
 */
export class LatestInquiry {
  private readonly destroyRef = inject(DestroyRef);
  private readonly tradeInquiries = inject(TradeInquiries);
  private readonly sessionEnded = inject(SessionEndService).ended.pipe(takeUntilDestroyed());
  private readonly lineIsBack = inject(AcceptedLogins)
    .on(Channels.Trade)
    .pipe(takeUntil(this.sessionEnded), takeUntilDestroyed());
  private readonly answer = signal<InquiryAnswer | 'awaited'>('awaited');
  private question = 0;

  /** For `<app-data-state>` and grids. */
  readonly state = this.answer.asReadonly();

  /**
   * Who insists asks again until somebody answers or he is gone himself: for what is shown as true meanwhile, so that no
   * screen offers another try.
   */
  constructor(private readonly insists = false) {
    // Services outlive the session: what became of a customer's question says nothing to the next one.
    this.sessionEnded.subscribe(() => {
      this.answer.set('awaited');
    });
  }

  /** Gives nothing when it was refused, or when something else has been asked for meanwhile. */
  ask<R extends InquiryRequests>(request: R, ...values: TradeRequestValues<R>): Promise<TradeRecord | undefined> {
    const question = ++this.question;
    const isLatest = () => question === this.question;
    const answers = this.lineIsBack.pipe(
      startWith(Channels.Trade),
      takeWhile(isLatest),
      switchMap(() => this.send(request, values, isLatest)),
      takeWhile(isLatest),
      tap(answer => {
        if (answer) this.answer.set(answer);
      }),
      filter(answer => answer?.kind !== 'refused' || !answer.isUnsent),
      map(answer => (answer?.kind === 'answered' ? answer.data : undefined)),
    );
    return firstValueFrom(answers, { defaultValue: undefined });
  }

  private send<R extends InquiryRequests>(
    request: R,
    values: TradeRequestValues<R>,
    isLatest: () => boolean,
  ): Observable<InquiryAnswer | undefined> {
    this.answer.set('awaited');
    return from(this.tradeInquiries.ask(request, ...values)).pipe(
      switchMap(outcome => {
        if (outcome?.kind !== 'silent') return [outcome];
        // A question changes nothing: its answer is as good later, and the screen says itself that it takes long.
        const isWanted = this.insists && isLatest() && !this.destroyRef.destroyed;
        return merge(outcome.late, isWanted ? this.send(request, values, isLatest) : EMPTY);
      }),
    );
  }
}
