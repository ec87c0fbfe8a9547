import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Router, provideRouter } from '@angular/router';
import { EMPTY, NEVER, Observable, Subject, of } from 'rxjs';
import { WidgetTypes } from '@app/config/views/widget-types';
import { UserState } from '@auth/user-state';
import { Channels } from '@protocol/codes/connections';
import { CacheService } from '../cache/cache.service';
import { ConfigService } from '../configuration/config.service';
import { DataService } from '../connections/data.service';
import { ClientDeviceInfo } from '../device/client-device-info';
import { NotificationTypes } from '../events/notification-types';
import { NotificationService } from '../events/notification.service';
import { CommonHelperService } from '../formatting/common-helper.service';
import { LocalizationService } from '../localization/localization.service';
import { NavigationService } from '../navigation/navigation.service';
import { CONSOLE, LOCATION } from '../platform/browser';
import { fakeConsole } from '../platform/testing';
import { PreferenceService } from '../preferences/preference.service';
import { AuthStatus, AuthenticationResult } from './auth-status';
import { AuthService } from './auth.service';
import { BaseAuthHandlerService } from './base-auth-handler.service';
import { LoginParameters } from './login-parameters';
import { SessionEndService } from '../events/session-end.service';
import { UserPeers } from './user-peers.service';

@Component({ template: '' })
class Page {}

/** Every text is its own key. */
const language = new Proxy({}, { get: (_, key) => key });
const success: AuthenticationResult = { authenticated: true, reason: '', status: AuthStatus.Success };
const refusal: AuthenticationResult = { authenticated: false, reason: 'No', status: AuthStatus.ServerError };

describe('AuthService', () => {
  const userState = UserState.getInstance();
  const console = fakeConsole();
  /** What happened, in order. */
  let log: string[];
  let answers: Partial<Record<Channels, Observable<AuthenticationResult>>>;
  let connections: Partial<Record<Channels, { urlCount: number; mayRetry: boolean }>>;
  let lastSave: Promise<void>;
  let wayBack: object | null;
  let idleChoice: number;
  let auth: AuthService;

  function handlerOf(channel: Channels): BaseAuthHandlerService {
    return {
      authenticateConnection: () => {
        log.push(`login ${Channels[channel]}`);
        return answers[channel] ?? NEVER;
      },
      handleReconnection: () => log.push('resume'),
      clear: () => log.push(`clear ${Channels[channel]}`),
    } as unknown as BaseAuthHandlerService;
  }

  /** Ends with the page that the login leads to. */
  async function login(parameters: LoginParameters = { userName: 'a', password: 'b' }): Promise<void> {
    answers[Channels.Trade] = of(success);
    userState.isTradeAuthenticated = true;
    auth.authenticate(parameters);
    await vi.advanceTimersByTimeAsync(0);
  }

  const latest = () => auth.authenticationStatus.value;

  beforeEach(async () => {
    vi.useFakeTimers();
    log = [];
    answers = {};
    connections = {};
    lastSave = Promise.resolve();
    wayBack = null;
    idleChoice = 0;
    TestBed.configureTestingModule({
      providers: [
        provideRouter([{ path: '**', component: Page }]),
        { provide: CONSOLE, useValue: console },
        {
          provide: CacheService,
          useValue: { find: () => Promise.resolve(idleChoice), put: () => Promise.resolve(true) },
        },
        { provide: ConfigService, useValue: { redirectUrl: '', configObj: {} } },
        {
          provide: DataService,
          useValue: {
            connection: (channel: Channels) => connections[channel],
            disconnectAll: () => log.push('disconnect'),
            unsubscribeWsConnections: (channels: Channels[], keep = false) =>
              log.push(`close ${channels.join()} ${keep}`),
            checkAllConnectionsConnectedState: () => false,
            loggedIn$: EMPTY,
          },
        },
        { provide: LocalizationService, useValue: { language, overrideServerLanguage: true } },
        {
          provide: LOCATION,
          useValue: { origin: 'https://v.example', assign: (url: string) => log.push(`open ${url}`) },
        },
        {
          provide: CommonHelperService,
          useValue: {
            getDefaultWidget: () => WidgetTypes.WorkspaceDefault,
            doesRedirectAllowed: (url: string) => url.startsWith('/secure'),
            getChannelConnectionErrorMessage: (channel: Channels) => `no ${Channels[channel]}`,
          },
        },
        {
          provide: NavigationService,
          useValue: {
            navigateToRootView: (id: string) => log.push(`view ${id}`),
            navigateUsingSSORedirector: () => Promise.resolve(wayBack),
          },
        },
        {
          provide: PreferenceService,
          useValue: {
            saveNow: () => {
              log.push('save');
              return lastSave;
            },
          },
        },
      ],
    });
    auth = TestBed.inject(AuthService);
    for (const channel of [Channels.Trade, Channels.Price, Channels.PriceMeta])
      auth.register(channel, handlerOf(channel));
    auth.noteApplicationReady();
    await TestBed.inject(Router).navigateByUrl('/login');
  });

  afterEach(() => {
    userState.isNativeReconnection = false;
    userState.clearInstance(true);
    ClientDeviceInfo.getInstance().isNativeApp = false;
    vi.useRealTimers();
  });

  describe('logging in', () => {
    it('leaves the login page and goes on with the price channels, which decide nothing themselves', async () => {
      answers[Channels.Price] = of(success);
      await login();
      expect(userState.isAuthenticated).toBe(true);
      expect(log).toEqual(['login Trade', 'login Price', 'login PriceMeta', 'view workspaceDefault']);
    });

    const byName = { userName: 'a', password: 'b' };
    it.each([
      { parameters: byName, redirectURL: '/secure/orders?SYM=1', expected: '/secure/orders?SYM=1' },
      { parameters: byName, redirectURL: 'https://evil.example/secure', expected: 'view workspaceDefault' },
      { parameters: { ssoToken: 'S' }, redirectURL: '/secure/orders', expected: 'view tradeRequests' },
    ])('leads to $expected, also after a payment that a partner has refused', async ({ parameters, ...rest }) => {
      const { redirectURL, expected } = rest;
      Object.assign(userState, { isUserRedirected: 'y', isSuccessTransaction: 'false' });
      auth.redirectURL = redirectURL;
      await login(parameters);
      expect([TestBed.inject(Router).url, log.at(-1)]).toContain(expected);
      expect(auth.redirectURL).toBeNull();
    });

    it.each([
      [1, false, 15_000],
      [6, false, 18_000],
      [1, true, Infinity],
    ])('gives a channel with %i addresses its time (phone reconnects: %s)', (urlCount, isReconnecting, limitMs) => {
      connections[Channels.Trade] = { urlCount, mayRetry: true };
      userState.isNativeReconnection = isReconnecting;
      auth.authenticate({ userName: 'a', password: 'b' });
      vi.advanceTimersByTime(Math.min(limitMs, 60_000) - 1);
      expect(latest().status).toBe(AuthStatus.Initiate);
      vi.advanceTimersByTime(1);
      expect(latest().status).toBe(limitMs === Infinity ? AuthStatus.Initiate : AuthStatus.NetworkError);
    });

    it('lets a new attempt take the place of the old one', () => {
      const first = new Subject<AuthenticationResult>();
      answers[Channels.Trade] = first;
      auth.authenticate({ userName: 'a', password: 'b' });
      answers[Channels.Trade] = of(refusal);
      auth.authenticate({ userName: 'b', password: 'c' });
      first.next(success);
      expect(latest()).toMatchObject({ ...refusal, channel: Channels.Trade });
      expect(userState).toMatchObject({ isAuthenticated: false, username: 'b' });
    });

    it('goes on with the next channel when one has no handler, or a broken one', () => {
      answers[Channels.Price] = new Observable(subscriber => {
        subscriber.error(new Error('broken'));
      });
      auth.initiateChannelAuthentication([Channels.RovoBE, Channels.Price, Channels.PriceMeta]);
      expect(log).toEqual(['login Price', 'login PriceMeta']);
      expect(console.lines.join()).toContain(
        'Auth handler not found for channel: RovoBE, Handler should register in Auth ',
      );
    });

    it('takes nothing over from the login of a partner that has failed', () => {
      Object.assign(userState, { isSSO: true, isSSORedirector: true, civilID: '28', authToken: 'D', ssoToken: 'S' });
      auth.authenticate({ userName: 'b', password: 'c' });
      const none = { isSSO: false, isSSORedirector: false, civilID: null, authToken: null, ssoToken: null };
      expect(userState).toMatchObject(none);
    });

    it('clears away a session that began and could not be completed', () => {
      userState.isTradeAuthenticated = true;
      userState.setTadeValues({ userId: 'A' });
      auth.handleAuthUpdate(refusal, Channels.Trade);
      expect(userState.getTradeDetails()).toEqual({});
      expect(latest()).toMatchObject(refusal);
    });
  });

  describe('logging out', () => {
    it('saves the last changes before it forgets the user, once', async () => {
      await login();
      let finishSave = () => undefined as void;
      lastSave = new Promise(resolve => (finishSave = resolve));
      TestBed.inject(SessionEndService).onEnd(() => void log.push('forget'));
      log = [];
      void auth.logOut();
      void auth.logOut('second');
      await vi.advanceTimersByTimeAsync(1000);
      expect(log).toEqual(['save']);
      finishSave();
      await vi.advanceTimersByTimeAsync(0);
      expect(log).toEqual(['save', 'forget', 'clear Trade', 'clear Price', 'clear PriceMeta', 'disconnect']);
      expect(latest()).toMatchObject({ status: AuthStatus.LogOut, reason: 'LOGGED_OUT_SUCCESSFULLY' });
      expect(userState.isAuthenticated).toBe(false);
    });

    it('ends on all pages of the browser when the user leaves on one, but not for another user', async () => {
      userState.setTadeValues({ userId: '700123' });
      await login();
      const signOuts = TestBed.inject(UserPeers).signOut.heard;
      signOuts.next('700999');
      await vi.advanceTimersByTimeAsync(0);
      expect(userState.isAuthenticated).toBe(true);
      signOuts.next('700123');
      await vi.advanceTimersByTimeAsync(0);
      expect(userState.isAuthenticated).toBe(false);
    });

    it('answers another page of the same user that looks for this one', async () => {
      const peers = TestBed.inject(UserPeers);
      // Tests that run beside this one are pages of the same browser.
      const [told] = [peers.presence, peers.search].map(signal => vi.spyOn(signal, 'tell').mockReturnValue());
      userState.setTadeValues({ userId: '700123' });
      peers.search.heard.next('700123');
      await login();
      peers.search.heard.next('700999');
      expect(told).not.toHaveBeenCalled();
      peers.search.heard.next('700123');
      expect(told).toHaveBeenCalledWith('700123');
      const withOthers = auth.endsOtherPages();
      peers.presence.heard.next('700123');
      expect(await withOthers).toBe(true);
      const alone = auth.endsOtherPages();
      await vi.advanceTimersByTimeAsync(1000);
      expect(await alone).toBe(false);
    });

    it('does not wait longer than two seconds', async () => {
      await login();
      lastSave = new Promise(() => undefined);
      void auth.logOut();
      await vi.advanceTimersByTimeAsync(2000);
      expect(log).toContain('disconnect');
    });

    it.each([
      { answer: { status: 1, url: 'https://bank.example/' }, reason: 'Bye', opened: ['open https://bank.example/'] },
      { answer: { status: 0, reason: 'Bank is closed' }, reason: 'Bank is closed', opened: [] },
      { answer: null, reason: 'Bye', opened: [] },
    ])('follows the redirector that answers $answer', async ({ answer, reason, opened }) => {
      await login();
      userState.isSSORedirector = true;
      wayBack = answer;
      await auth.logOut('Bye');
      expect(latest().reason).toBe(reason);
      expect(log.filter(entry => entry.startsWith('open'))).toEqual(opened);
    });

    it('waits on a page of its own while a phone reconnects', async () => {
      userState.isNativeReconnection = true;
      await auth.logOut();
      await vi.advanceTimersByTimeAsync(0);
      expect(TestBed.inject(Router).url).toBe('/login/loading');
      expect(log).toEqual(['disconnect']);
    });
  });

  describe('lost lines', () => {
    const fail = (channel: Channels, mobileDisconnect = false) => {
      TestBed.inject(NotificationService).notify(NotificationTypes.FailedEstablishConnection, {
        channel,
        mobileDisconnect,
      });
    };

    it('logs in again on a price channel, until it gives up and says so', async () => {
      await login();
      log = [];
      connections[Channels.Price] = { urlCount: 2, mayRetry: true };
      fail(Channels.Price);
      expect(log).toEqual(['login Price']);
      connections[Channels.Price].mayRetry = false;
      fail(Channels.Price);
      expect(latest()).toMatchObject({ status: AuthStatus.LogOut, reason: 'no Price' });
    });

    it('logs out in the second session as in the first', async () => {
      for (let session = 0; session < 2; session++) {
        await login();
        TestBed.inject(NotificationService).notify(NotificationTypes.DataServiceDisconnect, 'TRADE_CONN_FAILURE');
        expect(userState.isAuthenticated).toBe(false);
        expect(latest().reason).toBe('TRADE_CONN_FAILURE');
        await vi.advanceTimersByTimeAsync(0);
      }
    });

    it('tells at once that the trade side cannot be reached', () => {
      auth.authenticate({ userName: 'a', password: 'b' });
      fail(Channels.Trade);
      expect(latest()).toMatchObject({ status: AuthStatus.NetworkError, reason: 'AUTH_TIMED_OUT' });
      fail(Channels.Trade, true);
      expect(latest()).toMatchObject({ status: AuthStatus.LogOut, reason: 'NETWORK_ERROR' });
    });
  });

  describe('an idle user', () => {
    const minute = 60_000;

    it('who never touches the page is logged out', async () => {
      await login();
      await vi.advanceTimersByTimeAsync(15 * minute - 1);
      expect(userState.isAuthenticated).toBe(true);
      await vi.advanceTimersByTimeAsync(1);
      expect(latest().reason).toBe('IDLE_TIMEOUT_REACHED');
    });

    it('stays as long as he does something, also with a short time of his own', async () => {
      idleChoice = minute;
      await login();
      for (let step = 0; step < 20; step++) {
        document.dispatchEvent(new Event('pointermove'));
        await vi.advanceTimersByTimeAsync(minute * 0.9);
      }
      expect(userState.isAuthenticated).toBe(true);
      await vi.advanceTimersByTimeAsync(minute * 0.1);
      expect(userState.isAuthenticated).toBe(false);
    });

    it('may work on another page of the browser, but nobody else for him', async () => {
      userState.setTadeValues({ userId: '700123' });
      await login();
      const inputs = TestBed.inject(UserPeers).input.heard;
      await vi.advanceTimersByTimeAsync(10 * minute);
      inputs.next('700123');
      await vi.advanceTimersByTimeAsync(10 * minute);
      expect(userState.isAuthenticated).toBe(true);
      inputs.next('700999');
      await vi.advanceTimersByTimeAsync(5 * minute);
      expect(userState.isAuthenticated).toBe(false);
    });

    it('is looked at again when the machine wakes up', async () => {
      await login();
      vi.setSystemTime(Date.now() + 20 * minute);
      document.dispatchEvent(new Event('visibilitychange'));
      await vi.advanceTimersByTimeAsync(0);
      expect(userState.isAuthenticated).toBe(false);
    });
  });

  it('logs a phone in anew when its lines are not back after the third check', async () => {
    ClientDeviceInfo.getInstance().isNativeApp = true;
    await login();
    log = [];
    auth.reconnectMobile();
    expect(log).toEqual(['resume', 'close 3,4 false', 'login Price', 'login PriceMeta']);
    await vi.advanceTimersByTimeAsync(10_999);
    expect(userState.isNativeReconnection).toBe(false);
    answers[Channels.Trade] = NEVER;
    await vi.advanceTimersByTimeAsync(1);
    expect(userState.isNativeReconnection).toBe(true);
    expect(log.slice(-2)).toEqual(['close 1,3,4 true', 'login Trade']);
  });
});
