import { Injectable, inject } from '@angular/core';
import { firstValueFrom, from, map, merge, timer } from 'rxjs';
import { RovoRequestTypes } from '@protocol/services/advisory';
import { AdvisoryAnswer } from '@protocol/services/advisory-answers';
import { TimeIntervals } from '@app/config/time-intervals';
import { RovoService } from '@app/core/advisory/rovo.service';

const DONE = 1;

export type AdvisoryResult =
  | { readonly kind: 'done' }
  /** The reason is a text of the back end; it may be empty. */
  | { readonly kind: 'refused'; readonly reason: string }
  /** Nobody has answered: it may have been carried out or not. */
  | { readonly kind: 'unknown' };

type Changes =
  RovoRequestTypes.FinalizeVirtualHPCreation | RovoRequestTypes.PortfolioLiquidate | RovoRequestTypes.PortfolioRename;

/** Asks the advisory back end for no longer than customers wait. Asking again is safe, whatever has been asked. */
@Injectable({ providedIn: 'root' })
export class AdvisoryRequests {
  private readonly rovoService = inject(RovoService);

  /**
   * Nothing when no answer has come in time. Without a patience of its own the request is given up later than the
   * customer: what buys or sells must not be cut off half-way.
   */
  ask<Type extends RovoRequestTypes>(
    type: Type,
    data?: object,
    patienceMs?: number,
  ): Promise<AdvisoryAnswer<Type> | undefined> {
    return this.inTime(this.rovoService.sendToRovo(type, data, patienceMs), patienceMs);
  }

  /** Nothing when what is awaited takes longer than customers wait. */
  inTime<Answer>(awaited: Promise<Answer>, patienceMs: number = TimeIntervals.TenSeconds): Promise<Answer | undefined> {
    const silence = timer(patienceMs).pipe(map(() => undefined));
    return firstValueFrom(merge(from(awaited), silence));
  }

  /** Only an answer that says so is a success. */
  async change(type: Changes, data: object): Promise<AdvisoryResult> {
    const answer = await this.ask(type, data);
    if (!answer) return { kind: 'unknown' };
    const { actionStatus, narration = '' } = answer.data;
    return actionStatus === DONE ? { kind: 'done' } : { kind: 'refused', reason: narration };
  }
}
