import { Injectable } from '@angular/core';
import { Observable, Subject } from 'rxjs';
import { TradeRecord } from '@protocol/trade/data';
import { TradeMetaGroups } from '@protocol/trade/groups';
import { TradeRequests } from '@protocol/trade/requests';
import { TradeResponse } from '@app/core/trade/trade-response';
import { OrderDetailRequestKind } from '@app/constants/order-tickets';

/** Answers of these types of a group, or the REST answers to a request. */
export type ResponseMatch =
  { readonly group: TradeMetaGroups; readonly types: readonly number[] } | { readonly request: TradeRequests };

export type ModelUpdate = (response: TradeResponse) => void;

export interface TradeError {
  readonly messageGroup?: number;
  readonly messageType?: number;
  readonly rejectReason?: string;
  readonly errorCode?: number;
}

export interface RequestStatus {
  readonly type: number;
  readonly response: TradeResponse;
}

export interface OrderEntityAnswer {
  readonly type: OrderDetailRequestKind;
  readonly data: TradeRecord;
}

/** Where the answers of the trade back end enter: each is written into the stores first, then published. */
@Injectable({ providedIn: 'root' })
export class TradeStreamingResponseHandler {
  private readonly responses = new Subject<TradeResponse>();
  private readonly orderStatuses = new Subject<TradeResponse>();
  private readonly errors = new Subject<TradeError>();

  readonly requestStatusStream$ = new Subject<RequestStatus>();
  readonly orderEntityStream$ = new Subject<OrderEntityAnswer>();

  /** A store says which answers it takes; it must exist when the first of them arrives. */
  registerModelUpdater(_match: ResponseMatch, _update: ModelUpdate): void {}

  getTradeResponseStream(): Observable<TradeResponse> {
    return this.responses.asObservable();
  }

  /** Answers and pushes whose data holds an `orderDetail`. */
  getOrderStatusStream(): Observable<TradeResponse> {
    return this.orderStatuses.asObservable();
  }

  getTradeErrorResponseStream(): Observable<TradeError> {
    return this.errors.asObservable();
  }

  /** Tells whoever waits for the answer to an order that the order was never sent. */
  sendInternalError(_exchange: string, _symbol: string, _clientRequestId?: string): void {}
}
