import { Injectable, computed, inject, signal } from '@angular/core';
import { Observable, ReplaySubject, filter, firstValueFrom, map, merge, take, takeUntil, timer } from 'rxjs';
import { TradeMetaGroups } from '@protocol/trade/groups';
import { TradeRequests } from '@protocol/trade/requests';
import { TradingInquiryResponseTypes } from '@protocol/trade/response-types';
import { TimeIntervals } from '@app/config/time-intervals';
import { TradeBackends } from '@app/constants/connections';
import { SnackBarPanelClass } from '@app/core/events/notification-payloads';
import { NotificationService } from '@app/core/events/notification.service';
import { LocalizationService } from '@app/core/localization/localization.service';
import { CLOCK } from '@app/core/platform/browser';
import { SessionEndService } from '@app/core/session/session-end.service';
import { SubmittedOrder, isAnswerTo } from '@app/core/trade/order-submission';
import { TradeService } from '@app/core/trade/trade.service';
import { TradeResponse, isResponse } from '@app/core/trade/trade-response';
import { PriceHelperService } from '../../market-data/price-helper/price-helper.service';
import { OptionOrderEntity } from '../orders/option-order-entity';
import { OrderEntity } from '../orders/order-entity';
import { TradeStreamingResponseHandler } from '../response-handler/trade-streaming-response-handler';
import { orderKey } from '../rules/duplicate-orders';
import { TradeHelperService } from '../trade-helper/trade-helper.service';
import { TradeUserDataStore } from '../user/trade-user-data-store';
import { describeOrder } from './describe-order';
import { OrderMessages } from './order-messages';
import { OrderOutcome, outcomeOf } from './order-outcome';

const { Infinite, OrderStatusUpdateWaitPeriod, SnakBarTimeout, TenSeconds } = TimeIntervals;
const UNKNOWN: OrderOutcome = { kind: 'unknown' };

/**
 * Sends orders and tells the customer what became of each, whichever screens are still open by then. An order that
 * nobody has answered in time may have arrived: nothing more is sent until the list of orders has come anew.
 */
@Injectable({ providedIn: 'root' })
export class OrderSubmissions {
  private readonly localizationService = inject(LocalizationService);
  private readonly priceHelperService = inject(PriceHelperService);
  private readonly responseHandler = inject(TradeStreamingResponseHandler);
  private readonly sessionEndService = inject(SessionEndService);
  private readonly tradeHelperService = inject(TradeHelperService);
  private readonly tradeService = inject(TradeService);
  private readonly tradeUserDataStore = inject(TradeUserDataStore);

  private readonly messages = new OrderMessages(inject(NotificationService), inject(CLOCK));
  private readonly reloads = signal(0);
  /** An order with an unknown outcome may stand in the list that is on its way. */
  readonly awaitsOrderList = computed(() => this.reloads() > 0);

  constructor() {
    this.sessionEndService.onEnd(() => {
      this.reloads.set(0);
      this.messages.forget();
    });
  }

  /**
   * Resolves with the answer, or after the time that it may take; with nothing when the customer has left. The order may
   * be changed once this has returned.
   */
  async send(order: OrderEntity, passwordHash?: string): Promise<OrderOutcome | undefined> {
    const sent = order.copy();
    const isOption = sent instanceof OptionOrderEntity;
    const name = describeOrder(sent, this.localizationService.language, this.priceHelperService);
    const answer = this.answerTo(sent);
    const key = isOption ? sent.generateKey() : orderKey(sent);
    // Whoever cancels twice does no harm, and may have good reason to hurry.
    if (sent.isCancelOrder || this.tradeHelperService.admitOrder(sent, key)) {
      const request = isOption ? TradeRequests.OptionOrderSubmit : TradeRequests.OrderSubmit;
      this.tradeService.sendToTrade(request, TradeBackends.TRS, sent, passwordHash);
    }
    const inTime = merge(answer, timer(OrderStatusUpdateWaitPeriod).pipe(map(() => UNKNOWN)));
    const ended = this.sessionEndService.ended;
    const outcome = await firstValueFrom(inTime.pipe(takeUntil(ended)), { defaultValue: undefined });
    if (!outcome) return undefined;
    this.report(outcome, name);
    if (outcome.kind === 'unknown') {
      this.reloadOrders();
      answer.subscribe(late => {
        this.report(late, name);
      });
    }
    return outcome;
  }

  /** Asks for the list again until it comes. */
  reloadOrders(): void {
    const { ended } = this.sessionEndService;
    const list = this.responseHandler.getTradeResponseStream().pipe(filter(isOrderList), take(1));
    this.reloads.update(count => count + 1);
    timer(0, OrderStatusUpdateWaitPeriod)
      .pipe(takeUntil(merge(list, ended)))
      .subscribe({
        next: () => {
          const accounts = this.tradeUserDataStore.getSecurityAccountList();
          this.tradeService.sendToTrade(TradeRequests.OrderListV3, TradeBackends.TRS, accounts);
        },
        complete: () => {
          this.reloads.update(count => Math.max(count - 1, 0));
        },
      });
  }

  /** Listens from now on, also for an answer that comes late. */
  private answerTo(sent: SubmittedOrder): Observable<OrderOutcome> {
    const answer = new ReplaySubject<OrderOutcome>(1);
    this.responseHandler
      .getOrderStatusStream()
      .pipe(
        filter(response => isAnswerTo(sent, response)),
        map(outcomeOf),
        take(1),
        takeUntil(this.sessionEndService.ended),
      )
      .subscribe(outcome => {
        answer.next(outcome);
        answer.complete();
      });
    return answer;
  }

  private report(outcome: OrderOutcome, name: string): void {
    const { CREATE_ORDER_REJECTED, NEW_ORDER_SYSTEM_ERROR_MSG, ORDER_OUTCOME_UNKNOWN, ORDER_QUEUED_MSG } =
      this.localizationService.language;
    const tell = (text: string, ...rest: [SnackBarPanelClass, number]) => {
      this.messages.tell(text.replace('|ORDER|', name), ...rest);
    };
    switch (outcome.kind) {
      case 'accepted':
        tell(ORDER_QUEUED_MSG, 'snack-success', SnakBarTimeout);
        break;
      case 'refused':
        tell(`${CREATE_ORDER_REJECTED} ${outcome.reason}`, 'snack-fail', TenSeconds);
        break;
      case 'notSent':
        tell(outcome.reason ?? NEW_ORDER_SYSTEM_ERROR_MSG, 'snack-fail', TenSeconds);
        break;
      case 'unknown':
        tell(ORDER_OUTCOME_UNKNOWN, 'snack-warning', Infinite);
    }
  }
}

function isOrderList(response: TradeResponse): boolean {
  return isResponse(response, TradeMetaGroups.TradingInquiry, TradingInquiryResponseTypes.OrderList);
}
