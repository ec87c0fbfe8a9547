import { Injectable, inject } from '@angular/core';
import { Observable, filter, from, map } from 'rxjs';
import { Channels } from '@protocol/codes/connections';
import { TradeMetaGroups } from '@protocol/trade/groups';
import { TradeRequests } from '@protocol/trade/requests';
import { TradeAuthResponseTypes } from '@protocol/trade/response-types';
import { TradeBackends } from '@app/constants/connections';
import { AuthenticationResult } from '@app/core/session/auth-status';
import { TradeResponse, isResponse } from '@app/core/trade/trade-response';
import { BaseTradeAuthHandler } from './base-trade-auth-handler';
import { ServerLanguage } from './server-language.service';

/** Logs in on the trade socket alone. */
@Injectable({ providedIn: 'root' })
export class TradeAuthHandlerService extends BaseTradeAuthHandler {
  protected readonly loginBackend = TradeBackends.TRS;
  protected readonly resumeType = TradeAuthResponseTypes.OptimizedReconnection;

  private readonly serverLanguage = inject(ServerLanguage);

  override handleReconnection(): void {
    this.tradeService.sendToTrade(TradeRequests.OptimizedReconnection, TradeBackends.TRS);
  }

  protected isInForce(): boolean {
    return !this.userState.tradeRestApiEnabled;
  }

  protected loginAnswers(): Observable<TradeResponse> {
    return this.answers(TradeAuthResponseTypes.AuthNormal);
  }

  protected codeAnswers(): Observable<TradeResponse> {
    return this.answers(TradeAuthResponseTypes.ValidateOTP, TradeAuthResponseTypes.TwoFactorAuthentication);
  }

  protected enter(answer: TradeResponse): Observable<AuthenticationResult> {
    const { sessionId } = answer.header;
    this.userState.isTradeAuthenticated = true;
    this.tradeSession.takeUser({ ...answer.data, SESN_ID: sessionId });
    this.dataService.confirmLogin(Channels.Trade);
    this.serverLanguage.updatePrefLanguage(answer);
    return from(this.tradeSession.open()).pipe(map(() => this.succeeded()));
  }

  private answers(...types: readonly TradeAuthResponseTypes[]): Observable<TradeResponse> {
    const isAnswer = (response: TradeResponse) =>
      types.some(type => isResponse(response, TradeMetaGroups.Authentication, type));
    return this.tradeResponseHandler.getTradeResponseStream().pipe(filter(isAnswer));
  }
}
