import { Injectable, computed, inject, signal } from '@angular/core';
import { Observable, ReplaySubject, filter, from, map, switchMap } from 'rxjs';
import { TradeRequestStatus } from '@protocol/codes/cash';
import { ResponseStatus } from '@protocol/codes/connections';
import { TradeRecord } from '@protocol/trade/data';
import { CashRequestRecord } from '@protocol/trade/history-records';
import { isCashRequestRecord, recordsOf } from '@protocol/trade/record-guards';
import { TradeRequests } from '@protocol/trade/requests';
import { injectTexts } from '@app/core/localization/inject-texts';
import { SessionEndService } from '@app/core/events/session-end.service';
import { requestModel } from '@app/core/trade/request-model';
import { TradeRequestValues } from '@app/core/trade/request-values';
import { InquiryAnswer, InquiryOutcome, TradeInquiries } from '../response-handler/trade-inquiries.service';
import { Dispatch, Dispatched } from './dispatch';
import { ListReload } from './list-reload';
import { MissingRequest } from './missing-requests';
import { MONEY_AIM, OrderMessages, OutcomeTexts } from './order-messages';
import { OrderOutcome, SettledOutcome } from './order-outcome';
import { injectTurns } from './turns';

/** What moves money. */
export type MoneyRequest = TradeRequests.CashTransfer | TradeRequests.Deposit | TradeRequests.Withdraw;

/** The name tells amount, currency and account: "Withdraw 100.000 KWD from C501". */
export interface MoneyTexts extends Pick<OutcomeTexts, 'accepted' | 'refused'> {
  readonly name: string;
}

/**
 * Sends requests for money and tells the customer what became of each, whichever screens are still open by then. One that
 * nobody has answered in time may have arrived: no other one leaves until the list of requests has come anew and tells.
 */
@Injectable({ providedIn: 'root' })
export class MoneyRequests {
  private readonly messages = inject(OrderMessages);
  private readonly inTurn = injectTurns('money');
  private readonly tradeInquiries = inject(TradeInquiries);
  private readonly texts = injectTexts();

  private readonly requestList = new ListReload(() => this.askForList());
  /** A request with an unknown outcome may stand in the list that is on its way. */
  readonly awaitsRequestList = this.requestList.isAwaited;
  /** By what they ask for: a second click gets the outcome of the first. */
  private readonly underWay = new Map<string, Promise<OrderOutcome | undefined>>();
  private readonly count = signal(0);
  /** Also one that was sent from a form which the customer has left meanwhile. */
  readonly isUnderWay = computed(() => this.count() > 0);
  /** Requests that stood in the list when a form was opened, or that this window has sent since. */
  private knownIds: Set<string> | undefined;
  private readonly dispatch = new Dispatch();
  /** What was missing when the customer gave the request that is being checked. */
  private missingBefore: ReadonlyMap<string, MissingRequest> | undefined;

  constructor() {
    inject(SessionEndService).onEnd(() => {
      this.knownIds = undefined;
      this.missingBefore = undefined;
    });
  }

  /** To be called by each form when it opens: what comes into the list from now on, another window has sent. */
  async lookAround(): Promise<void> {
    const list = await this.askForList();
    if (list?.kind === 'answered') this.knownIds = idsIn(list.data);
  }

  /**
   * To be called when the customer gives a request, before his password is checked: the answer to the same one, sent
   * before, may come meanwhile.
   */
  begin(): void {
    this.missingBefore = this.dispatch.allMissing();
  }

  /** Resolves with the answer, or after the time that it may take; with nothing when the customer has left. */
  send<R extends MoneyRequest>(
    texts: MoneyTexts,
    request: R,
    ...values: TradeRequestValues<R>
  ): Promise<OrderOutcome | undefined> {
    const key = JSON.stringify([request, values]);
    const former = (this.missingBefore ?? this.dispatch.allMissing()).get(termsKey(request, values));
    this.missingBefore = undefined;
    const sent = this.underWay.get(key) ?? this.inTurn(() => this.carryOut(texts, request, values, former));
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
    // Lists don't name what was sent: one that nobody answers is found among those that weren't there before.
    const before = await this.askForList();
    if (!before) return undefined;
    const key = termsKey(request, values);
    const isTwin = (listed: CashRequestRecord) => hasTerms(listed, request, values);
    const formerIds = before.kind === 'answered' ? idsIn(before.data) : new Set<string>();
    const dispatched: Dispatched = {
      key,
      send: (id = crypto.randomUUID()) => ({ id, answer: this.answerTo(id, request, values) }),
      find: async () => {
        const list = await this.requestList.load();
        return list && this.findIn(list, listed => !formerIds.has(listed.requestId) && isTwin(listed));
      },
      tell: outcome => {
        this.tell(texts, outcome);
      },
      lateNote: this.texts.MONEY_ARRIVED_LATE,
    };
    const arrived = this.dispatch.arrivalOf(dispatched, former);
    if (arrived) return arrived;
    const hindrance = this.hindranceIn(before, key, isTwin);
    if (!hindrance) return this.dispatch.send(dispatched, former);
    this.tell(texts, hindrance);
    return hindrance;
  }

  private hindranceIn(
    before: InquiryOutcome,
    key: string,
    isTwin: (listed: CashRequestRecord) => boolean,
  ): SettledOutcome | undefined {
    if (this.awaitsRequestList()) return { kind: 'notSent', reason: this.texts.MONEY_REQUEST_AWAITED };
    if (before.kind !== 'answered') return { kind: 'notSent', reason: undefined };
    const isSentElsewhere = requestsIn(before.data).some(
      listed => this.knownIds?.has(listed.requestId) === false && isTwin(listed),
    );
    this.knownIds = idsIn(before.data);
    if (!isSentElsewhere) return undefined;
    this.dispatch.forget(key);
    return { kind: 'notSent', reason: this.texts.MONEY_SENT_ELSEWHERE };
  }

  private answerTo<R extends MoneyRequest>(
    id: string,
    request: R,
    values: TradeRequestValues<R>,
  ): Observable<SettledOutcome> {
    const answer = new ReplaySubject<SettledOutcome>(1);
    from(this.tradeInquiries.askAs(id, request, ...values))
      .pipe(
        switchMap(outcome => (outcome?.kind === 'silent' ? outcome.late : [outcome])),
        filter(given => given !== undefined),
        map(given => this.read(given)),
      )
      .subscribe(answer);
    return answer;
  }

  private tell({ accepted, name, refused }: MoneyTexts, outcome: OrderOutcome): void {
    const { MONEY_NOT_SENT: notSent, MONEY_OUTCOME_UNKNOWN: unknown } = this.texts;
    this.messages.report(name, outcome, { name, accepted, refused, notSent, unknown, aim: MONEY_AIM });
    if (outcome.kind === 'accepted') this.knownIds?.add(outcome.referenceId ?? '');
  }

  private read(answer: InquiryAnswer): SettledOutcome {
    if (answer.kind === 'refused' && answer.isUnsent) return { kind: 'notSent', reason: answer.reason };
    const { status = ResponseStatus.Success, referenceId } = answer.data; // some say it in their header only
    if (answer.kind === 'answered' && Number(status) === Number(ResponseStatus.Success)) {
      const isNamed = typeof referenceId === 'string' || typeof referenceId === 'number';
      return { kind: 'accepted', ...(isNamed && { referenceId: String(referenceId) }) };
    }
    const isExplained = answer.kind === 'refused' && answer.reason !== this.texts.REQUEST_REFUSED;
    return { kind: 'refused', reason: isExplained ? answer.reason : '' };
  }

  private findIn(list: TradeRecord, isSent: (listed: CashRequestRecord) => boolean): SettledOutcome {
    const listed = requestsIn(list).find(isSent);
    if (!listed) return { kind: 'notSent', reason: this.texts.MONEY_NOT_ARRIVED };
    if (listed.status === TradeRequestStatus.REJECTED) return { kind: 'refused', reason: listed.rejectReason ?? '' };
    return { kind: 'accepted', referenceId: listed.requestId };
  }

  /** Of all days: by the clock of this device a request might be missed here, and sent again. */
  private askForList(): Promise<InquiryOutcome | undefined> {
    return this.tradeInquiries.ask(TradeRequests.RequestHistory);
  }
}

function requestsIn(data: TradeRecord): readonly CashRequestRecord[] {
  return recordsOf(data['requestList'], isCashRequestRecord);
}

function idsIn(data: TradeRecord): Set<string> {
  return new Set(requestsIn(data).map(({ requestId }) => requestId));
}

/** From where money goes where: all but the password and the day, which may differ when the same is given again. */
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
    listed.type === messageType &&
    listed.amount === Number(amount) &&
    isSame('currency') &&
    isSame('paymentMethod') &&
    isSame('fromCashAccount') &&
    isSame('toCashAccount')
  );
}
