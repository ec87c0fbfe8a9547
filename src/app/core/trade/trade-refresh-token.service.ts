import { HttpBackend, HttpClient, HttpErrorResponse } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { Observable, firstValueFrom, retry, take, takeUntil, timer } from 'rxjs';
import { ResponseStatus } from '@protocol/codes/connections';
import { TradeMetaGroups } from '@protocol/trade/groups';
import { TradeAuthRequestTypes } from '@protocol/trade/message-types';
import { TradeRestEndpoints } from '@protocol/trade/rest-endpoints';
import { UserState } from '@auth/user-state';
import { TimeIntervals } from '@app/config/time-intervals';
import { ConfigService } from '../configuration/config.service';
import { BrowserNetwork } from '../connections/browser-network';
import { NotificationTypes } from '../events/notification-types';
import { NotificationService } from '../events/notification.service';
import { LoggerService } from '../logging/logger.service';
import { CLOCK } from '../platform/browser';
import { SessionEndService } from '../events/session-end.service';
import { httpFailure } from './http-failure';
import { stampSender } from './sender-stamp';
import { TradeProtocolParser } from './trade-protocol-parser';
import { TradeStreamingRequestHandler } from './trade-streaming-request-handler';

/** The four token fields of a REST login and of a renewal; times are seconds of life. */
export interface TradeTokens {
  readonly accessToken?: string;
  readonly accessTokenExpireTime?: number;
  readonly refreshToken?: string;
  readonly refreshTokenExpireTime?: number;
}

/** The part of its life after which a token is renewed. */
const RENEWED_AFTER = 0.8;
const MOST_NETWORK_FAILURES = 3;
/** Longer timers fire at once. */
const LONGEST_TIMER_MS = 2 ** 31 - 1;

/** Keeps the access token of the trade REST interface alive. */
@Injectable({ providedIn: 'root' })
export class TradeRefreshTokenService {
  private readonly clock = inject(CLOCK);
  private readonly configService = inject(ConfigService);
  /** Past the interceptor, which waits for the token that is asked for here. */
  private readonly httpClient = new HttpClient(inject(HttpBackend));
  private readonly loggerService = inject(LoggerService);
  private readonly network = inject(BrowserNetwork);
  private readonly notificationService = inject(NotificationService);
  private readonly sessionEndService = inject(SessionEndService);
  private readonly userState = UserState.getInstance();

  private readonly parser = new TradeProtocolParser(this.loggerService);
  private renewal: Promise<string | null> | undefined;
  private renewAtMs = Infinity;
  private renewalTimer: ReturnType<typeof setTimeout> | undefined;

  constructor() {
    this.sessionEndService.onEnd(() => {
      this.renewAfter(Infinity);
    });
  }

  /** To be called with the data of a successful REST login: writes the tokens into the session state. */
  takeTokens({ accessToken, accessTokenExpireTime, refreshToken, refreshTokenExpireTime }: TradeTokens): void {
    this.userState.accessToken = accessToken ?? null;
    this.userState.accessTokenExpiresIn = accessTokenExpireTime ?? null;
    this.userState.refreshToken = refreshToken ?? this.userState.refreshToken;
    this.userState.refreshTokenExpiresIn = refreshTokenExpireTime ?? this.userState.refreshTokenExpiresIn;
    const lifeMs = Number(accessTokenExpireTime) * TimeIntervals.OneSecond;
    this.renewAfter(lifeMs > 0 ? lifeMs * RENEWED_AFTER : Infinity);
  }

  /** A valid access token; waits for a renewal when one is due or under way. Null: there is none any more. */
  getAccessToken(): Promise<string | null> {
    const isDue = this.clock.now() >= this.renewAtMs;
    return this.renewal ?? (isDue ? this.renew() : Promise.resolve(this.userState.accessToken));
  }

  /** Gets a new access token now; all who ask meanwhile share the answer. */
  renew(): Promise<string | null> {
    this.renewal ??= this.requestTokens().finally(() => {
      this.renewal = undefined;
    });
    return this.renewal;
  }

  /** The clock decides when somebody asks: timers stand still while the device sleeps. */
  private renewAfter(delayMs: number): void {
    clearTimeout(this.renewalTimer);
    this.renewAtMs = this.clock.now() + delayMs;
    if (delayMs === Infinity) return;
    this.renewalTimer = setTimeout(() => void this.renew(), Math.min(delayMs, LONGEST_TIMER_MS));
  }

  private async requestTokens(): Promise<string | null> {
    const { refreshToken } = this.userState;
    if (refreshToken === null) return null;
    try {
      const body = await firstValueFrom(this.send(refreshToken), { defaultValue: undefined });
      if (body === undefined) return null; // the session has ended meanwhile
      this.takeTokens(this.readTokens(body));
      return this.userState.accessToken;
    } catch (error) {
      this.loggerService.logError(
        'The access token could not be renewed',
        'TradeRefreshTokenService',
        httpFailure(error),
      );
      this.userState.refreshToken = null; // whoever asks until the logout need not try again
      this.notificationService.notify(NotificationTypes.TradeRefreshTokenIssue, true);
      return null;
    }
  }

  private send(refreshToken: string): Observable<unknown> {
    const model = stampSender({
      messageGroup: TradeMetaGroups.Authentication,
      messageType: TradeAuthRequestTypes.RefreshAccessToken,
      refreshToken,
    });
    const { data } = TradeStreamingRequestHandler.getInstance().generateTradeRequest(model);
    const headers = { 'Content-Type': 'application/json; charset=utf-8', Authorization: `Bearer ${refreshToken}` };
    return this.httpClient
      .post<unknown>(`${this.configService.tradeRestApiUrl}/${TradeRestEndpoints.REFRESH_TOKEN}`, data, {
        headers,
        timeout: TimeIntervals.TenSeconds,
      })
      .pipe(retry({ delay: this.createRetryPolicy() }), takeUntil(this.sessionEndService.ended));
  }

  /** Failures of the network are repeated a few times; those without any network don't count. */
  private createRetryPolicy(): (error: unknown) => Observable<unknown> {
    let failures = 0;
    return error => {
      if (!isNetworkFailure(error)) throw error;
      if (!this.network.isOnline()) return this.network.returned.pipe(take(1));
      if (++failures === MOST_NETWORK_FAILURES) throw error;
      return timer(TimeIntervals.ThreeSeconds);
    };
  }

  private readTokens(body: unknown): TradeTokens {
    const { header, data } = this.parser.processAjaxTradeResponse(body);
    const isRenewed = header.responseStatus === Number(ResponseStatus.Success) && !!data['accessToken'];
    if (!isRenewed) throw new Error(header.rejectReason ?? 'The answer holds no access token');
    return data;
  }
}

/** Nothing came back, or only from something that stands before the back end. */
function isNetworkFailure(error: unknown): boolean {
  return error instanceof HttpErrorResponse ? error.status === 0 || error.status >= 500 : false;
}
