import { Injectable, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import { BehaviorSubject, ReplaySubject, Subscription, filter, firstValueFrom, take } from 'rxjs';
import { UserState } from '@auth/user-state';
import { Channels, ResponseStatus } from '@protocol/codes/connections';
import { ConfigService } from '../configuration/config.service';
import { DataService } from '../connections/data.service';
import { DesktopBridgeMessage } from '../desktop/desktop-bridge-message';
import { DesktopBridgeService } from '../desktop/desktop-bridge.service';
import { ClientDeviceInfo } from '../device/client-device-info';
import { ConnectionFailure } from '../events/notification-payloads';
import { NotificationTypes } from '../events/notification-types';
import { NotificationService } from '../events/notification.service';
import { CommonHelperService } from '../formatting/common-helper.service';
import { injectTexts } from '../localization/inject-texts';
import { LoggerService } from '../logging/logger.service';
import { DynamicRouterDataService } from '../navigation/dynamic-router-data.service';
import { MobileRouteReuseStrategy } from '../navigation/mobile-route-reuse-strategy';
import { LOCATION } from '../platform/browser';
import { AuthStatus, AuthenticationResult } from './auth-status';
import type { BaseAuthHandlerService } from './base-auth-handler.service';
import { ChannelLogins } from './channel-logins.service';
import { FirstScreen } from './first-screen.service';
import { IdleLogout } from './idle-logout.service';
import { LoginParameters } from './login-parameters';
import { PhoneReconnection } from './phone-reconnection';
import { SessionClosing } from './session-closing.service';
import { UserPeers } from './user-peers.service';

const CATEGORY = 'AuthService';

/** Logs the user in on every channel, and out again. How the login of a channel goes, its handler knows. */
@Injectable({ providedIn: 'root' })
export class AuthService {
  /** Always holds the latest result. */
  readonly authenticationStatus = new BehaviorSubject<AuthenticationResult>({
    authenticated: false,
    reason: '',
    status: AuthStatus.Initiate,
    channel: Channels.Default,
  });
  /** State of the set-up with the payment partner; it ends with the session. */
  readonly pravoStatus$ = new BehaviorSubject<{ readonly status: AuthStatus | '' }>({ status: '' });
  /** True when a deep link with a login has opened the phone app. */
  readonly isDeepLinkSSO$ = new ReplaySubject<boolean>(1);

  /** The address to open after the next login. */
  redirectURL: string | null = null;
  /** Noted by the login page; it decides nothing. */
  isLoginButtonClicked = false;
  isFpSupported = false;
  isBiometricAuthEnabled = false;
  /** What the advisory back end has reported last. */
  responseStatus: ResponseStatus | undefined;
  widgetMode = false;

  private readonly channelLogins = inject(ChannelLogins);
  private readonly commonHelperService = inject(CommonHelperService);
  private readonly configService = inject(ConfigService);
  private readonly dataService = inject(DataService);
  private readonly dynamicRouterDataService = inject(DynamicRouterDataService);
  private readonly firstScreen = inject(FirstScreen);
  private readonly idleLogout = inject(IdleLogout);
  private readonly texts = injectTexts();
  private readonly location = inject(LOCATION);
  private readonly loggerService = inject(LoggerService);
  private readonly router = inject(Router);
  private readonly sessionClosing = inject(SessionClosing);
  private readonly userPeers = inject(UserPeers);
  private readonly userState = UserState.getInstance();

  private readonly applicationReady = new ReplaySubject<true>(1);
  /** Held on phones only, which log in again by themselves when they are in front again. */
  private heldParameters: LoginParameters | null = null;
  private waitingLogin = Subscription.EMPTY;
  private idleWatch = Subscription.EMPTY;
  private isLoggingOut = false;

  private readonly phoneReconnection = new PhoneReconnection(this.dataService, this.loggerService, {
    resumeTrade: () => this.resumeTrade(),
    authenticate: channels => {
      this.initiateChannelAuthentication(channels);
    },
    reconnect: () => {
      this.reconnect();
    },
  });

  constructor() {
    const notificationService = inject(NotificationService);
    notificationService.listenAlways(NotificationTypes.DataServiceDisconnect, key => {
      const reason = this.texts[key ?? ''] ?? key;
      if (reason) this.leaveAfterLoss(`Logout due to - ${reason}`, reason);
    });
    notificationService.listenAlways(NotificationTypes.FailedEstablishConnection, failure => {
      if (failure) this.handleConnectionFailure(failure);
    });
    notificationService.listenAlways(NotificationTypes.TradeRefreshTokenIssue, isIssue => {
      const { AUTH_TIMED_OUT } = this.texts;
      if (isIssue) this.leaveAfterLoss('Logout due to trade rest refresh token issue', AUTH_TIMED_OUT, 'logError');
    });
    const isHere = (owner: string) => this.userState.isAuthenticated && owner === this.userState.getDeviceOwner();
    this.userPeers.signOut.heard.pipe(filter(isHere), takeUntilDestroyed()).subscribe(() => {
      void this.logOut();
    });
    this.userPeers.search.heard.pipe(filter(isHere), takeUntilDestroyed()).subscribe(owner => {
      this.userPeers.presence.tell(owner);
    });
    inject(DesktopBridgeService).on(message => {
      const isTimeout = message === String(DesktopBridgeMessage.SESSION_TIMEOUT);
      if (isTimeout) this.leaveAfterLoss('Logout due to the desktop wrapper', this.sessionTimeoutText());
    });
  }

  get reconnectAttempts(): number {
    return this.phoneReconnection.reconnectAttempts;
  }

  /** With `isReplaced` the channel's former handler forgets its user. */
  register(channel: Channels, handler: BaseAuthHandlerService, isReplaced = false): void {
    this.channelLogins.register(channel, handler, isReplaced);
  }

  /** To be called once the connections are known: logins that were asked for earlier start now. */
  noteApplicationReady(): void {
    this.applicationReady.next(true);
  }

  async whenApplicationReady(): Promise<void> {
    await firstValueFrom(this.applicationReady);
  }

  /** Starts a login. How it went, `authenticationStatus` tells. */
  authenticate(parameters: LoginParameters): void {
    if (parameters.userName !== undefined) {
      this.userState.forgetPartnerLogin();
      this.userState.username = parameters.userName;
    }
    if (ClientDeviceInfo.getInstance().isNativeApp) this.heldParameters = parameters;
    this.waitingLogin.unsubscribe();
    this.waitingLogin = this.applicationReady.pipe(take(1)).subscribe(() => {
      this.initiateChannelAuthentication([Channels.Trade], parameters);
    });
  }

  initiateChannelAuthentication(channels: readonly Channels[], parameters?: LoginParameters): void {
    for (const channel of channels) {
      this.channelLogins.start(channel, parameters, result => {
        this.handleAuthUpdate(result, channel);
      });
    }
  }

  handleAuthUpdate(result: AuthenticationResult | undefined, channel: Channels): void {
    if (!result) return;
    if (channel === Channels.Trade && result.status === AuthStatus.Success) this.enter();
    else this.handleUnsuccessfulAuthStatus(result, channel);
    this.authenticationStatus.next({ ...result, channel });
  }

  /**
   * The login page answers a failure. What is to be cleared away is a session that began and could not be completed, and
   * a phone that tried to come back by itself.
   */
  handleUnsuccessfulAuthStatus({ authenticated, reason }: AuthenticationResult, channel: Channels): void {
    if (authenticated || channel !== Channels.Trade) return;
    const { isAuthenticated, isTradeAuthenticated, isNativeReconnection } = this.userState;
    if (!isNativeReconnection && (isAuthenticated || !isTradeAuthenticated)) return;
    this.userState.isNativeReconnection = false;
    this.userState.isTradeAuthenticated = false;
    void this.logOut(reason);
  }

  /** Leaves the login page for where the user wanted to go. */
  async redirectUserAfterLogin(): Promise<void> {
    if (!this.firstScreen.isDue()) return;
    const { redirectURL } = this;
    this.redirectURL = null;
    await this.userState.loadDefaultSymbol();
    if (this.userState.isAuthenticated) this.firstScreen.open(redirectURL);
  }

  startIdleTimer(): void {
    this.idleWatch.unsubscribe();
    this.idleWatch = this.idleLogout.whenIdle().subscribe(idleMs => {
      if (!this.userState.isAuthenticated) return;
      this.loggerService.logInfo(`Idle timeout: ${idleMs / 60_000} minutes reached will log out!!`, CATEGORY);
      void this.logOut(this.texts.IDLE_TIMEOUT_REACHED);
    });
  }

  /** Whether his other pages end with this one when he signs out. */
  async endsOtherPages(): Promise<boolean> {
    const owner = this.userState.getDeviceOwner();
    return !!owner && this.userPeers.hasOthers(owner);
  }

  /** The user leaves, and with this page all others of this browser on which he is logged in. */
  async signOut(): Promise<void> {
    const owner = this.userState.getDeviceOwner();
    if (owner) this.userPeers.signOut.tell(owner);
    await this.logOut();
  }

  /** Ends the session of this page and shows the reason on the login page. */
  async logOut(reason?: string): Promise<void> {
    if (this.isLoggingOut) return;
    this.isLoggingOut = true;
    try {
      const isLive = this.userState.isAuthenticated && this.userState.isTradeAuthenticated;
      if (isLive) await this.sessionClosing.saveLastChanges();
      this.userState.accessToken = null;
      const wayBack = this.userState.isSSORedirector ? await this.sessionClosing.findWayBack() : null;
      if (wayBack?.status === 0) this.prepareLogout(wayBack.reason);
      else this.prepareLogout(reason, wayBack?.url);
    } finally {
      this.isLoggingOut = false;
    }
  }

  prepareLogout(reason?: string, url?: string): void {
    const { isNativeReconnection } = this.userState;
    this.sessionClosing.forgetUser();
    this.clearHandlers();
    this.dataService.disconnectAll();
    if (isNativeReconnection) void this.router.navigate(['login', 'loading']);
    else this.routeToLogin(reason);
    this.sessionClosing.tellSurroundings();
    this.pravoStatus$.next({ status: AuthStatus.PravoInquirePollExpire });
    if (url) this.location.assign(url);
  }

  routeToLogin(reason?: string): void {
    const { routeData } = this.dynamicRouterDataService;
    const childPath = this.isBiometricAuthEnabled ? 'biometric' : '';
    if (childPath) this.dynamicRouterDataService.routeData = { ...routeData, isRetry: true, childPath };
    else if (routeData) this.dynamicRouterDataService.routeData = { ...routeData, childPath };
    void this.showLoginPage(childPath);
    this.authenticationStatus.next({
      authenticated: false,
      status: AuthStatus.LogOut,
      reason: reason ?? this.texts.LOGGED_OUT_SUCCESSFULLY,
    });
  }

  /** Cancels running logins and forgets what belongs to the user; the handlers stay registered. */
  clearHandlers(): void {
    this.waitingLogin.unsubscribe();
    this.idleWatch.unsubscribe();
    this.phoneReconnection.stop();
    this.channelLogins.clear();
    if (this.userState.isNativeReconnection) return;
    this.heldParameters = null;
    this.isLoginButtonClicked = false;
  }

  /** With the old one a phone would lock its user out when it comes back to the front. */
  takeNewPassword(password: string): void {
    if (this.heldParameters?.password) this.heldParameters = { ...this.heldParameters, password };
  }

  /** To be called when the phone app is in front again. */
  reconnectMobile(parameters?: LoginParameters): void {
    this.heldParameters = parameters ?? this.heldParameters;
    this.phoneReconnection.resume();
  }

  /** The same in the REST form of the trade back end. */
  reconnectMobileRest(parameters?: LoginParameters): void {
    this.heldParameters = parameters ?? this.heldParameters;
    this.phoneReconnection.resumeRest();
  }

  /** Logs in anew with what the last login was given; without it the user has to do so himself. */
  reconnect(parameters = this.heldParameters): void {
    if (parameters) {
      this.initiateChannelAuthentication([Channels.Trade], parameters);
    } else {
      this.userState.isNativeReconnection = false;
      this.leaveAfterLoss('Logout due to missing credentials', this.sessionTimeoutText());
    }
  }

  handleDeepLinkSSOUpdate(isDeepLinkSSO: boolean): void {
    this.isDeepLinkSSO$.next(isDeepLinkSSO);
  }

  private enter(): void {
    const isNewLogin = !this.userState.isAuthenticated;
    this.userState.isAuthenticated = true;
    this.userState.isNativeReconnection = false;
    this.userState.fromBackgroundReconnection = false;
    void this.redirectUserAfterLogin();
    // A line that comes and goes must not keep an idle user logged in.
    if (isNewLogin) this.startIdleTimer();
    this.initiateChannelAuthentication([Channels.Price, Channels.PriceMeta]);
  }

  private resumeTrade(): boolean {
    const handler = this.channelLogins.authHandlers.get(Channels.Trade);
    handler?.handleReconnection(this.heldParameters);
    return !!handler;
  }

  private async showLoginPage(childPath: string): Promise<void> {
    const { redirectUrl } = this.configService;
    if (redirectUrl) {
      this.location.assign(redirectUrl);
      return;
    }
    await this.router.navigate(childPath ? ['login', childPath] : ['login']);
    MobileRouteReuseStrategy.deactivateOutlets(); // leaving a page keeps it, so this comes last
  }

  private handleConnectionFailure({ channel, mobileDisconnect }: ConnectionFailure): void {
    if (channel === Channels.Trade) {
      this.channelLogins.cancel(channel);
      if (mobileDisconnect) this.leavePhoneReconnection();
      else this.handleAuthUpdate(this.channelLogins.networkError(channel), channel);
    } else if (this.dataService.connection(channel)?.mayRetry) {
      this.initiateChannelAuthentication([channel]);
    } else {
      const reason = this.commonHelperService.getChannelConnectionErrorMessage(channel);
      this.leaveAfterLoss('Logout due to FailedEstablishConnection', reason);
    }
  }

  private leavePhoneReconnection(): void {
    this.userState.isNativeReconnection = false;
    this.loggerService.logDebug('Logout due to FailedEstablishConnection', CATEGORY);
    void this.logOut(this.texts.NETWORK_ERROR);
  }

  /** Nothing can be saved any more. Without a login there is nothing to leave. */
  private leaveAfterLoss(message: string, reason: string, level: 'logDebug' | 'logError' = 'logDebug'): void {
    if (!this.userState.isAuthenticated) return;
    this.loggerService[level](message, CATEGORY);
    this.userState.isTradeAuthenticated = false;
    void this.logOut(reason);
  }

  private sessionTimeoutText(): string {
    return this.texts.SESSION_TIMEOUT_MSG;
  }
}
