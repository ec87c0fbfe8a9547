import { Injectable, inject } from '@angular/core';
import { Observable, ReplaySubject, filter, firstValueFrom, from, map, merge, take, takeUntil, tap, timer } from 'rxjs';
import { isOrderRecord, recordsOf } from '@protocol/trade/record-guards';
import { OrderRecord } from '@protocol/trade/records';
import { TradeRequests } from '@protocol/trade/requests';
import { TimeIntervals } from '@app/config/time-intervals';
import { TradeBackends } from '@app/constants/connections';
import { injectTexts } from '@app/core/localization/inject-texts';
import { SessionEndService } from '@app/core/session/session-end.service';
import { isAnswerTo } from '@app/core/trade/order-submission';
import { TradeService } from '@app/core/trade/trade.service';
import { PriceHelperService } from '../../market-data/price-helper/price-helper.service';
import { OptionOrderEntity } from '../orders/option-order-entity';
import { OrderEntity } from '../orders/order-entity';
import { TradeStreamingResponseHandler } from '../response-handler/trade-streaming-response-handler';
import { orderKey } from '../rules/duplicate-orders';
import { TradeHelperService } from '../trade-helper/trade-helper.service';
import { describeOrder } from './describe-order';
import { SentOrder, findListed } from './listed-order';
import { MissingRequests } from './missing-requests';
import { OrderListReload } from './order-list-reload.service';
import { OrderMessages, aimOf } from './order-messages';
import { OrderOutcome, SettledOutcome, outcomeOf } from './order-outcome';

/** An order under way, and what is needed to tell of it. */
interface Submission {
  readonly sent: SentOrder;
  /** For the customer. */
  readonly name: string;
  /** Under which the guard against repeated orders remembers it; none for one that it has stopped. */
  readonly key: string | undefined;
  /** What he knows of it already. */
  told?: OrderOutcome['kind'];
}

/**
 * Sends orders and tells the customer what became of each, whichever screens are still open by then. An order that
 * nobody has answered in time may have arrived: nothing more is sent until the list of orders has come anew and tells.
 */
@Injectable({ providedIn: 'root' })
export class OrderSubmissions {
  private readonly texts = injectTexts();
  private readonly messages = inject(OrderMessages);
  private readonly orderListReload = inject(OrderListReload);
  private readonly priceHelperService = inject(PriceHelperService);
  private readonly responseHandler = inject(TradeStreamingResponseHandler);
  private readonly sessionEndService = inject(SessionEndService);
  private readonly tradeHelperService = inject(TradeHelperService);
  private readonly tradeService = inject(TradeService);

  /** Orders at the brokerage whose submission is known: they answer for no other one. */
  private readonly matchedOrders = new Set<string>();
  /** Orders that were not in the list: one that a slow brokerage still holds counts once when it is sent again. */
  private readonly missing = new MissingRequests();
  /** An order with an unknown outcome may stand in the list that is on its way. */
  readonly awaitsOrderList = this.orderListReload.isAwaited;

  constructor() {
    this.sessionEndService.onEnd(() => {
      this.matchedOrders.clear();
      this.missing.clear();
    });
  }

  /**
   * Resolves with the answer, or after the time that it may take; with nothing when the customer has left. The order may
   * be changed once this has returned.
   */
  send(order: OrderEntity, passwordHash?: string): Promise<OrderOutcome | undefined> {
    const sent: SentOrder = order.copy();
    const isOption = sent instanceof OptionOrderEntity;
    const name = describeOrder(sent, this.texts, this.priceHelperService);
    const answer = this.answerTo(sent);
    const key = isOption ? sent.generateKey() : orderKey(sent);
    // Whoever cancels twice does no harm, and may have good reason to hurry.
    const isAdmitted = sent.isCancelOrder || this.tradeHelperService.admitOrder(sent, key);
    const submission: Submission = { sent, name, key: isAdmitted ? key : undefined };
    answer.subscribe(outcome => {
      this.conclude(submission, outcome);
    });
    if (isAdmitted) {
      this.messages.beginAttempt(aimOf(sent));
      const request = isOption ? TradeRequests.OptionOrderSubmit : TradeRequests.OrderSubmit;
      this.tradeService.sendToTrade(request, TradeBackends.TRS, sent, passwordHash, this.missing.take(key));
    }
    const silence = timer(TimeIntervals.OrderStatusUpdateWaitPeriod).pipe(map(() => this.lookUp(submission, answer)));
    return this.first<OrderOutcome>(merge(answer, silence));
  }

  /** The list of orders tells what nobody has answered, unless the answer comes after all. */
  private lookUp(submission: Submission, answer: Observable<SettledOutcome>): OrderOutcome {
    const listed = from(this.orderListReload.load()).pipe(
      filter(orders => orders !== undefined),
      map(orders => this.outcomeIn(orders, submission)),
      tap(outcome => {
        this.conclude(submission, outcome);
      }),
    );
    const outcome: OrderOutcome = { kind: 'unknown', settled: this.first(merge(answer, listed)) };
    this.conclude(submission, outcome);
    return outcome;
  }

  private outcomeIn(orders: readonly OrderRecord[], { key, sent }: Submission): SettledOutcome {
    const orderDetail = findListed(sent, orders, id => this.matchedOrders.has(id));
    if (!orderDetail) {
      if (key && sent.submission && !sent.isCancelOrder) this.missing.note(key, sent.submission.clientRequestId);
      return { kind: 'notSent', reason: this.texts.ORDER_NOT_ARRIVED };
    }
    this.matchedOrders.add(orderDetail.clientOrderId);
    return outcomeOf({ header: {}, data: { orderDetail } });
  }

  /** Listens from now on, also for an answer that comes late. */
  private answerTo(sent: SentOrder): Observable<SettledOutcome> {
    const answer = new ReplaySubject<SettledOutcome>(1);
    this.responseHandler
      .getOrderStatusStream()
      .pipe(
        filter(response => isAnswerTo(sent, response)),
        tap(({ data }) => {
          const [order] = recordsOf([data['orderDetail']], isOrderRecord);
          if (order) this.matchedOrders.add(order.clientOrderId);
        }),
        map(outcomeOf),
        take(1),
        takeUntil(this.sessionEndService.ended),
      )
      .subscribe(answer);
    return answer;
  }

  /** Nothing when the customer has left. */
  private first<T>(outcomes: Observable<T>): Promise<T | undefined> {
    const { ended } = this.sessionEndService;
    return firstValueFrom(outcomes.pipe(takeUntil(ended)), { defaultValue: undefined });
  }

  private conclude(submission: Submission, outcome: OrderOutcome): void {
    if (submission.told === outcome.kind) return; // the answer comes late, and the list has said the same
    submission.told = outcome.kind;
    if (outcome.kind === 'accepted' && submission.key) this.missing.take(submission.key);
    const isAbsent = outcome.kind === 'notSent' || outcome.kind === 'refused';
    if (isAbsent && submission.key) this.tradeHelperService.forgetOrder(submission.key);
    this.report(submission, outcome);
  }

  private report(submission: Submission, outcome: OrderOutcome): void {
    const { CREATE_ORDER_REJECTED, NEW_ORDER_SYSTEM_ERROR_MSG, ORDER_OUTCOME_UNKNOWN, ORDER_QUEUED_MSG } = this.texts;
    this.messages.report(submission, outcome, {
      name: submission.name,
      accepted: ORDER_QUEUED_MSG,
      refused: CREATE_ORDER_REJECTED,
      notSent: NEW_ORDER_SYSTEM_ERROR_MSG,
      unknown: ORDER_OUTCOME_UNKNOWN,
      aim: aimOf(submission.sent),
    });
  }
}
