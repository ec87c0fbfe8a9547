import { Injectable, inject } from '@angular/core';
import { Observable, Subscription, catchError, filter, map, merge, of, take, timer } from 'rxjs';
import { TimeIntervals } from '@app/config/time-intervals';
import { UserSettings } from '@app/config/user-settings';
import { UserState } from '@auth/user-state';
import { Channels } from '@protocol/codes/connections';
import { DataService } from '../connections/data.service';
import { injectTexts } from '../localization/inject-texts';
import { LoggerService } from '../logging/logger.service';
import { AuthStatus, AuthenticationResult } from './auth-status';
import type { BaseAuthHandlerService } from './base-auth-handler.service';

const CATEGORY = 'AuthService';

export type TakeResult = (result: AuthenticationResult, channel: Channels) => void;

/** Runs the logins of the channels: one attempt at a time on each, within its time. */
@Injectable({ providedIn: 'root' })
export class ChannelLogins {
  readonly authHandlers = new Map<Channels, BaseAuthHandlerService>();

  private readonly dataService = inject(DataService);
  private readonly texts = injectTexts();
  private readonly loggerService = inject(LoggerService);
  private readonly userState = UserState.getInstance();
  private readonly authHandlerSub = new Map<Channels, Subscription>();

  /** `isReplaced` says that the old handler's user environment has been left, so nothing of it may stay. */
  register(channel: Channels, handler: BaseAuthHandlerService, isReplaced = false): void {
    if (isReplaced) this.authHandlers.get(channel)?.clear();
    this.authHandlers.set(channel, handler);
  }

  /** Starts an attempt in place of the one that runs. */
  start(channel: Channels, parameters: unknown, takeResult: TakeResult): void {
    const handler = this.authHandlers.get(channel);
    if (!handler) {
      const message = `Auth handler not found for channel: ${Channels[channel]}, Handler should register in Auth `;
      this.loggerService.logError(message, CATEGORY);
      return;
    }
    this.cancel(channel);
    handler.authTimeoutObs = this.timeOut(channel);
    const attempt = merge(handler.authenticateConnection(parameters), handler.authTimeoutObs).pipe(
      take(1),
      catchError((error: unknown) => {
        this.loggerService.logError(`The login on ${Channels[channel]} could not be sent`, CATEGORY, error);
        return of(this.networkError(channel));
      }),
    );
    this.authHandlerSub.set(
      channel,
      attempt.subscribe(result => {
        takeResult(result, channel);
      }),
    );
  }

  cancel(channel: Channels): void {
    this.authHandlerSub.get(channel)?.unsubscribe();
  }

  /** Cancels every attempt and forgets the user; the handlers stay for the next one. */
  clear(): void {
    for (const channel of this.authHandlerSub.keys()) this.cancel(channel);
    // A phone that reconnects comes back with the same user.
    if (this.userState.isNativeReconnection) return;
    for (const handler of this.authHandlers.values()) handler.clear();
  }

  networkError(channel: Channels): AuthenticationResult {
    const reason = this.texts.AUTH_TIMED_OUT;
    return { authenticated: false, reason, status: AuthStatus.NetworkError, channel };
  }

  /** While a phone reconnects, its own checks decide what happens to a channel that stays silent. */
  private timeOut(channel: Channels): Observable<AuthenticationResult> {
    const addressCount = this.dataService.connection(channel)?.urlCount ?? 1;
    const limitMs = Math.max(addressCount * TimeIntervals.ThreeSeconds, UserSettings.authenticationTimeout);
    return timer(limitMs).pipe(
      filter(() => !this.userState.isNativeReconnection),
      map(() => this.networkError(channel)),
    );
  }
}
