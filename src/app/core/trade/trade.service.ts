import { HttpBackend, HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { Observable, Subject, firstValueFrom, takeUntil } from 'rxjs';
import { ResponseStatus } from '@protocol/codes/connections';
import { TradeMetaGroups } from '@protocol/trade/groups';
import { answerTypeOf } from '@protocol/trade/request-messages';
import { TradeRequests } from '@protocol/trade/requests';
import { TradeRestEndpoints } from '@protocol/trade/rest-endpoints';
import { TimeIntervals } from '@app/config/time-intervals';
import { TradeBackends } from '@app/constants/connections';
import { ConfigService } from '../configuration/config.service';
import { DataService } from '../connections/data.service';
import { injectTexts } from '../localization/inject-texts';
import { LocalizationService } from '../localization/localization.service';
import { LoggerService } from '../logging/logger.service';
import { SessionEndService } from '../events/session-end.service';
import { httpFailure } from './http-failure';
import { KnownOrders } from './known-orders';
import { OpenRequests } from './open-requests';
import { internalError } from './order-submission';
import { changedOrderOf } from './order-terms';
import { TradeRequestPopulater } from './request-populater/trade-request-populater';
import { requestModel } from './request-model';
import { InquiryRequests, TradeRequestValues } from './request-values';
import { RestLogin, restLogins, restQueries } from './rest-requests';
import { stampSender } from './sender-stamp';
import { TradeProtocolParser } from './trade-protocol-parser';
import { TradeRequestModel } from './trade-request-model';
import { TradeResponse } from './trade-response';
import { TradeRestResponseHandler } from './trade-rest-response-handler';
import { TradeStreamingRequestHandler } from './trade-streaming-request-handler';

const REST_OPTIONS = {
  headers: { 'Content-Type': 'application/json; charset=utf-8' },
  timeout: TimeIntervals.ThirtySeconds,
};

/** The one way to ask the trade back end anything. Its answers arrive on the streams of the response handler. */
@Injectable({ providedIn: 'root' })
export class TradeService {
  private readonly configService = inject(ConfigService);
  private readonly dataService = inject(DataService);
  private readonly httpClient = inject(HttpClient);
  /** Past the interceptors: whoever logs in has no token yet. */
  private readonly loginHttpClient = new HttpClient(inject(HttpBackend));
  private readonly knownOrders = inject(KnownOrders);
  private readonly openRequests = inject(OpenRequests);
  private readonly localizationService = inject(LocalizationService);
  private readonly texts = injectTexts();
  private readonly loggerService = inject(LoggerService);
  private readonly sessionEndService = inject(SessionEndService);
  private readonly tradeRequestPopulater = inject(TradeRequestPopulater);
  private readonly tradeRestResponseHandler = inject(TradeRestResponseHandler);

  private readonly parser = new TradeProtocolParser(this.loggerService);
  private readonly requestHandler = TradeStreamingRequestHandler.getInstance();
  private readonly restResponses = new Subject<TradeResponse>();
  private readonly refusedResponses = new Subject<TradeResponse>();

  /**
   * Sends a request with its own values, in the order that `TradeRequestValues` gives. An order gets its `submission`
   * here, by which its answer is known.
   */
  sendToTrade<R extends TradeRequests>(requestType: R, backend: TradeBackends, ...values: TradeRequestValues<R>): void;
  sendToTrade(requestType: TradeRequests, backend: TradeBackends, ...values: unknown[]): void {
    const query = restQueries[requestType];
    const login = backend === TradeBackends.RestAPIPost ? restLogins[requestType] : undefined;
    if (requestType === TradeRequests.OrderSubmit || requestType === TradeRequests.OptionOrderSubmit) {
      this.submitOrder(requestType, ...(values as TradeRequestValues<typeof requestType>));
    } else if (query) {
      void this.sendTradeGetRestRequest(requestType, { userId: String(values[0]) }, query);
    } else if (login) {
      void this.sendRestLogin(requestType, login, requestModel(requestType, values));
    } else {
      this.sendRequest(requestModel(requestType, values));
    }
  }

  /** Sends a request of the user who is logged in, whose answer carries the same id; without a line it is refused. */
  sendInquiry<R extends InquiryRequests>(
    requestType: R,
    clientRequestId: string,
    ...values: TradeRequestValues<R>
  ): void {
    this.sendRequest({ ...requestModel(requestType, values), clientRequestId, isAuthRequest: false }, true);
  }

  /** Sends a message on the trade socket. False: nothing was sent, and nothing waits for the line. */
  sendToTradeTRSStreaming(model: TradeRequestModel, mustNotWait = doesHarmLate(model)): boolean {
    const write = () => this.requestHandler.generateTradeRequest(this.stamp(model));
    const request = { ...write(), mustNotWait, rewrite: () => write().data };
    const isSent = this.dataService.sendToWs(request, model.isAuthRequest);
    if (isSent) this.openRequests.note(model);
    return isSent;
  }

  /** Asks for a part of the user's data; a request that fails has no answer. */
  async sendTradeGetRestRequest(
    requestType: TradeRequests,
    { userId }: { readonly userId: string },
    path: TradeRestEndpoints,
  ): Promise<void> {
    const address = `${this.restAddress(path)}?USR_ID=${encodeURIComponent(userId)}`;
    try {
      const answer = this.httpClient.get(address, REST_OPTIONS).pipe(takeUntil(this.sessionEndService.ended));
      const body = await firstValueFrom(answer, { defaultValue: undefined });
      if (body === undefined) return; // the user has left: his data must not reach the stores of the next one
      this.publish(new TradeResponse({ header: { responseType: requestType }, data: this.parser.convertBody(body) }));
    } catch (error) {
      this.loggerService.logWarning(`The request for ${path} failed`, 'TradeService', httpFailure(error));
    }
  }

  logOnEmptyTradeRestResponseData({ header, data }: TradeResponse): void {
    if (Object.keys(data).length) return;
    const { responseType, messageGroup, messageType } = header;
    const request = `for the request of Type: ${responseType}`;
    const message = `of MSG_GRP: ${messageGroup}, MSG_TYP: ${messageType}`;
    const origin = responseType === undefined ? message : request;
    this.loggerService.logWarning(`Empty data content in the response ${origin}`, 'TradeService');
  }

  /** Answers to REST requests; their header names the request as `responseType`. */
  getTradeRestResponseStream(): Observable<TradeResponse> {
    return this.restResponses.asObservable();
  }

  /** Answers made here, for requests that could not leave. */
  getRefusedResponseStream(): Observable<TradeResponse> {
    return this.refusedResponses.asObservable();
  }

  private submitOrder(
    requestType: TradeRequests.OrderSubmit | TradeRequests.OptionOrderSubmit,
    ...[order, tradingPassword, clientRequestId = crypto.randomUUID()]: TradeRequestValues<typeof requestType>
  ): void {
    const isOption = requestType === TradeRequests.OptionOrderSubmit;
    const model = this.tradeRequestPopulater[isOption ? 'populateOptionOrder' : 'populateOrder']({}, order);
    const changedOrderId = changedOrderOf(model ?? {});
    order.submission = { clientRequestId, changedOrderId, knownOrderIds: this.knownOrders.snapshot() };
    const password = tradingPassword ? { tradingPassword, isPasswordHashed: 1 } : {};
    if (model && this.sendToTradeTRSStreaming({ ...model, ...password, clientRequestId })) return;
    const reason = model && this.texts.TRADE_CONN_MISSING;
    this.refuse(internalError(order.exchangeCode ?? '', order.symbolCode ?? '', clientRequestId, reason));
  }

  private sendRequest(model: TradeRequestModel, mustNotWait = doesHarmLate(model)): void {
    const { messageGroup = 0, messageType = 0 } = model;
    const clientRequestId = model.clientRequestId ?? (mustNotWait ? crypto.randomUUID() : undefined);
    if (this.sendToTradeTRSStreaming({ ...model, clientRequestId }, mustNotWait)) return;
    const header = {
      messageGroup,
      messageType: answerTypeOf(messageGroup, messageType),
      clientRequestId,
      responseStatus: ResponseStatus.Fail,
      rejectReason: this.texts.TRADE_CONN_MISSING,
      isUnsent: true,
    };
    this.refuse(new TradeResponse({ header, data: {} }));
  }

  private async sendRestLogin(requestType: TradeRequests, login: RestLogin, model: TradeRequestModel): Promise<void> {
    const { path, messageType } = login;
    const { data } = this.requestHandler.generateTradeRequest(this.stamp({ ...model, messageType }));
    const request = firstValueFrom(this.loginHttpClient.post(this.restAddress(path), data, REST_OPTIONS));
    const response = await this.tradeRestResponseHandler.generateTradeResponse(request.then(body => ({ data: body })));
    const { header, data: answer } = response ?? this.loginFailure(model);
    const own = { clientRequestId: model.clientRequestId, responseType: requestType };
    this.publish(new TradeResponse({ header: { ...header, ...own }, data: answer }));
  }

  /** The user is told at once, and may try again. */
  private loginFailure({ clientRequestId }: TradeRequestModel): TradeResponse {
    const rejectReason = this.texts.TRADE_REST_CONN_FAILURE;
    return new TradeResponse({
      header: { clientRequestId, responseStatus: ResponseStatus.Fail, rejectReason },
      data: {},
    });
  }

  private stamp(model: TradeRequestModel): TradeRequestModel {
    return stampSender(model, this.localizationService.activeLanguageCode);
  }

  private restAddress(path: TradeRestEndpoints): string {
    return `${this.configService.tradeRestApiUrl}/${path}`;
  }

  private publish(response: TradeResponse): void {
    this.logOnEmptyTradeRestResponseData(response);
    this.restResponses.next(response);
  }

  /** Later, as any answer: its receiver may still be busy with sending. */
  private refuse(response: TradeResponse): void {
    queueMicrotask(() => {
      this.refusedResponses.next(response);
    });
  }
}

/** Orders and money must not leave when the user has long turned to something else. */
function doesHarmLate({ messageGroup }: TradeRequestModel): boolean {
  return messageGroup === TradeMetaGroups.Trading || messageGroup === TradeMetaGroups.Finance;
}
