import { Injectable, inject } from '@angular/core';
import { Observable, filter, forkJoin, from, map, of, switchMap, take, timeout } from 'rxjs';
import { Channels, ResponseStatus } from '@protocol/codes/connections';
import { TradeMetaGroups } from '@protocol/trade/groups';
import { TradeRequests } from '@protocol/trade/requests';
import { TradeAuthResponseTypes } from '@protocol/trade/response-types';
import { TradeRestEndpoints } from '@protocol/trade/rest-endpoints';
import { TimeIntervals } from '@app/config/time-intervals';
import { TradeBackends } from '@app/constants/connections';
import { AuthStatus, AuthenticationResult } from '@app/core/session/auth-status';
import { TradeRefreshTokenService } from '@app/core/trade/trade-refresh-token.service';
import { TradeResponse, isResponse } from '@app/core/trade/trade-response';
import { BaseTradeAuthHandler } from './base-trade-auth-handler';
import { ServerLanguage } from './server-language.service';

const CATEGORY = 'TradeRestAuthHandlerService';
const LOGINS = [TradeRequests.Authentication, TradeRequests.AuthenticationLegacy, TradeRequests.SSOAuthentication];
/** In the order in which the back end expects them. */
const USER_REQUESTS = [
  [TradeRequests.RestUserDetailsInfo, TradeRestEndpoints.USER_DETAILS_INFO],
  [TradeRequests.RestUserConfigInfo, TradeRestEndpoints.USER_CONFIG_INFO],
  [TradeRequests.RestUserPriceInfo, TradeRestEndpoints.USER_PRICE_INFO],
  [TradeRequests.RestPriceToken, TradeRestEndpoints.PRICE_TOKEN],
  [TradeRequests.RestUserPortfolios, TradeRestEndpoints.USER_PORTFOLIOS],
] as const;

/** Logs in over the REST interface; a socket then carries everything that follows. */
@Injectable({ providedIn: 'root' })
export class TradeRestAuthHandlerService extends BaseTradeAuthHandler {
  /** The socket has been accepted during a login: later answers belong to a line that was lost. */
  tradeWSConnectedOnInitialLogin = false;

  protected readonly loginBackend = TradeBackends.RestAPIPost;
  protected readonly resumeType = TradeAuthResponseTypes.JwtWsConnection;

  private readonly serverLanguage = inject(ServerLanguage);
  private readonly tradeRefreshTokenService = inject(TradeRefreshTokenService);

  override handleReconnection(): void {
    void this.tradeRefreshTokenService.getAccessToken().then(token => {
      if (token !== null) this.sendSocketLogin();
    });
  }

  override clear(): void {
    this.tradeWSConnectedOnInitialLogin = false;
  }

  updateOnSuccessfulAuthStatus({ data }: Pick<TradeResponse, 'data'>): void {
    this.tradeRefreshTokenService.takeTokens(data);
    this.userState.isTradeAuthenticated = true;
    this.tradeSession.takeUser(data);
  }

  /** Takes the answer to the login of the socket; `isLogin` when it belongs to a login of the user. */
  handleTradeWSAuthUpdate({ header }: Pick<TradeResponse, 'header'>, isLogin: boolean): AuthenticationResult {
    if (header.responseStatus !== Number(ResponseStatus.Success)) {
      const message = `Trade Web Socket Authentication failed...! ${header.rejectReason ?? ''}`;
      this.loggerService.logError(message, CATEGORY);
      const reason = this.texts.TRADE_WS_CONN_FAILURE;
      return { authenticated: false, reason, status: AuthStatus.UnsuccessfulTradeWSAuth };
    }
    this.userState.setTadeValues({ SESN_ID: header.sessionId });
    this.loggerService.logInfo('Trade Web Socket Authentication Successful...!', CATEGORY);
    if (isLogin) this.tradeWSConnectedOnInitialLogin = true;
    this.dataService.confirmLogin(Channels.Trade);
    return this.succeeded();
  }

  /** Asks for everything about the user; without his details, portfolios and price token there is no session. */
  sendUserInfoRestRequests(): Observable<AuthenticationResult> {
    return forkJoin(USER_REQUESTS.map(request => this.askTwice(...request))).pipe(
      timeout({ first: TimeIntervals.TenSeconds, with: () => of([]) }),
      switchMap(answers => this.takeUserInfo(answers)),
    );
  }

  protected isInForce(): boolean {
    return this.userState.tradeRestApiEnabled;
  }

  protected loginAnswers(): Observable<TradeResponse> {
    return this.restAnswers(...LOGINS);
  }

  protected codeAnswers(): Observable<TradeResponse> {
    return this.restAnswers(TradeRequests.ValidateOTP);
  }

  protected enter(answer: TradeResponse): Observable<AuthenticationResult> {
    this.updateOnSuccessfulAuthStatus(answer);
    return this.authenticateSocket().pipe(
      switchMap(result => {
        if (!result.authenticated) return of(result);
        this.serverLanguage.updatePrefLanguage(answer);
        return this.sendUserInfoRestRequests();
      }),
    );
  }

  protected override takeResumeAnswer(response: TradeResponse): void {
    if (!this.tradeWSConnectedOnInitialLogin) return;
    const result = this.handleTradeWSAuthUpdate(response, false);
    if (!result.authenticated) {
      this.giveSessionUp(response.header.rejectReason ?? result.reason);
      return;
    }
    void this.tradeSession.resume();
    this.report(result);
  }

  private authenticateSocket(): Observable<AuthenticationResult> {
    return new Observable(subscriber => {
      const answers = this.tradeResponseHandler.getTradeResponseStream();
      const answer = answers
        .pipe(
          filter(response => isResponse(response, TradeMetaGroups.Authentication, this.resumeType)),
          take(1),
          map(response => this.handleTradeWSAuthUpdate(response, true)),
        )
        .subscribe(subscriber);
      this.sendSocketLogin();
      return answer;
    });
  }

  private sendSocketLogin(): void {
    this.tradeService.sendToTrade(TradeRequests.JwtWsConnection, TradeBackends.TRS);
  }

  private takeUserInfo(answers: readonly (TradeResponse | null)[]): Observable<AuthenticationResult> {
    const { AUTH_TIMED_OUT, TRADE_REST_CONN_FAILURE } = this.texts;
    const [details, , prices, token, portfolios] = answers;
    if (answers.length && !(details && portfolios)) {
      return of({ authenticated: false, reason: TRADE_REST_CONN_FAILURE, status: AuthStatus.ServerError });
    }
    if (!prices || !token) return of({ authenticated: false, reason: AUTH_TIMED_OUT, status: AuthStatus.NetworkError });
    for (const answer of answers) if (answer !== portfolios) this.tradeSession.takeUser(answer?.data ?? {});
    return from(this.tradeSession.open()).pipe(map(() => this.succeeded()));
  }

  /** Null when the request has failed twice. */
  private askTwice(...[request, path]: (typeof USER_REQUESTS)[number]): Observable<TradeResponse | null> {
    return this.ask(request, path).pipe(switchMap(answer => (answer ? of(answer) : this.ask(request, path))));
  }

  private ask(request: TradeRequests, path: TradeRestEndpoints): Observable<TradeResponse | null> {
    return new Observable(subscriber => {
      const { userId = '' } = this.userState.getTradeDetails();
      let found: TradeResponse | null = null;
      const answers = this.restAnswers(request).subscribe(answer => (found = answer));
      void this.tradeService.sendTradeGetRestRequest(request, { userId }, path).then(() => {
        subscriber.next(found);
        subscriber.complete();
      });
      return answers;
    });
  }

  private restAnswers(...requests: readonly TradeRequests[]): Observable<TradeResponse> {
    const isAnswer = ({ header }: TradeResponse) =>
      header.responseType !== undefined && requests.includes(header.responseType);
    return this.tradeService.getTradeRestResponseStream().pipe(filter(isAnswer));
  }
}
