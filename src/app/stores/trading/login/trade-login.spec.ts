import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';
import { Channels } from '@protocol/codes/connections';
import { TradeErrorCodes } from '@protocol/trade/error-codes';
import { TradeMetaGroups } from '@protocol/trade/groups';
import { TradeRequests } from '@protocol/trade/requests';
import { UserState } from '@auth/user-state';
import { TradeBackends } from '@app/constants/connections';
import { CacheService } from '@app/core/cache/cache.service';
import { ConfigService } from '@app/core/configuration/config.service';
import { DataService } from '@app/core/connections/data.service';
import { ClientDeviceInfo } from '@app/core/device/client-device-info';
import { DeviceIdentity } from '@app/core/device/device-identity.service';
import { CommonHelperService } from '@app/core/formatting/common-helper.service';
import { LocalizationService } from '@app/core/localization/localization.service';
import { CONSOLE } from '@app/core/platform/browser';
import { fakeConsole } from '@app/core/platform/testing';
import { PreferenceService } from '@app/core/preferences/preference.service';
import { AuthStatus, AuthenticationResult } from '@app/core/session/auth-status';
import { AuthService } from '@app/core/session/auth.service';
import { TradeRefreshTokenService } from '@app/core/trade/trade-refresh-token.service';
import { TradeResponse, TradeResponseHeader } from '@app/core/trade/trade-response';
import { TradeService } from '@app/core/trade/trade.service';
import { TradeError, TradeStreamingResponseHandler } from '../response-handler/trade-streaming-response-handler';
import { TradeUserDataStore } from '../user/trade-user-data-store';
import { BaseTradeAuthHandler } from './base-trade-auth-handler';
import { ServerLanguage } from './server-language.service';
import { TradeAuthHandlerService } from './trade-auth-handler.service';
import { TradeRestAuthHandlerService } from './trade-rest-auth-handler.service';
import { TradeSession } from './trade-session.service';

const language = new Proxy({}, { get: (_, key) => key });

describe('trade login', () => {
  const userState = UserState.getInstance();
  const console = fakeConsole();
  let responses: Subject<TradeResponse>;
  let restResponses: Subject<TradeResponse>;
  let errors: Subject<TradeError>;
  /** Requests and what followed from answers, in order. */
  let log: unknown[];
  let reported: (AuthenticationResult | undefined)[];
  /** Answers to the user's data over REST; a request without one fails. */
  let userInfo: Partial<Record<TradeRequests, object>>;

  beforeEach(() => {
    responses = new Subject();
    restResponses = new Subject();
    errors = new Subject();
    log = [];
    reported = [];
    userInfo = {};
    const isReady = () => userState.isTradeAuthenticated;
    TestBed.configureTestingModule({
      providers: [
        { provide: CONSOLE, useValue: console },
        { provide: CacheService, useValue: {} },
        { provide: ConfigService, useValue: {} },
        { provide: DeviceIdentity, useValue: { load: () => Promise.resolve({}) } },
        { provide: PreferenceService, useValue: {} },
        {
          provide: DataService,
          useValue: { isReady, confirmLogin: (channel: Channels) => log.push(`confirm ${channel}`) },
        },
        { provide: LocalizationService, useValue: { language } },
        {
          provide: AuthService,
          useValue: {
            handleAuthUpdate: (result?: AuthenticationResult) => reported.push(result),
            logOut: (reason?: string) => {
              userState.isAuthenticated = false;
              log.push(`logout ${reason}`);
            },
            reconnect: () => log.push('reconnect'),
          },
        },
        {
          provide: CommonHelperService,
          useValue: {
            isFeatureDisabledForCustomisation: () => false,
            hashPasswordWithWorker: (password: string) => Promise.resolve(`#${password}`),
          },
        },
        { provide: ServerLanguage, useValue: { updatePrefLanguage: () => undefined } },
        { provide: TradeRefreshTokenService, useValue: { takeTokens: () => log.push('tokens') } },
        {
          provide: TradeService,
          useValue: {
            getTradeRestResponseStream: () => restResponses,
            sendToTrade: (...request: unknown[]) => log.push(request),
            sendTradeGetRestRequest: (responseType: TradeRequests) => {
              const data = userInfo[responseType];
              if (data) restResponses.next(new TradeResponse({ header: { responseType }, data: { ...data } }));
              return Promise.resolve();
            },
          },
        },
        {
          provide: TradeSession,
          useValue: {
            takeUser: (data: object) => log.push(data),
            open: () => Promise.resolve(log.push('open')),
            resume: () => log.push('resume'),
          },
        },
        {
          provide: TradeStreamingResponseHandler,
          useValue: { getTradeResponseStream: () => responses, getTradeErrorResponseStream: () => errors },
        },
        { provide: TradeUserDataStore, useValue: { updateCustomer: () => undefined } },
      ],
    });
  });

  afterEach(() => {
    userState.clearInstance(true);
    userState.tradeRestApiEnabled = false;
    ClientDeviceInfo.getInstance().isNativeApp = false;
  });

  /** An answer to the last login, unless its header names another request. */
  function answer(messageType: number, header: TradeResponseHeader = {}, data: object = {}): void {
    const messageGroup = TradeMetaGroups.Authentication;
    const about = { messageGroup, messageType, clientRequestId: requestIds().at(-1) };
    responses.next(new TradeResponse({ header: { ...about, ...header }, data: { ...data } }));
  }

  function requestIds(): readonly string[] {
    const values = log.flatMap(entry => (Array.isArray(entry) ? [entry[2] as { clientRequestId?: string }] : []));
    return values.flatMap(value => value?.clientRequestId ?? []);
  }

  async function ask(handler: BaseTradeAuthHandler): Promise<AuthenticationResult[]> {
    const results: AuthenticationResult[] = [];
    handler.authenticateConnection({ userName: 'sara', password: 'secret' }).subscribe(result => results.push(result));
    await settle();
    return results;
  }

  const settle = () => new Promise(resolve => setTimeout(resolve));

  describe('on the socket', () => {
    let handler: TradeAuthHandlerService;

    beforeEach(() => (handler = TestBed.inject(TradeAuthHandlerService)));

    it('sends the hash of the password and makes a session of the answer', async () => {
      const results = await ask(handler);
      const values = { loginName: 'sara', loginPassword: '#secret', clientRequestId: expect.any(String) as string };
      expect(log).toEqual([[TradeRequests.Authentication, TradeBackends.TRS, values]]);
      answer(101, { responseStatus: 1, sessionId: 'S1' }, { userId: '7' });
      await settle();
      expect(log.slice(1)).toEqual([{ userId: '7', SESN_ID: 'S1' }, 'confirm 1', 'open']);
      expect(results).toMatchObject([{ authenticated: true, status: AuthStatus.Success }]);
      expect(await ask(handler)).toMatchObject([{ status: AuthStatus.Success }]);
    });

    it.each([
      [0, {}, AuthStatus.ServerError],
      [2, {}, AuthStatus.FirstTimePassword],
      [3, { otpId: 'O' }, AuthStatus.OTP],
      [4, {}, AuthStatus.AccountExpired],
      [5, {}, AuthStatus.LogOut],
      [6, {}, AuthStatus.OTPDisallow],
      [7, {}, AuthStatus.PasswordExpired],
      [8, {}, AuthStatus.OnlyLoginPasswordReset],
      [9, {}, AuthStatus.OnlyTradingPasswordReset],
      [14, { retryTime: 5 }, AuthStatus.MaxTRSConnectionsExceeded],
      [15, {}, AuthStatus.TradeServerDisconnected],
      [1001, { otpId: 'O' }, AuthStatus.TwoFactorAuthentication],
      [1002, {}, AuthStatus.AccountActivationRequired],
      [77, {}, AuthStatus.ServerError],
      [undefined, {}, AuthStatus.ServerError],
    ])('takes the answer %s %j for "%s"', async (responseStatus, data, status) => {
      const results = await ask(handler);
      answer(101, { responseStatus, rejectReason: 'Because' }, data);
      const { retryTime: waitTime, ...others }: { retryTime?: number; otpId?: string } = data;
      const expected = { authenticated: false, reason: 'Because', status, ...others };
      expect(results).toEqual([waitTime ? { ...expected, waitTime } : expected]);
    });

    it('never takes the late answer to an earlier login for its own', async () => {
      await ask(handler);
      const results = await ask(handler);
      answer(101, { responseStatus: 1, clientRequestId: requestIds()[0] }, { userId: 'of the earlier one' });
      expect(results).toEqual([]);
      answer(101, { responseStatus: 0 });
      expect(results).toMatchObject([{ status: AuthStatus.ServerError }]);
    });

    it('sends nothing for a login that was given up while the password was hashed', async () => {
      handler.authenticateConnection({ userName: 'sara', password: 'secret' }).subscribe().unsubscribe();
      await settle();
      expect(log).toEqual([]);
    });

    it('ends a login with the code that the user was sent', async () => {
      answer(105, { responseStatus: 1, sessionId: 'S2' }, { userId: '7' });
      await settle();
      expect(reported).toMatchObject([{ status: AuthStatus.Success }]);
    });

    it('tells of a changed password only when it was changed and nobody is logged in', () => {
      answer(103, {}, { changePasswordStatus: 0 });
      userState.isAuthenticated = true;
      answer(103, {}, { changePasswordStatus: 1 });
      expect(reported).toEqual([]);
      userState.isAuthenticated = false;
      answer(103, {}, { changePasswordStatus: 1 });
      expect(reported).toMatchObject([{ status: AuthStatus.PasswordChange, reason: 'CHANGE_PWD_SUCCESSFUL' }]);
    });

    it('ends every session that the server ends', () => {
      for (let session = 0; session < 2; session++) {
        userState.isAuthenticated = true;
        answer(104);
        expect(log.pop()).toBe('logout SESSION_TIMEOUT_MSG');
        expect(reported.pop()).toMatchObject({ status: AuthStatus.Expire });
      }
    });

    it.each([
      [TradeErrorCodes.SessionValidationFailed, 'Over', ['logout Over']],
      [TradeErrorCodes.SessionValidationFailed, undefined, ['logout SESSION_TIMEOUT_MSG']],
      [TradeErrorCodes.InvalidRequest, 'Over', []],
    ])('logs the error %i (%s); it ends the session: %j', (errorCode, rejectReason, expected) => {
      userState.isAuthenticated = true;
      errors.next({ messageGroup: 1, messageType: 101, rejectReason, errorCode });
      expect(log).toEqual(expected);
      expect(console.lines.at(-1)).toContain(`Message Group: 1 | Message Type: 101 | ${rejectReason ?? ''}`);
    });

    it.each([
      { isNativeApp: false, header: { responseStatus: 1 }, expected: ['confirm 1', 'resume'] },
      { isNativeApp: false, header: {}, expected: ['confirm 1', 'resume'] },
      { isNativeApp: false, header: { responseStatus: 0, rejectReason: 'Gone' }, expected: ['logout Gone'] },
      { isNativeApp: true, header: { responseStatus: 0, rejectReason: 'Gone' }, expected: ['reconnect'] },
      // The answer to a saved language has the same number.
      { isNativeApp: true, header: { messageGroup: TradeMetaGroups.AdminService, responseStatus: 0 }, expected: [] },
    ])('after a lost line $header leads to $expected', ({ isNativeApp, header, expected }) => {
      ClientDeviceInfo.getInstance().isNativeApp = isNativeApp;
      userState.isAuthenticated = true;
      answer(116, header);
      expect(log).toEqual(expected);
    });
  });

  describe('over REST', () => {
    const completeInfo = {
      [TradeRequests.RestUserDetailsInfo]: { userId: '7', firstName: 'Sara' },
      [TradeRequests.RestUserConfigInfo]: { sessionIdleTimeout: 5 },
      [TradeRequests.RestUserPriceInfo]: { priceFeeds: 'p~m' },
      [TradeRequests.RestPriceToken]: { priceSessionToken: 'T' },
      [TradeRequests.RestUserPortfolios]: { portfolioList: [] },
    };
    let handler: TradeRestAuthHandlerService;

    beforeEach(() => {
      userState.tradeRestApiEnabled = true;
      handler = TestBed.inject(TradeRestAuthHandlerService);
      answer(125, { responseStatus: 1, sessionId: 'too early' });
      expect(userState.getTradeDetails().SESN_ID).toBeUndefined();
    });

    async function login(socketAnswer: TradeResponseHeader = { responseStatus: 1, sessionId: 'S1' }) {
      const results = await ask(handler);
      const header = { responseType: TradeRequests.Authentication, responseStatus: 1 };
      const data = { userId: '7', accessToken: 'A' };
      restResponses.next(new TradeResponse({ header: { ...header, clientRequestId: requestIds()[0] }, data }));
      answer(125, socketAnswer);
      await settle();
      return results;
    }

    it('opens the socket, then asks for everything about the user', async () => {
      userInfo = completeInfo;
      expect(await login()).toMatchObject([{ status: AuthStatus.Success }]);
      expect(log).toContainEqual([TradeRequests.JwtWsConnection, TradeBackends.TRS]);
      expect(log.slice(-5)).toEqual([
        { userId: '7', firstName: 'Sara' },
        { sessionIdleTimeout: 5 },
        { priceFeeds: 'p~m' },
        { priceSessionToken: 'T' },
        'open',
      ]);
      userState.isAuthenticated = true;
      answer(125, { responseStatus: 1, sessionId: 'S2' });
      expect(userState.getTradeDetails().SESN_ID).toBe('S2');
      expect(log.at(-1)).toBe('resume');
    });

    it.each([
      [TradeRequests.RestUserDetailsInfo, AuthStatus.ServerError],
      [TradeRequests.RestUserPortfolios, AuthStatus.ServerError],
      [TradeRequests.RestPriceToken, AuthStatus.NetworkError],
    ])('can not do without the answer to %i', async (request, status) => {
      userInfo = { ...completeInfo, [request]: undefined };
      expect(await login()).toMatchObject([{ authenticated: false, status }]);
    });

    it('fails when the socket is refused', async () => {
      expect(await login({ responseStatus: 0, rejectReason: 'No' })).toMatchObject([
        { status: AuthStatus.UnsuccessfulTradeWSAuth, reason: 'TRADE_WS_CONN_FAILURE' },
      ]);
    });
  });
});
