import { computed, inject, signal } from '@angular/core';
import { NEVER, Observable, filter, firstValueFrom, merge, mergeMap, takeUntil, timer } from 'rxjs';
import { Channels } from '@protocol/codes/connections';
import { TimeIntervals } from '@app/config/time-intervals';
import { DataService } from '@app/core/connections/data.service';
import { SessionEndService } from '@app/core/events/session-end.service';
import { InquiryAnswer, InquiryOutcome } from '../response-handler/trade-inquiries.service';

/**
 * Asks for a list until it comes or is refused, also when the line is lost meanwhile. To be made with a service, as its
 * fields are.
 */
export class ListReload<Subject extends readonly unknown[] = []> {
  private readonly dataService = inject(DataService);
  private readonly sessionEndService = inject(SessionEndService);

  private readonly reloads = signal(0);
  readonly isAwaited = computed(() => this.reloads() > 0);

  constructor(private readonly ask: (...subject: Subject) => Promise<InquiryOutcome | undefined>) {}

  /** Nothing when the customer has left, or once `isNeedless` emits. */
  async load(isNeedless: Observable<unknown> = NEVER, ...subject: Subject): Promise<InquiryAnswer | undefined> {
    this.reloads.update(count => count + 1);
    const isBack = this.dataService.loggedIn$.pipe(filter(channel => channel === Channels.Trade));
    const list = merge(timer(0, TimeIntervals.OrderStatusUpdateWaitPeriod), isBack).pipe(
      mergeMap(() => this.askOnce(subject)),
      filter(answer => answer?.kind === 'answered' || (answer?.kind === 'refused' && !answer.isUnsent)),
      takeUntil(merge(isNeedless, this.sessionEndService.ended)),
    );
    const answer = await firstValueFrom(list, { defaultValue: undefined });
    this.reloads.update(count => count - 1);
    return answer;
  }

  private async askOnce(subject: Subject): Promise<InquiryAnswer | undefined> {
    const outcome = await this.ask(...subject);
    return outcome?.kind === 'silent' ? outcome.late : outcome;
  }
}
