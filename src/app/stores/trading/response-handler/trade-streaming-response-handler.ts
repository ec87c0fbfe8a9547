import { Injectable, inject } from '@angular/core';
import { Observable, Subject, filter } from 'rxjs';
import { Channels } from '@protocol/codes/connections';
import { TradeRecord } from '@protocol/trade/data';
import { TradeMetaGroups } from '@protocol/trade/groups';
import { OrderDetailRequestKind } from '@app/constants/order-submission-types';
import { DataService } from '@app/core/connections/data.service';
import { LoggerService } from '@app/core/logging/logger.service';
import { KnownOrders } from '@app/core/trade/known-orders';
import { OpenRequests } from '@app/core/trade/open-requests';
import { internalError } from '@app/core/trade/order-submission';
import { TradeProtocolParser } from '@app/core/trade/trade-protocol-parser';
import { TradeResponse } from '@app/core/trade/trade-response';
import { TradeService } from '@app/core/trade/trade.service';
import { isLoginAnswer, isRequestAnswer, ticketAnswerKind } from './answer-kinds';
import { ResponseMatch, matches } from './response-match';

export type { ResponseMatch } from './response-match';

const ORDER_STATUS: ResponseMatch = { field: 'orderDetail' };

export type ModelUpdate = (response: TradeResponse) => void;

/** What the back end says of a request that it did not carry out. */
export interface TradeError {
  readonly messageGroup?: number | undefined;
  readonly messageType?: number | undefined;
  readonly rejectReason?: string | undefined;
  readonly errorCode?: number | undefined;
}

export interface RequestStatus {
  /** The type of the answer. */
  readonly type: number;
  readonly response: TradeResponse;
}

export interface OrderEntityAnswer {
  readonly type: OrderDetailRequestKind;
  readonly data: TradeRecord;
  /** As the ticket gave it with its request. */
  readonly clientRequestId?: string | undefined;
}

/**
 * Where the answers of the trade back end enter: each is written into the stores first and published then. The streams
 * don't replay, so whoever waits for an answer subscribes before he asks.
 */
@Injectable({ providedIn: 'root' })
export class TradeStreamingResponseHandler {
  private readonly dataService = inject(DataService);
  private readonly knownOrders = inject(KnownOrders);
  private readonly loggerService = inject(LoggerService);
  private readonly openRequests = inject(OpenRequests);
  private readonly tradeService = inject(TradeService);

  private readonly parser = new TradeProtocolParser(this.loggerService);
  private readonly updaters: { readonly match: ResponseMatch; readonly update: ModelUpdate }[] = [];
  private readonly tradeResponses = new Subject<TradeResponse>();
  private readonly orderStatuses = new Subject<TradeResponse>();
  private readonly errors = new Subject<TradeError>();

  readonly requestStatusStream$ = new Subject<RequestStatus>();
  readonly orderEntityStream$ = new Subject<OrderEntityAnswer>();

  constructor() {
    this.updateTradeResponseStream();
  }

  /** A store says which answers it takes; it must exist when the first of them arrives. */
  registerModelUpdater(match: ResponseMatch, update: ModelUpdate): void {
    this.updaters.push({ match, update });
  }

  getTradeResponseStream(): Observable<TradeResponse> {
    return this.tradeResponses.asObservable();
  }

  /** Answers and news about orders: their data holds an `orderDetail`. */
  getOrderStatusStream(): Observable<TradeResponse> {
    return this.orderStatuses.asObservable();
  }

  getTradeErrorResponseStream(): Observable<TradeError> {
    return this.errors.asObservable();
  }

  /** Reads a message of the trade socket; nothing when it can't be read, which is logged. */
  processTradeResponse(text: string): TradeResponse | undefined {
    return this.parser.processTradeResponse(text);
  }

  /** Writes an answer into the stores and tells those who wait for its kind. */
  updateTradeModel(response: TradeResponse): void {
    this.knownOrders.note(response.data);
    for (const { match, update } of this.updaters) if (matches(match, response)) this.run(update, response);
    this.feedSideStreams(response);
  }

  /** Tells whoever waits for the answer to an order that the order never left. */
  sendInternalError(exchange: string, symbol: string, clientRequestId?: string, reason?: string): void {
    this.orderStatuses.next(internalError(exchange, symbol, clientRequestId, reason));
  }

  private updateTradeResponseStream(): void {
    const restResponses = this.tradeService.getTradeRestResponseStream();
    restResponses.pipe(filter(response => !isLoginAnswer(response))).subscribe(response => {
      this.receive(response);
    });
    this.tradeService.getRefusedResponseStream().subscribe(response => {
      if (matches(ORDER_STATUS, response)) this.orderStatuses.next(response);
      else this.receive(response);
    });
    const messages = this.dataService.getResponseSteam().pipe(filter(({ channel }) => channel === Channels.Trade));
    messages.subscribe(({ data }) => {
      const response = this.processTradeResponse(data);
      const isPulse = response?.header.messageGroup === Number(TradeMetaGroups.System);
      if (response && !isPulse) this.receive(this.openRequests.identify(response));
    });
  }

  private receive(response: TradeResponse): void {
    this.updateTradeModel(response);
    this.tradeResponses.next(response);
  }

  /** A store that fails must not keep the answer from those who wait for it. */
  private run(update: ModelUpdate, response: TradeResponse): void {
    try {
      update(response);
    } catch (error) {
      const { messageGroup, messageType } = response.header;
      const message = `A store failed to take an answer of type ${messageGroup}/${messageType}`;
      this.loggerService.logError(message, 'TradeStreamingResponseHandler', error);
    }
  }

  private feedSideStreams(response: TradeResponse): void {
    const { header, data } = response;
    const { messageGroup, messageType = 0, rejectReason, errorCode, clientRequestId } = header;
    const ticketAnswer = ticketAnswerKind(response);
    if (matches(ORDER_STATUS, response)) this.orderStatuses.next(response);
    if (ticketAnswer) this.orderEntityStream$.next({ type: ticketAnswer, data, clientRequestId });
    if (isRequestAnswer(response)) this.requestStatusStream$.next({ type: messageType, response });
    if (errorCode) this.errors.next({ messageGroup, messageType, rejectReason, errorCode });
  }
}
