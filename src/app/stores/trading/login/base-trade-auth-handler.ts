import { inject } from '@angular/core';
import { Observable, catchError, filter, of, switchMap, take } from 'rxjs';
import { Channels, ResponseStatus } from '@protocol/codes/connections';
import { RequestResult } from '@protocol/codes/passwords';
import { TradeErrorCodes } from '@protocol/trade/error-codes';
import { TradeMetaGroups } from '@protocol/trade/groups';
import { TradeAuthResponseTypes } from '@protocol/trade/response-types';
import { UserState } from '@auth/user-state';
import { TradeBackends } from '@app/constants/connections';
import { ClientDeviceInfo } from '@app/core/device/client-device-info';
import { DynamicRouterDataService } from '@app/core/navigation/dynamic-router-data.service';
import { NewerVersion } from '@app/core/navigation/newer-version.service';
import { AuthStatus, AuthenticationResult } from '@app/core/session/auth-status';
import { BaseAuthHandlerService } from '@app/core/session/base-auth-handler.service';
import { LoginParameters } from '@app/core/session/login-parameters';
import { TradeResponse, isResponse } from '@app/core/trade/trade-response';
import { TradeService } from '@app/core/trade/trade.service';
import { TradeError, TradeStreamingResponseHandler } from '../response-handler/trade-streaming-response-handler';
import { TradeUserDataStore } from '../user/trade-user-data-store';
import { LoginRequests } from './login-requests.service';
import { loginResult } from './login-result';
import { TradeSession } from './trade-session.service';

const CATEGORY = 'TradeAuthHandlerService';

/** What both forms of the trade login share: how a session is asked for, confirmed with a code, resumed and ended. */
export abstract class BaseTradeAuthHandler extends BaseAuthHandlerService<LoginParameters> {
  protected readonly tradeResponseHandler = inject(TradeStreamingResponseHandler);
  protected readonly tradeService = inject(TradeService);
  protected readonly tradeSession = inject(TradeSession);
  protected readonly userState = UserState.getInstance();

  private readonly dynamicRouterDataService = inject(DynamicRouterDataService);
  private readonly loginRequests = inject(LoginRequests);
  private readonly newerVersion = inject(NewerVersion);
  private readonly tradeUserDataStore = inject(TradeUserDataStore);

  protected abstract readonly loginBackend: TradeBackends;
  /** The answer that tells whether the session is back after a lost line. */
  protected abstract readonly resumeType: TradeAuthResponseTypes;

  constructor() {
    super();
    this.subscibeForTradeResponseStream();
    this.observeErrorTradeReponses();
  }

  authenticateConnection(parameters: LoginParameters): Observable<AuthenticationResult> {
    if (this.userState.isTradeAuthenticated && this.dataService.isReady(Channels.Trade)) return of(this.succeeded());
    return this.askForSession(parameters).pipe(switchMap(answer => this.takeLoginAnswer(answer)));
  }

  /** Ends the session on this side, because the back end does not know it any more. */
  handleSessionExpire(reason = this.texts.SESSION_TIMEOUT_MSG): AuthenticationResult {
    this.loggerService.logInfo('Session Expire from trade side', CATEGORY);
    this.dynamicRouterDataService.routeData = { ...this.dynamicRouterDataService.routeData, reason };
    this.leave(reason);
    return { authenticated: false, reason, status: AuthStatus.Expire };
  }

  /** Both forms exist once a user has been in the demo environment; only one of them listens. */
  protected abstract isInForce(): boolean;
  protected abstract loginAnswers(): Observable<TradeResponse>;
  /** Answers to the code that the user was sent. */
  protected abstract codeAnswers(): Observable<TradeResponse>;
  /** Makes a session of an accepted login. */
  protected abstract enter(answer: TradeResponse): Observable<AuthenticationResult>;

  /** Some back ends don't say how it went unless it went wrong. */
  protected takeResumeAnswer({ header }: TradeResponse): void {
    if (header.responseStatus === Number(ResponseStatus.Fail)) {
      this.giveSessionUp(header.rejectReason);
    } else {
      this.dataService.confirmLogin(Channels.Trade);
      void this.tradeSession.resume();
    }
  }

  /** A phone holds what the login was given and logs in again; a browser keeps no password for that. */
  protected giveSessionUp(reason: string | undefined): void {
    if (ClientDeviceInfo.getInstance().isNativeApp) this.authService.reconnect();
    else this.report(this.handleSessionExpire(reason));
  }

  protected succeeded(): AuthenticationResult {
    return { authenticated: true, reason: '', status: AuthStatus.Success };
  }

  protected report(result: AuthenticationResult): void {
    this.authService.handleAuthUpdate(result, Channels.Trade);
  }

  private askForSession(parameters: LoginParameters): Observable<TradeResponse> {
    return new Observable(subscriber => {
      // The answer to an attempt that was given up may still come, and be about another user.
      const clientRequestId = crypto.randomUUID();
      const isAnswer = ({ header }: TradeResponse) => header.clientRequestId === clientRequestId;
      this.userState.clearSessionData();
      const answer = this.loginAnswers().pipe(filter(isAnswer), take(1)).subscribe(subscriber);
      const fail = (error: unknown) => {
        subscriber.error(error);
      };
      this.loginRequests.create(parameters).then(({ request, values }) => {
        if (subscriber.closed) return;
        this.tradeService.sendToTrade(request, this.loginBackend, { ...values, clientRequestId });
      }, fail);
      return answer;
    });
  }

  private takeLoginAnswer(answer: TradeResponse): Observable<AuthenticationResult> {
    const result = loginResult(answer);
    if (result.authenticated) return this.enter(answer).pipe(catchError(error => this.takeMissingPart(error)));
    this.tradeUserDataStore.updateCustomer(answer); // the page for new passwords asks there whose they are
    return of(result);
  }

  /** The login was accepted, but what the program loads for it can't be had. */
  private async takeMissingPart(error: unknown): Promise<AuthenticationResult> {
    this.loggerService.logError('A part of the program is missing', CATEGORY, error);
    await this.newerVersion.check(); // the login page offers it in place of this reason
    return { authenticated: false, reason: this.texts.NETWORK_ERROR, status: AuthStatus.NetworkError };
  }

  private subscibeForTradeResponseStream(): void {
    const isLoggedIn = () => this.userState.isAuthenticated;
    this.codeAnswers()
      .pipe(
        filter(() => this.isInForce() && !isLoggedIn()),
        switchMap(answer => this.takeLoginAnswer(answer)),
      )
      .subscribe(result => {
        this.report(result);
      });
    this.tradeResponseHandler
      .getTradeResponseStream()
      .pipe(filter(({ header }) => header.messageGroup === Number(TradeMetaGroups.Authentication) && this.isInForce()))
      .subscribe(response => {
        if (isLoggedIn()) this.takeSessionMessage(response);
        else this.takePasswordChange(response);
      });
  }

  private takeSessionMessage(response: TradeResponse): void {
    const { messageType } = response.header;
    if (messageType === this.resumeType) this.takeResumeAnswer(response);
    else if (messageType === TradeAuthResponseTypes.Logout) this.report(this.handleSessionExpire());
    else if (messageType === TradeAuthResponseTypes.TwoFactorAuthentication) this.takeSecondFactor(response);
  }

  /** The back end may ask for a code at any time; its answer to the code has the same type. */
  private takeSecondFactor(response: TradeResponse): void {
    const result = loginResult(response);
    this.loggerService.logInfo('Trade Connected after Two Factor Authentication', CATEGORY);
    if (!result.authenticated) this.report({ ...result, reason: 'Two factor authentication required' });
  }

  /** Whoever is logged in reads the outcome where he changed his password. */
  private takePasswordChange(response: TradeResponse): void {
    const isAnswer = isResponse(response, TradeMetaGroups.Authentication, TradeAuthResponseTypes.ChangePassword);
    if (!isAnswer || response.data['changePasswordStatus'] !== RequestResult.Success) return;
    const reason = this.texts.CHANGE_PWD_SUCCESSFUL;
    this.report({ authenticated: false, reason, status: AuthStatus.PasswordChange });
  }

  private observeErrorTradeReponses(): void {
    const errors = this.tradeResponseHandler.getTradeErrorResponseStream().pipe(filter(() => this.isInForce()));
    errors.subscribe(({ messageGroup, messageType, rejectReason, errorCode }: TradeError) => {
      const message = `Message Group: ${messageGroup} | Message Type: ${messageType} | ${rejectReason ?? ''}`;
      this.loggerService.logError(message, 'TradeServerError');
      // A refused resume is answered where the resume is.
      const isResume = messageGroup === Number(TradeMetaGroups.Authentication) && messageType === this.resumeType;
      const isEnded = errorCode === Number(TradeErrorCodes.SessionValidationFailed) && this.userState.isAuthenticated;
      if (isEnded && !isResume) this.leave(rejectReason ?? this.texts.SESSION_TIMEOUT_MSG);
    });
  }

  private leave(reason: string): void {
    this.userState.isTradeAuthenticated = false; // the session is over, so nothing can be saved any more
    void this.authService.logOut(reason);
  }
}
