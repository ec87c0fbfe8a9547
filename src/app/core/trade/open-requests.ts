import { Injectable, inject } from '@angular/core';
import { timer } from 'rxjs';
import { OrderStatus } from '@protocol/codes/orders';
import { isRecord } from '@protocol/json';
import { TradeMetaGroups } from '@protocol/trade/groups';
import { isOrderRecord } from '@protocol/trade/record-guards';
import { OrderRecord } from '@protocol/trade/records';
import { answerTypeOf } from '@protocol/trade/request-messages';
import { FinanceResponseTypes } from '@protocol/trade/response-types';
import { TimeIntervals } from '@app/config/time-intervals';
import { SessionEndService } from '../events/session-end.service';
import { likenessOf } from './order-terms';
import { TradeRequestModel } from './trade-request-model';
import { TradeResponse, isRefusal } from './trade-response';

const moneyAnswers: ReadonlySet<number> = new Set([
  FinanceResponseTypes.CashTransfer,
  FinanceResponseTypes.Deposit,
  FinanceResponseTypes.Withdraw,
]);

type RequestKind = 'order' | 'other';

interface OpenRequest {
  /** What was ordered, without the trading password; empty for other requests. */
  readonly order: TradeRequestModel;
  readonly messageGroup: number;
  /** The type of the answer; none for orders, which may be refused under several types. */
  readonly messageType: number | undefined;
  readonly clientRequestId: string;
}

/**
 * Some back ends don't repeat the id of a request: an answer belongs then to the oldest request of its group and type
 * that still waits. Answers to orders are known by the order that they hold; only a refusal without an order is
 * identified here.
 */
@Injectable({ providedIn: 'root' })
export class OpenRequests {
  private readonly waiting = new Set<OpenRequest>();
  /**
   * A back end that repeats the id of one request repeats those of all requests of that kind: messages without are
   * news.
   */
  private readonly withIds = new Set<RequestKind>();

  constructor() {
    inject(SessionEndService).onEnd(() => {
      this.clear();
    });
  }

  note(message: TradeRequestModel): void {
    const { messageGroup = 0, messageType = 0, clientRequestId } = message;
    const kind = kindOf(messageGroup);
    if (!clientRequestId || this.withIds.has(kind)) return;
    const answerType = kind === 'order' ? undefined : answerTypeOf(messageGroup, messageType);
    const order = kind === 'order' ? { ...message, tradingPassword: undefined } : {};
    const request = { order, messageGroup, messageType: answerType, clientRequestId };
    this.forget(clientRequestId); // a request that is sent again still waits for one answer
    this.waiting.add(request);
    // By then nobody waits for the answer any more; that to a request for money, or to an order, still matters later.
    const { FifteenSeconds, FiveMinutes } = TimeIntervals;
    timer(movesMoney(request) ? FiveMinutes : FifteenSeconds).subscribe(() => this.waiting.delete(request));
  }

  /** What has become of the request is known: no answer is awaited any more. */
  forget(clientRequestId: string): void {
    for (const request of this.waiting) if (request.clientRequestId === clientRequestId) this.waiting.delete(request);
  }

  /** Another back end may answer from now on. */
  clear(): void {
    this.waiting.clear();
    this.withIds.clear();
  }

  /** Gives an answer the id of its request. */
  identify(response: TradeResponse): TradeResponse {
    const { header, data } = response;
    const kind = kindOf(header.messageGroup);
    if (header.clientRequestId !== undefined) this.withIds.add(kind);
    if (this.withIds.has(kind) || (kind === 'order' && !isBareRefusal(response))) return response;
    const [request, other] = [...this.waiting].filter(
      ({ order, messageGroup, messageType = header.messageType }) =>
        messageGroup === header.messageGroup && messageType === header.messageType && mayTellOf(order, response),
    );
    if (!request || (other && movesMoney(request))) return response;
    this.waiting.delete(request);
    return new TradeResponse({ header: { ...header, clientRequestId: request.clientRequestId }, data });
  }
}

function kindOf(messageGroup: number | undefined): RequestKind {
  return messageGroup === Number(TradeMetaGroups.Trading) ? 'order' : 'other';
}

/** A refused order may have no number; and its state alone may say that it was refused. */
function isBareRefusal({ data, header }: TradeResponse): boolean {
  const order = data['orderDetail'];
  const isRejected = isRecord(order) && order['orderStatus'] === OrderStatus.REJECTED;
  return (isRejected || isRefusal(header)) && !isOrderRecord(order);
}

/** A refusal may name the share that was ordered, also to a customer who has ordered it from another device. */
function mayTellOf(ordered: TradeRequestModel, { data }: TradeResponse): boolean {
  const { exchangeCode: exchange, orgClientOrderId } = ordered;
  // It need name neither the exchange nor the order that was to be changed.
  const order = { exchange, orgClientOrderId, ...(data['orderDetail'] ?? {}) } as Partial<OrderRecord>;
  return !order.symbol || !exchange || likenessOf(ordered, order) > 0;
}

/**
 * True also for orders. Where two such requests wait, a list has to tell: a wrong guess could have the customer pay
 * twice.
 */
function movesMoney({ messageGroup, messageType }: OpenRequest): boolean {
  return !messageType || (messageGroup === Number(TradeMetaGroups.Finance) && moneyAnswers.has(messageType));
}
