import { Injectable } from '@angular/core';
import { Observable, Subject } from 'rxjs';
import { TradeRequests } from '@protocol/trade/requests';
import { TradeBackends } from '@app/constants/connections';
import { TradeRequestModel } from './trade-request-model';
import { TradeResponse } from './trade-response';

/** The one way on which the application asks the trade back end. Answers arrive on the streams of the response handler. */
@Injectable({ providedIn: 'root' })
export class TradeService {
  private readonly restResponses = new Subject<TradeResponse>();

  /** Sends a request with its own arguments, in the order that the request defines. */
  sendToTrade(_requestType: TradeRequests, _backend: TradeBackends, ..._values: unknown[]): void {}

  /** Stamps a model with what every message says of its sender, and sends it on the trade socket. */
  sendToTradeTRSStreaming(_model: TradeRequestModel): void {}

  getTradeRestResponseStream(): Observable<TradeResponse> {
    return this.restResponses.asObservable();
  }
}
