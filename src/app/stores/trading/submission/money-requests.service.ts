import { Injectable, computed, inject, signal } from '@angular/core';
import { Observable, ReplaySubject, filter, from, map, switchMap } from 'rxjs';
import { PaymentMethod, TradeRequestStatus } from '@protocol/codes/cash';
import { isFailure, isSuccess } from '@protocol/codes/connections';
import { listOf } from '@protocol/json';
import { TradeRecord } from '@protocol/trade/data';
import { CashRequestRecord } from '@protocol/trade/history-records';
import { isCashRequestRecord, recordsOf } from '@protocol/trade/record-guards';
import { TradeRequests } from '@protocol/trade/requests';
import { TimeIntervals } from '@app/config/time-intervals';
import { injectTexts } from '@app/core/localization/inject-texts';
import { CLOCK } from '@app/core/platform/browser';
import { SessionEndService } from '@app/core/events/session-end.service';
import { requestModel } from '@app/core/trade/request-model';
import { TradeRequestValues } from '@app/core/trade/request-values';
import { InquiryAnswer, InquiryOutcome, TradeInquiries } from '../response-handler/trade-inquiries.service';
import { Dispatch, Dispatched } from './dispatch';
import { ListReload } from './list-reload';
import { MissingRequest } from './missing-requests';
import { MONEY_AIM, OutcomeMessages, OutcomeTexts } from './outcome-messages';
import { OrderOutcome, SettledOutcome } from './order-outcome';
import { injectTurns } from './turns';

/** What moves money. */
export type MoneyRequest = TradeRequests.CashTransfer | TradeRequests.Deposit | TradeRequests.Withdraw;

/** The name tells amount, currency and account: "Withdraw 100.000 KWD from C501". */
export interface MoneyTexts extends Pick<OutcomeTexts, 'accepted' | 'refused'> {
  readonly name: string;
  /** For a request that serves no more once nobody has answered it in time, though the brokerage accepts it after all. */
  readonly acceptedLate?: string;
}

type IsTwin = (listed: CashRequestRecord) => boolean;

/** Why a request must not leave now. */
interface Hindrance {
  readonly reason: string | undefined;
  /**
   * The same request stands in the list, from another window or late: if it is given once more, a second one is meant.
   */
  readonly isTwinThere?: boolean;
}

/**
 * Sends requests for money and tells the customer what became of each, whichever screens are still open by then. A
 * request that nobody has answered in time may have arrived: no other leaves until the list of requests has come anew
 * and tells.
 */
@Injectable({ providedIn: 'root' })
export class MoneyRequests {
  private readonly clock = inject(CLOCK);
  private readonly messages = inject(OutcomeMessages);
  private readonly inTurn = injectTurns('money');
  private readonly tradeInquiries = inject(TradeInquiries);
  private readonly texts = injectTexts();

  private readonly requestList = new ListReload(() => this.askForList());
  /** A request with an unknown outcome may stand in the list that is on its way. */
  readonly awaitsRequestList = this.requestList.isAwaited;
  /** By what they ask for: a second click gets the outcome of the first. */
  private readonly underWay = new Map<string, Promise<OrderOutcome | undefined>>();
  private readonly count = signal(0);
  /** True also for a request from a form that the customer has left meanwhile. */
  readonly isUnderWay = computed(() => this.count() > 0);
  /** The list of requests as it was seen last. */
  private seen: TradeRecord | undefined;
  /**
   * Finds in a list, one each, the requests of this window whose answers named no id, as refusals never do: first the
   * refused ones, as an accepted one may have been refused since.
   */
  private unnamed: ((list: TradeRecord) => CashRequestRecord | undefined)[] = [];
  /** Requests of which the customer knows what became: a missing request is none of them. */
  private readonly settledIds = new Set<string | undefined>();
  private readonly dispatch = new Dispatch('money');
  /** What was missing when the customer gave the request that is being checked. */
  private missingBefore: ReadonlyMap<string, MissingRequest> | undefined;

  constructor() {
    inject(SessionEndService).onEnd(() => {
      this.seen = undefined;
      this.unnamed = [];
      this.settledIds.clear();
      this.missingBefore = undefined;
    });
  }

  /**
   * To be called by each form when it opens: requests that come into the list from now on were sent by another window.
   */
  async lookAround(): Promise<void> {
    const list = await this.askForList();
    // What is missing may stand there by now: it must still be new when the customer gives it again.
    if (list?.kind === 'answered' && !this.dispatch.missing.hasLost()) this.takeForeign(list.data);
  }

  /**
   * To be called when the customer gives a request, before his password is checked: he may have sent the same before,
   * and the answer to that may come meanwhile.
   */
  begin(): void {
    this.missingBefore = this.dispatch.missing.all();
  }

  /** Resolves with the answer, or after the time that it may take; with nothing when the customer has left. */
  send<R extends MoneyRequest>(
    texts: MoneyTexts,
    request: R,
    ...values: TradeRequestValues<R>
  ): Promise<OrderOutcome | undefined> {
    const key = JSON.stringify([request, values[0]]);
    const former = (this.missingBefore ?? this.dispatch.missing.all()).get(termsKey(request, values));
    this.missingBefore = undefined;
    const carryOut = () => this.inTurn(() => this.carryOut(texts, request, values, former));
    const sent = this.underWay.get(key) ?? this.dispatch.ifMeant(former, carryOut);
    this.underWay.set(key, sent);
    this.count.set(this.underWay.size);
    return sent.finally(() => {
      this.underWay.delete(key);
      this.count.set(this.underWay.size);
    });
  }

  private async carryOut<R extends MoneyRequest>(
    texts: MoneyTexts,
    request: R,
    values: TradeRequestValues<R>,
    former: MissingRequest | undefined,
  ): Promise<OrderOutcome | undefined> {
    // Lists name no request by its id. One that nobody answers is looked for among those that weren't listed before.
    const before = await this.askForList();
    if (!before) return undefined;
    const isTwin = (listed: CashRequestRecord) => hasTerms(listed, request, values);
    const key = termsKey(request, values);
    const lateText = texts.acceptedLate ?? this.texts.MONEY_ARRIVED_LATE;
    let isOverdue = false;
    const dispatched: Dispatched = {
      key,
      send: (id = crypto.randomUUID()) => ({
        id,
        answer: this.answerTo(id, request, values).pipe(
          map(outcome => (isListed(outcome, before) ? this.arrivedLate(key, lateText) : outcome)),
        ),
      }),
      find: answer => this.find(before, isTwin, answer),
      tell: outcome => {
        if (isOverdue && outcome.kind === 'accepted' && texts.acceptedLate) this.dispatch.missing.forget(key);
        this.tell(texts, outcome, isOverdue);
        if (before.kind === 'answered') this.expectInList(outcome, isTwin, before.data);
        isOverdue ||= outcome.kind === 'unknown';
      },
    };
    const arrived = this.dispatch.arrivalOf(dispatched, former);
    if (arrived) {
      // It came while the customer was giving the request again, so it is in time for this one.
      if (arrived.kind === 'accepted' && texts.acceptedLate) this.tell(texts, arrived);
      return arrived;
    }
    const isOwn = former ?? this.dispatch.missing.isLost(key);
    const hindrance = this.hindranceIn(before, isTwin, isOwn ? lateText : undefined);
    if (!hindrance) return this.dispatch.send(dispatched, former);
    if (hindrance.isTwinThere) this.dispatch.missing.forget(key);
    const outcome = { kind: 'notSent', reason: hindrance.reason } as const;
    this.tell(texts, outcome);
    return outcome;
  }

  /** The text is for a request of which nobody has told what became of it: its twin is the one of before. */
  private hindranceIn(before: InquiryOutcome, isTwin: IsTwin, lateText: string | undefined): Hindrance | undefined {
    const { MONEY_REQUEST_AWAITED, MONEY_SENT_ELSEWHERE } = this.texts;
    if (this.awaitsRequestList()) return { reason: MONEY_REQUEST_AWAITED };
    // If a refused list stopped the request, no money could ever leave. A silent brokerage may not hear the request
    // either.
    if (before.kind === 'refused' && !before.isUnsent) return undefined;
    if (before.kind !== 'answered') return { reason: undefined };
    const isTwinThere = this.takeForeign(before.data).some(isTwin);
    return isTwinThere ? { reason: lateText ?? MONEY_SENT_ELSEWHERE, isTwinThere } : undefined;
  }

  /** What has come into the list since it was seen last, and not from here. What was refused moves no money. */
  private takeForeign(list: TradeRecord): readonly CashRequestRecord[] {
    const { settledIds, seen = list } = this;
    this.findUnnamed(list);
    this.seen = list;
    const knownIds = idsIn(seen);
    return requestsIn(list).filter(
      each => !knownIds.has(each.requestId) && !settledIds.has(each.requestId) && !isRejected(each),
    );
  }

  /**
   * A list may show a request long after its answer has come. One that was refused it may never show: if it were expected
   * for good, another one would be taken for it.
   */
  private expectInList(outcome: OrderOutcome, isTwin: IsTwin, before: TradeRecord): void {
    const end = this.clock.now() + TimeIntervals.FiveMinutes;
    const findRefused = (list: TradeRecord) => this.findNew(list, before, each => isRejected(each) && isTwin(each));
    const findStanding = (list: TradeRecord) => this.findNew(list, before, each => !isRejected(each) && isTwin(each));
    if (outcome.kind === 'refused') {
      this.unnamed.unshift(list => (this.clock.now() < end ? findRefused(list) : undefined));
    } else if (outcome.kind === 'accepted' && !outcome.referenceId) {
      this.unnamed.push(list => findStanding(list) ?? findRefused(list));
    }
  }

  private findUnnamed(list: TradeRecord): void {
    const { seen = list } = this;
    this.unnamed = this.unnamed.filter(findIn => {
      const own = findIn(seen) ?? findIn(list); // it may have been listed before it was answered
      if (own) this.settledIds.add(own.requestId);
      return !own;
    });
  }

  /** A request that was sent again, and stood in the list by then, has not been carried out a second time. */
  private arrivedLate(key: string, reason: string): SettledOutcome {
    this.dispatch.missing.forget(key);
    return { kind: 'notSent', reason };
  }

  private answerTo<R extends MoneyRequest>(
    id: string,
    request: R,
    values: TradeRequestValues<R>,
  ): Observable<SettledOutcome> {
    const answer = new ReplaySubject<SettledOutcome>(1);
    const sent = this.tradeInquiries.askAs(id, request, ...values);
    values.splice(1); // the password: the answer may be awaited until the customer leaves
    from(sent)
      .pipe(
        switchMap(outcome => (outcome?.kind === 'silent' ? outcome.late : [outcome])),
        filter(given => given !== undefined),
        map(given => this.read(given, request, values)),
        // Where answers have no ids, this may be the answer to a former request that was found in the list before.
        filter(outcome => outcome.kind !== 'accepted' || !this.settledIds.has(outcome.referenceId)),
      )
      .subscribe(answer);
    return answer;
  }

  private tell({ accepted, acceptedLate, name, refused }: MoneyTexts, outcome: OrderOutcome, isOverdue = false): void {
    const { MONEY_NOT_SENT: notSent, MONEY_OUTCOME_UNKNOWN: unknown } = this.texts;
    if (isOverdue && acceptedLate && outcome.kind === 'accepted') {
      const text = acceptedLate.replace('|REQUEST|', () => name);
      this.messages.tell(name, text, 'snack-warning', TimeIntervals.Infinite, MONEY_AIM);
    } else this.messages.report(name, outcome, { name, accepted, refused, notSent, unknown, aim: MONEY_AIM });
    if (outcome.kind === 'accepted' && outcome.referenceId) this.settledIds.add(outcome.referenceId);
  }

  private read(answer: InquiryAnswer, request: MoneyRequest, values: readonly unknown[]): SettledOutcome {
    if (answer.kind === 'refused' && answer.isUnsent) return { kind: 'notSent', reason: answer.reason };
    const { status, referenceId } = answer.data;
    if (answer.kind === 'answered' && isAccepted(status, request, values)) {
      const isNamed = typeof referenceId === 'string' || typeof referenceId === 'number';
      return { kind: 'accepted', ...(isNamed && { referenceId: String(referenceId) }) };
    }
    const isExplained = answer.kind === 'refused' && answer.reason !== this.texts.REQUEST_REFUSED;
    return { kind: 'refused', reason: isExplained ? answer.reason : '' };
  }

  /** Without the former list nobody can tell which requests are new. */
  private async find(
    before: InquiryOutcome,
    isTwin: IsTwin,
    answer: Observable<unknown>,
  ): Promise<SettledOutcome | undefined> {
    const list = before.kind === 'answered' ? await this.requestList.load(answer) : before;
    if (!list) return undefined;
    if (before.kind !== 'answered' || list.kind !== 'answered') {
      return { kind: 'notSent', reason: this.texts.MONEY_UNCONFIRMED };
    }
    this.findUnnamed(list.data);
    const listed = this.findNew(list.data, before.data, isTwin);
    const { MONEY_NOT_ARRIVED, MONEY_UNCONFIRMED } = this.texts;
    if (!listed) return { kind: 'notSent', reason: isReadable(list.data) ? MONEY_NOT_ARRIVED : MONEY_UNCONFIRMED };
    if (isRejected(listed)) return { kind: 'refused', reason: listed.rejectReason ?? '' };
    return { kind: 'accepted', referenceId: listed.requestId };
  }

  /** Looks among the requests that weren't listed before. */
  private findNew(list: TradeRecord, before: TradeRecord, isTwin: IsTwin): CashRequestRecord | undefined {
    const formerIds = idsIn(before);
    const isOther = ({ requestId }: CashRequestRecord) => formerIds.has(requestId) || this.settledIds.has(requestId);
    return requestsIn(list).find(each => !isOther(each) && isTwin(each));
  }

  /** The list of all days: if this device's clock chose the day, a request might be missed here, and sent again. */
  private askForList(): Promise<InquiryOutcome | undefined> {
    return this.tradeInquiries.ask(TradeRequests.RequestHistory);
  }
}

/** Only the answer to a transfer always says it there too. Upon any word but a good one no partner is told to pay. */
function isAccepted(status: unknown, request: MoneyRequest, values: readonly unknown[]): boolean {
  if (request === TradeRequests.CashTransfer) return isSuccess(status);
  const { paymentMethod } = requestModel(request, values) as Readonly<Record<string, unknown>>;
  const isForPartner = request === TradeRequests.Withdraw && paymentMethod === PaymentMethod.Partner;
  return isForPartner && (status ?? '') !== '' ? isSuccess(status) : !isFailure(status);
}

function requestsIn(data: TradeRecord): readonly CashRequestRecord[] {
  return recordsOf(data['requestList'], isCashRequestRecord);
}

function isRejected({ status }: CashRequestRecord): boolean {
  return status === TradeRequestStatus.REJECTED;
}

/** Requests without an id can't be told from those of before. */
function isReadable({ requestList }: TradeRecord): boolean {
  return listOf(requestList).length === recordsOf(requestList, isCashRequestRecord).length;
}

function isListed(outcome: SettledOutcome, list: InquiryOutcome): boolean {
  const isAnswered = outcome.kind === 'accepted' && list.kind === 'answered';
  return isAnswered && idsIn(list.data).has(outcome.referenceId ?? '');
}

function idsIn(data: TradeRecord): Set<string> {
  return new Set(requestsIn(data).map(({ requestId }) => requestId));
}

/** How much money goes from where to where. Password and day may differ when the same request is given again. */
const TERMS = [
  ...['amount', 'currency', 'fromCashAccount', 'toCashAccount', 'fromSecurityAccount', 'toSecurityAccount'],
  ...['paymentMethod', 'portfolioID', 'withdrawType', 'bankCode', 'bankAccountNumber'],
];

function termsKey(request: MoneyRequest, values: readonly unknown[]): string {
  const terms = requestModel(request, values) as Readonly<Record<string, unknown>>;
  return JSON.stringify([request, ...TERMS.map(name => terms[name])]);
}

function hasTerms(listed: CashRequestRecord, request: MoneyRequest, values: readonly unknown[]): boolean {
  const { messageType, amount, ...terms } = requestModel(request, values) as Readonly<Record<string, unknown>>;
  const isSame = (name: 'currency' | 'fromCashAccount' | 'paymentMethod' | 'toCashAccount') =>
    terms[name] === undefined || listed[name] === undefined || terms[name] === listed[name];
  return (
    (listed.type ?? messageType) === messageType &&
    listed.amount === Number(amount) &&
    isSame('currency') &&
    isSame('paymentMethod') &&
    isSame('fromCashAccount') &&
    isSame('toCashAccount')
  );
}
