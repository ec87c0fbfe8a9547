import { inject } from '@angular/core';
import { Observable, filter, firstValueFrom, from, map, merge, takeUntil, tap, timer } from 'rxjs';
import { TimeIntervals } from '@app/config/time-intervals';
import { SessionEndService } from '@app/core/events/session-end.service';
import { MissingRequest, MissingRequests } from './missing-requests';
import { OrderOutcome, SettledOutcome } from './order-outcome';

/** An order or a request for money, and its way to the brokerage and back. */
export interface Dispatched {
  /** The same one, given again, has the same; none where a second one does no harm. */
  readonly key: string | undefined;
  /** Under the id of the one that it repeats, if any. */
  readonly send: (formerId: string | undefined) => SentRequest;
  /** Looks for it in what the brokerage lists; gives nothing when the customer has left. */
  readonly find: () => Promise<SettledOutcome | undefined>;
  /** Each outcome once: the answer may come after a list has said the same. */
  readonly tell: (outcome: OrderOutcome) => void;
  /** For whoever gives it again when the former one has arrived after all. */
  readonly lateNote: string;
}

export interface SentRequest {
  readonly id: string | undefined;
  /** However late, also to whoever listens after it has come. */
  readonly answer: Observable<SettledOutcome>;
}

/**
 * Sends what moves money, and finds out what became of it. What nobody has answered in time may have arrived: a list
 * tells. What no list holds may still arrive: given again, it bears the same id, and counts once. To be made with a
 * service, as its fields are.
 */
export class Dispatch {
  private readonly missing = new MissingRequests();
  private readonly sessionEndService = inject(SessionEndService);

  constructor() {
    this.sessionEndService.onEnd(() => {
      this.missing.clear();
    });
  }

  /** The same, sent before, that may still arrive. To be asked when the customer gives it, before his password is checked. */
  formerOf(key: string): MissingRequest | undefined {
    return this.missing.find(key);
  }

  /** All of them, as they stand now, by their keys. */
  allMissing(): ReadonlyMap<string, MissingRequest> {
    return this.missing.all();
  }

  /** The customer has been told that the next one is another one. */
  forget(key: string): void {
    this.missing.forget(key);
  }

  /** Resolves with the answer, or after the time that it may take; with nothing when the customer has left. */
  async send(request: Dispatched, former?: MissingRequest): Promise<OrderOutcome | undefined> {
    const arrived = this.arrivalOf(request, former);
    if (arrived) return arrived;
    const { id, answer } = request.send(former?.repeat());
    const attempt = new Attempt(request);
    answer.subscribe(outcome => {
      if (outcome.kind === 'notSent') former?.takeBack();
      attempt.tell(outcome);
    });
    const silence = timer(TimeIntervals.OrderStatusUpdateWaitPeriod).pipe(
      map(() => attempt.tell({ kind: 'unknown', settled: this.first(merge(answer, this.lookUp(attempt, id))) })),
    );
    return this.first<OrderOutcome>(merge(answer, silence));
  }

  /** The former one has arrived. Whoever gave it again before has read so; else he is told: the next one is another one. */
  arrivalOf({ lateNote, tell }: Dispatched, former: MissingRequest | undefined): SettledOutcome | undefined {
    if (former?.answer?.kind !== 'accepted') return undefined;
    if (!former.hasArrivedBefore) return former.answer;
    this.missing.forget(former.key);
    const outcome = { kind: 'notSent', reason: lateNote } as const;
    tell(outcome);
    return outcome;
  }

  private lookUp(attempt: Attempt, id: string | undefined): Observable<SettledOutcome> {
    const { find, key } = attempt.request;
    return from(find()).pipe(
      filter(outcome => outcome !== undefined),
      tap(outcome => {
        if (outcome.kind === 'notSent' && key && id) attempt.missing = this.missing.note(key, id);
        attempt.tell(outcome);
      }),
    );
  }

  /** Nothing when the customer has left. */
  private first<T>(outcomes: Observable<T>): Promise<T | undefined> {
    return firstValueFrom(outcomes.pipe(takeUntil(this.sessionEndService.ended)), { defaultValue: undefined });
  }
}

/** One that was sent, and what the customer knows of it. */
class Attempt {
  /** Since it was not found at the brokerage. */
  missing?: MissingRequest;
  private told?: OrderOutcome['kind'];

  constructor(readonly request: Dispatched) {}

  /** What becomes of one that was sent again is told there. */
  tell<T extends OrderOutcome>(outcome: T): T {
    if (this.missing?.isRepeated || this.told === outcome.kind) return outcome;
    this.told = outcome.kind;
    if (this.missing && (outcome.kind === 'accepted' || outcome.kind === 'refused')) this.missing.answer = outcome;
    this.request.tell(outcome);
    return outcome;
  }
}
