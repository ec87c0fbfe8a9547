import { Injectable, inject } from '@angular/core';
import { Observable, ReplaySubject, Subject, filter, map, merge, take, takeUntil, tap } from 'rxjs';
import { OrderStatus } from '@protocol/codes/orders';
import { parseRecord } from '@protocol/json';
import { isOrderRecord, recordsOf } from '@protocol/trade/record-guards';
import { OrderRecord } from '@protocol/trade/records';
import { TradeRequests } from '@protocol/trade/requests';
import { TimeIntervals } from '@app/config/time-intervals';
import { TradeBackends } from '@app/constants/connections';
import { LocalizationKeyPrefix } from '@app/constants/localization-keys';
import { generateKeyWithPipe } from '@app/core/formatting/keys';
import { CLOCK } from '@app/core/platform/browser';
import { injectTexts } from '@app/core/localization/inject-texts';
import { SessionEndService } from '@app/core/events/session-end.service';
import { likenessOf } from '@app/core/trade/order-terms';
import { TradeResponse } from '@app/core/trade/trade-response';
import { TradeService } from '@app/core/trade/trade.service';
import { PriceHelperService } from '../../market-data/price-helper/price-helper.service';
import { OptionOrderEntity } from '../orders/option-order-entity';
import { OrderEntity } from '../orders/order-entity';
import { OrderListDataStore } from '../orders/order-list-data-store';
import { finished, isRefusedChange } from '../orders/order-progress';
import { TradeStreamingResponseHandler } from '../response-handler/trade-streaming-response-handler';
import { ReachedLevels } from '../tickets/reached-levels.service';
import { TradeHelperService } from '../trade-helper/trade-helper.service';
import { codeText } from '@app/core/formatting/code-text';
import { describeOrder } from './describe-order';
import { Dispatch, Dispatched } from './dispatch';
import { ExerciseRequests, isExercise } from './exercise-requests.service';
import { IsTaken, SentOrder, findListed } from './listed-order';
import { MissingRequest } from './missing-requests';
import { isAnswerTo } from './order-answer';
import { OrderListReload } from './order-list-reload.service';
import { OutcomeMessages, OutcomeTexts, aimOf } from './outcome-messages';
import { OrderOutcome, SettledOutcome, outcomeOf } from './order-outcome';

/**
 * Sends orders and tells the customer what became of each, whichever screens are still open by then. An order that
 * nobody has answered in time may have arrived: nothing more is sent until the list that holds it has come anew and
 * tells.
 */
@Injectable({ providedIn: 'root' })
export class OrderSubmissions {
  private readonly clock = inject(CLOCK);
  private readonly exercises = new Dispatch('money');
  private readonly orders = new Dispatch('order');
  private readonly exerciseRequests = inject(ExerciseRequests);
  private readonly texts = injectTexts();
  private readonly messages = inject(OutcomeMessages);
  private readonly orderListDataStore = inject(OrderListDataStore);
  private readonly orderListReload = inject(OrderListReload);
  private readonly priceHelperService = inject(PriceHelperService);
  private readonly reachedLevels = inject(ReachedLevels);
  private readonly responseHandler = inject(TradeStreamingResponseHandler);
  private readonly sessionEndService = inject(SessionEndService);
  private readonly tradeHelperService = inject(TradeHelperService);
  private readonly tradeService = inject(TradeService);

  /**
   * Numbers of orders at the brokerage by the requests that they come from: such an order is no answer to another
   * request.
   */
  private readonly ownOrders = new Map<string | undefined, string>();
  /** When an order like this was sent last, and what was there before the first of them: what has come since is theirs. */
  private readonly alike = new Map<string, { readonly sentAt: number; readonly known: SentOrder['knownBefore'] }>();
  /** An order with an unknown outcome may stand in the list that is on its way. */
  readonly awaitsOrderList = this.orderListReload.isAwaited;
  /** Orders that stand at the brokerage, by its answer or by its list, each once. */
  readonly accepted = new Subject<OrderEntity>();

  constructor() {
    this.sessionEndService.onEnd(() => {
      this.ownOrders.clear();
      this.alike.clear();
    });
  }

  /** Why this order can't leave now: a former order is in doubt, or the order that it amends has ended. */
  hindranceOf(order: OrderEntity): string | undefined {
    const { MONEY_LIST_AWAITED, ORDER_LIST_AWAITED } = this.texts;
    if (isExercise(order)) return this.exerciseRequests.isUnsettled() ? MONEY_LIST_AWAITED : undefined;
    if (this.awaitsOrderList() && !order.isCancelOrder) return ORDER_LIST_AWAITED;
    return this.lateAmendmentNote(order) ?? this.reachedLevels.hindranceOf(order);
  }

  /**
   * Why an amendment comes too late: the order may have been filled while the customer typed. Not asked once it is on
   * its way.
   */
  lateAmendmentNote(order: OrderEntity): string | undefined {
    const amended = order.step === 'sending' ? undefined : this.amendedOrder(order);
    return amended && this.fixedNote(amended);
  }

  /** What became of an order in the book that can't be amended any more. */
  fixedNote(order: OrderEntity): string | undefined {
    if (this.tradeHelperService.isAmendOrderEnable(order.live())) return undefined;
    return this.texts.CANNOT_AMEND_ORDER.replace('|STATUS|', this.statusText(order.orderStatus));
  }

  /**
   * The same order, sent before, that may still arrive. Ask when the customer gives it, before his password is checked.
   */
  formerOf(order: OrderEntity): MissingRequest | undefined {
    return this.dispatchOf(order).missing.find(order.generateKey());
  }

  /**
   * Resolves with the answer, or after the time that it may take; with nothing when the customer has left. The order
   * may be changed once this has returned.
   */
  send(order: OrderEntity, passwordHash?: string, given?: MissingRequest): Promise<OrderOutcome | undefined> {
    const sent: SentOrder = Object.assign(order.copy(), { former: this.amendedOrder(order)?.copy() });
    const former = given?.key === sent.generateKey() ? given : this.formerOf(sent);
    const goOn = () =>
      isExercise(sent)
        ? this.exerciseRequests.carryOut(() => this.exercise(sent, passwordHash, former))
        : this.submit(sent, passwordHash, former);
    // An order that is changed twice is still one order.
    const isNew = !sent.isAmendOrder && !sent.isCancelOrder;
    return isNew ? this.dispatchOf(sent).ifMeant(former, goOn, subjectOf(sent)) : goOn();
  }

  private dispatchOf(order: OrderEntity): Dispatch {
    return isExercise(order) ? this.exercises : this.orders;
  }

  private async exercise(
    sent: SentOrder,
    passwordHash: string | undefined,
    former: MissingRequest | undefined,
  ): Promise<OrderOutcome | undefined> {
    this.messages.beginAttempt(aimOf(sent));
    const outlook = await this.exerciseRequests.lookAhead(sent);
    if (!outlook) return undefined;
    if ('hindrance' in outlook) {
      this.report(sent, outlook.hindrance);
      return outlook.hindrance;
    }
    return this.submit(sent, passwordHash, outlook.isOther && !former?.answer ? undefined : former, outlook.find);
  }

  private submit(
    sent: SentOrder,
    passwordHash: string | undefined,
    former: MissingRequest | undefined,
    find: Dispatched['find'] = answer => this.findInOrders(sent, answer),
  ): Promise<OrderOutcome | undefined> {
    const guardKey = sent.generateKey();
    let password = passwordHash;
    let isAdmitted = false;
    const send = (formerId: string | undefined) => {
      const answer = this.answerTo(sent, formerId);
      // A second cancellation does no harm, and the customer may have good reason to hurry.
      isAdmitted = sent.isCancelOrder || this.tradeHelperService.admitOrder(sent, guardKey);
      if (isAdmitted) this.write(sent, password, formerId);
      password = undefined; // an answer may be awaited until the customer leaves
      return { id: isAdmitted ? sent.submission?.clientRequestId : undefined, answer };
    };
    const tell = (outcome: OrderOutcome) => {
      const isAbsent = outcome.kind === 'notSent' || outcome.kind === 'refused';
      if (isAbsent && isAdmitted) this.tradeHelperService.forgetOrder(guardKey);
      this.conclude(sent, outcome);
    };
    const key = sent.isCancelOrder ? undefined : guardKey;
    return this.dispatchOf(sent).send(
      { key, subject: subjectOf(sent), name: this.nameOf(sent), send, find, tell },
      former,
    );
  }

  private write(sent: SentOrder, passwordHash: string | undefined, formerId: string | undefined): void {
    this.messages.beginAttempt(aimOf(sent));
    const isOption = sent instanceof OptionOrderEntity;
    const request = isOption ? TradeRequests.OptionOrderSubmit : TradeRequests.OrderSubmit;
    this.tradeService.sendToTrade(request, TradeBackends.TRS, sent, passwordHash, formerId);
    this.lookBack(sent, !!formerId);
  }

  private lookBack(sent: SentOrder, isRepeated: boolean): void {
    const [key, sentAt] = [sent.generateKey(), this.clock.now()];
    const former = this.alike.get(key);
    const isOneOfSeveral = former && (isRepeated || sentAt - former.sentAt < TimeIntervals.FiveMinutes);
    const known = isOneOfSeveral ? former.known : sent.submission?.knownOrderIds;
    sent.knownBefore = known;
    this.alike.set(key, { sentAt, known });
  }

  private async findInOrders(sent: SentOrder, answer: Observable<unknown>): Promise<SettledOutcome | undefined> {
    const list = await this.orderListReload.load(answer);
    if (!list) return undefined;
    if (list.kind !== 'answered') return { kind: 'notSent', reason: this.texts.ORDER_UNCONFIRMED };
    const orders = recordsOf(list.data['orderList'], isOrderRecord);
    const orderDetail = findListed(sent, orders, this.isTakenFrom(sent));
    if (!orderDetail) return this.absenceOf(sent, orders);
    this.noteOwn(sent, orderDetail);
    return outcomeOf({ header: {}, data: { orderDetail } });
  }

  /** Who wants to change an order that has ended meanwhile comes too late, whether his change has arrived or not. */
  private absenceOf({ isCancelOrder, submission }: SentOrder, orders: readonly OrderRecord[]): SettledOutcome {
    const { CANCELLATION_NOT_ARRIVED, ORDER_NOT_ARRIVED } = this.texts;
    const changed = orders.find(({ clientOrderId }) => clientOrderId === submission?.changedOrderId);
    return finished.has(changed?.orderStatus)
      ? { kind: 'refused', reason: this.statusText(changed?.orderStatus) }
      : { kind: 'notSent', reason: isCancelOrder ? CANCELLATION_NOT_ARRIVED : ORDER_NOT_ARRIVED };
  }

  /**
   * Listens from now on, also for an answer that comes late. After some minutes only one that names the request counts:
   * any other tells of an order that was given since.
   */
  private answerTo(sent: SentOrder, formerId: string | undefined): Observable<SettledOutcome> {
    const answer = new ReplaySubject<SettledOutcome>(1);
    const end = this.clock.now() + TimeIntervals.FiveMinutes;
    merge(this.responseHandler.getOrderStatusStream(), this.responseHandler.getTradeResponseStream())
      .pipe(
        filter(({ header }) => header.clientRequestId !== undefined || this.clock.now() < end),
        filter(response => isAnswerTo(sent, response, this.isTakenFrom(sent))),
        tap(({ data, header }) => {
          const [order] = recordsOf([data['orderDetail']], isOrderRecord);
          if (order) this.noteOwn(sent, order);
          else if (!header.isUnsent) void this.orderListReload.show(); // the list holds what this refusal doesn't name
          // It is certain whose answer this was: nothing that is there by now can be the next order like it.
          if (header.clientRequestId !== undefined && !formerId) this.alike.delete(sent.generateKey());
        }),
        map(response => this.read(response, sent, formerId)),
        take(1),
        takeUntil(this.sessionEndService.ended),
      )
      .subscribe(answer);
    return answer;
  }

  /** An order that was sent again, and stood in the customer's list by then, has not been sent a second time. */
  private read(response: TradeResponse, sent: SentOrder, formerId: string | undefined): SettledOutcome {
    const { changedOrderId, knownOrderIds } = sent.submission ?? {};
    const isRepeated = !!formerId && !changedOrderId;
    const outcome = outcomeOf(response, isRepeated);
    const [order] = recordsOf([response.data['orderDetail']], isOrderRecord);
    const isKnown = isRepeated && !!order && !!knownOrderIds?.has(order.clientOrderId);
    if (outcome.kind !== 'accepted' || !isKnown) return outcome;
    this.dispatchOf(sent).missing.forget(sent.generateKey());
    return { kind: 'notSent', reason: this.texts.ORDER_ARRIVED_LATE };
  }

  private noteOwn({ submission }: SentOrder, { clientOrderId }: OrderRecord): void {
    this.ownOrders.set(submission?.clientRequestId, clientOrderId);
  }

  /**
   * An order that is sent again has its former id: it may find the order that the first message has brought. Of several
   * that wait, a record belongs to the one that it looks like most.
   */
  private isTakenFrom(sent: SentOrder): IsTaken {
    const own = this.ownOrders.get(sent.submission?.clientRequestId);
    return order => {
      const { clientOrderId } = order;
      const known = this.orderListDataStore.orderDetailList.get(clientOrderId);
      if (known && isRefusedChange(order, known)) return true;
      if (own) return own !== clientOrderId;
      const likeness = likenessOf(sent.toMessage() ?? {}, order);
      const isLiker = (key: string) => likenessOf(parseRecord(key) ?? {}, order) > likeness;
      return [...this.ownOrders.values()].includes(clientOrderId) || this.orders.missing.openKeys().some(isLiker);
    };
  }

  private conclude(sent: SentOrder, outcome: OrderOutcome): void {
    if (outcome.kind === 'accepted') {
      if (isExercise(sent)) this.exerciseRequests.note(sent);
      this.accepted.next(sent);
    }
    this.report(sent, outcome);
  }

  /** The message belongs to the order as it was sent: a later one about the same order takes its place. */
  private report(sent: SentOrder, outcome: OrderOutcome): void {
    const isUnexplained = outcome.kind === 'refused' && !outcome.reason && !isExercise(sent);
    const told = isUnexplained ? { ...outcome, reason: this.statusText(OrderStatus.REJECTED) } : outcome;
    this.messages.report(sent, told, { name: this.nameOf(sent), ...this.textsFor(sent), aim: aimOf(sent) });
  }

  private nameOf(sent: SentOrder): string {
    return describeOrder(sent, this.texts, this.priceHelperService);
  }

  private statusText(status: OrderStatus | undefined): string {
    return codeText(LocalizationKeyPrefix.OrderStatus, status, this.texts);
  }

  /** The order that an amendment changes, as it stands in the book. */
  private amendedOrder({ clientOrderId, isAmendOrder }: OrderEntity): OrderEntity | undefined {
    return isAmendOrder ? this.orderListDataStore.orderDetailList.get(clientOrderId ?? '') : undefined;
  }

  private textsFor(sent: SentOrder): OutcomeTexts {
    const { texts } = this;
    return isExercise(sent)
      ? {
          accepted: texts.EXERCISE_REQUESTED,
          refused: texts.EXERCISE_REFUSED,
          notSent: texts.MONEY_NOT_SENT,
          unknown: texts.MONEY_OUTCOME_UNKNOWN,
        }
      : {
          accepted: texts.ORDER_QUEUED_MSG,
          refused: texts.CREATE_ORDER_REJECTED,
          notSent: texts.NEW_ORDER_SYSTEM_ERROR_MSG,
          unknown: texts.ORDER_OUTCOME_UNKNOWN,
        };
  }
}

function subjectOf({ exchangeCode, securityAccountNumber, side, symbolCode }: OrderEntity): string {
  return generateKeyWithPipe(securityAccountNumber, exchangeCode, symbolCode, side);
}
