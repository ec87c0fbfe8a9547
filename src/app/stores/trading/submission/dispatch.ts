import { inject } from '@angular/core';
import { Observable, filter, firstValueFrom, from, map, merge, switchMap, takeUntil, tap, timer } from 'rxjs';
import { TimeIntervals } from '@app/config/time-intervals';
import { DialogRenderService } from '@app/core/dialogs/dialog-render.service';
import { SessionEndService } from '@app/core/events/session-end.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { OpenRequests } from '@app/core/trade/open-requests';
import { MissingRequest, MissingRequests } from './missing-requests';
import { OrderOutcome, SettledOutcome } from './order-outcome';

const PATIENCE_MS = TimeIntervals.OrderStatusUpdateWaitPeriod;

/** An order or a request for money, and its way to the brokerage and back. */
export interface Dispatched {
  /** The same request, given again, has the same key. No key: a second request does no harm. */
  readonly key: string | undefined;
  /**
   * What the request is about. Two requests about the same, with other prices or quantities, are mostly meant as one.
   */
  readonly subject?: string;
  /** By which the customer knows the request, when he is asked about it. */
  readonly name?: string;
  /** Sends the request; if it repeats a former request, under the id of that. */
  readonly send: (formerId: string | undefined) => SentRequest;
  /** Looks for the request in what the brokerage lists; gives nothing when the customer has left, or an answer comes. */
  readonly find: (answer: Observable<unknown>) => Promise<SettledOutcome | undefined>;
  /** Each outcome once: the answer may come after a list has said the same. */
  readonly tell: (outcome: OrderOutcome) => void;
}

/** What the customer reads when he gives the same request again. */
const repetitionTexts = {
  money: { late: 'MONEY_ARRIVED_LATE', risk: 'MONEY_MAY_COUNT_TWICE' },
  order: { late: 'ORDER_ARRIVED_LATE', risk: 'ORDER_MAY_COUNT_TWICE' },
} as const;

export interface SentRequest {
  readonly id: string | undefined;
  /** The answer, however late, also for whoever listens after it has come. */
  readonly answer: Observable<SettledOutcome>;
}

/**
 * Sends requests that move money, and finds out what became of each. A request that nobody has answered in time may
 * have arrived: a list tells. A request that no list holds may still arrive. If the customer gives it again, he is
 * asked first; then it leaves under its former id, so that a brokerage that compares ids carries it out once. To be
 * made with a service, as its fields are.
 */
export class Dispatch {
  readonly missing = new MissingRequests();
  private readonly dialogRenderService = inject(DialogRenderService);
  private readonly openRequests = inject(OpenRequests);
  private readonly sessionEndService = inject(SessionEndService);
  private readonly texts = injectTexts();

  constructor(private readonly subject: keyof typeof repetitionTexts) {
    this.sessionEndService.onEnd(() => {
      this.missing.clear();
    });
  }

  /**
   * Goes on at once, unless a former request may still arrive: then only if the customer accepts that both may count.
   */
  async ifMeant(
    former: MissingRequest | undefined,
    goOn: () => Promise<OrderOutcome | undefined>,
    subject?: string,
  ): Promise<OrderOutcome | undefined> {
    const open = former ?? (subject ? this.missing.findNear(subject) : undefined);
    if (open && !open.answer) {
      if (!(await this.areBothMeant(open))) return { kind: 'notSent', reason: undefined };
      open.hasCompany = true;
    }
    return goOn();
  }

  /** Resolves with the answer, or after the time that it may take; with nothing when the customer has left. */
  async send(request: Dispatched, former?: MissingRequest): Promise<OrderOutcome | undefined> {
    const arrived = this.arrivalOf(request, former);
    if (arrived) return arrived;
    const sent = request.send(former?.repeat());
    const { answer, id } = sent;
    if (id && request.key) this.missing.begin(request.key, id, request.subject, request.name);
    const attempt = new Attempt({ ...request, find: () => this.find(request, sent) });
    answer.subscribe(outcome => {
      if (outcome.kind === 'notSent') former?.takeBack();
      if (id) this.openRequests.forget(id);
      if (id && !(outcome.kind === 'notSent' && former)) this.missing.settle(id);
      attempt.tell(outcome);
    });
    const silence = timer(PATIENCE_MS).pipe(
      map(() => attempt.tell({ kind: 'unknown', settled: this.first(merge(answer, this.lookUp(attempt, sent))) })),
    );
    return this.first<OrderOutcome>(merge(answer, silence));
  }

  /**
   * The request that this one repeats was accepted after all. If the answer came while the customer was confirming, it
   * counts for this request. If it was there before, nothing is sent and the customer is told.
   */
  arrivalOf({ tell }: Dispatched, former: MissingRequest | undefined): SettledOutcome | undefined {
    if (former?.answer?.kind !== 'accepted') return undefined;
    if (!former.hasArrivedBefore) return former.answer;
    this.missing.forget(former.key);
    const outcome = { kind: 'notSent', reason: this.texts[repetitionTexts[this.subject].late] } as const;
    tell(outcome);
    return outcome;
  }

  private areBothMeant({ name }: MissingRequest): Promise<boolean> {
    const { BTN_CANCEL, SEND_AGAIN, SEND_AGAIN_QUESTION, [repetitionTexts[this.subject].risk]: risk } = this.texts;
    const content = [name, risk].filter(Boolean).join(': ');
    const buttons = { btnLabel1: SEND_AGAIN, btnLabel2: BTN_CANCEL };
    return this.dialogRenderService.ask({ title: SEND_AGAIN_QUESTION, content, ...buttons, isRisky: true });
  }

  /**
   * The answer to a request that the list shows as refused may still come: it must not be taken for the next answer.
   */
  private async find({ find }: Dispatched, { answer, id }: SentRequest): Promise<SettledOutcome | undefined> {
    const outcome = await find(answer);
    if (id && outcome?.kind === 'accepted') this.openRequests.forget(id);
    if (id && outcome && outcome.kind !== 'notSent') this.missing.settle(id);
    return outcome;
  }

  private lookUp(attempt: Attempt, { answer, id }: SentRequest): Observable<SettledOutcome> {
    const { find, key, name, subject } = attempt.request;
    return from(find(answer)).pipe(
      filter(outcome => outcome !== undefined),
      tap(outcome => {
        if (outcome.kind === 'notSent' && key && id) attempt.missing = this.missing.note(key, id, subject, name);
        attempt.tell(outcome);
        if (outcome.kind === 'notSent') this.lookAgain(attempt, answer);
      }),
    );
  }

  /** The request may have been on its way when the list was made. */
  private lookAgain(attempt: Attempt, answer: Observable<unknown>): void {
    timer(PATIENCE_MS)
      .pipe(
        filter(() => !attempt.missing?.isRepeated),
        switchMap(() => attempt.request.find(answer)),
        takeUntil(merge(answer, this.sessionEndService.ended)),
      )
      .subscribe(outcome => {
        if (outcome) attempt.tell(outcome);
      });
  }

  /** Nothing when the customer has left. */
  private first<T>(outcomes: Observable<T>): Promise<T | undefined> {
    return firstValueFrom(outcomes.pipe(takeUntil(this.sessionEndService.ended)), { defaultValue: undefined });
  }
}

/** A request that was sent, and what the customer knows of it. */
class Attempt {
  /** Set once the request was not found at the brokerage. */
  missing?: MissingRequest;
  /** An outcome or, of a request that isn't there, what is known of it: it may have been carried out once before. */
  private told?: string;

  constructor(readonly request: Dispatched) {}

  /** What becomes of a request that was sent again is told by its repetition. */
  tell<T extends OrderOutcome>(outcome: T): T {
    const news = outcome.kind === 'notSent' ? (outcome.reason ?? '') : outcome.kind;
    if (this.missing?.isRepeated || this.told === news) return outcome;
    this.told = news;
    if (this.missing && (outcome.kind === 'accepted' || outcome.kind === 'refused')) this.missing.answer = outcome;
    this.request.tell(outcome);
    return outcome;
  }
}
