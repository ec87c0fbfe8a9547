import 'fake-indexeddb/auto';
import { HttpClient, HttpErrorResponse } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { UserState } from '@auth/user-state';
import { ConfigService } from '../configuration/config.service';
import { NotificationTypes } from '../events/notification-types';
import { NotificationService } from '../events/notification.service';
import { CLOCK, CONSOLE, NAVIGATOR, WINDOW_EVENTS } from '../platform/browser';
import { fakeConsole } from '../platform/testing';
import { PriceServicesModule } from '../price/price-services.module';
import { SessionEndService } from '../events/session-end.service';
import { TradeRefreshTokenService } from './trade-refresh-token.service';
import { TradeServicesModule } from './trade-services.module';

const TRADE = 'https://host/trade-api';
const OWN = `${TRADE}/user-config-info`;
const RENEWAL = `${TRADE}/refresh-auth-token`;
const LIFE_SECONDS = 900;

function renewed(accessToken: string, refreshToken?: string) {
  const DAT = { ACS_TKN: accessToken, ACS_TKN_EXP_TME: LIFE_SECONDS, RFRSH_TKN: refreshToken };
  return { HED: { MSG_GRP: 5, MSG_TYP: 121, RES_STS: 1 }, DAT };
}

describe('Requests to our own back ends', () => {
  const userState = UserState.getInstance();
  let browser: EventTarget;
  let http: HttpTestingController;
  let issues: unknown[];
  let navigator: { onLine: boolean };
  let tokens: TradeRefreshTokenService;

  beforeEach(() => {
    vi.useFakeTimers();
    browser = new EventTarget();
    navigator = { onLine: true };
    TestBed.configureTestingModule({
      imports: [TradeServicesModule, PriceServicesModule],
      providers: [
        provideHttpClientTesting(),
        { provide: CLOCK, useValue: { now: () => Date.now() } },
        { provide: CONSOLE, useValue: fakeConsole() },
        { provide: NAVIGATOR, useValue: navigator },
        { provide: WINDOW_EVENTS, useValue: browser },
      ],
    });
    http = TestBed.inject(HttpTestingController);
    Object.assign(TestBed.inject(ConfigService), { tradeRestApiUrl: TRADE, searchServicesUrl: 'https://host/search' });
    issues = [];
    const { TradeRefreshTokenIssue } = NotificationTypes;
    TestBed.inject(NotificationService).listen(TradeRefreshTokenIssue, issue => issues.push(issue), true);
    tokens = TestBed.inject(TradeRefreshTokenService);
    userState.tradeRestApiEnabled = true;
    tokens.takeTokens({ accessToken: 'a1', accessTokenExpireTime: LIFE_SECONDS, refreshToken: 'r1' });
  });

  afterEach(async () => {
    http.verify();
    await TestBed.inject(SessionEndService).endSession();
    userState.clearInstance(true);
    userState.tradeRestApiEnabled = false;
    vi.useRealTimers();
  });

  const settle = () => vi.advanceTimersByTimeAsync(0);

  async function ask(address = OWN): Promise<unknown[]> {
    const results: unknown[] = [];
    TestBed.inject(HttpClient)
      .get(address)
      .subscribe({
        next: result => results.push(result),
        error: (error: HttpErrorResponse) => results.push(error.status),
      });
    await settle();
    return results;
  }

  const bearerOf = (address: string) => http.expectOne(address).request.headers.get('Authorization');

  it.each([
    [OWN, 'Bearer a1'],
    ['https://host/search/symbols?q=A', 'Bearer a1'],
    ['https://host/search-engine/symbols', null],
    ['https://elsewhere.example/', null],
  ])('to %s carry %s', async (address, bearer) => {
    await ask(address);
    expect(bearerOf(address)).toBe(bearer);
  });

  it('carry the session in the socket form', async () => {
    userState.tradeRestApiEnabled = false;
    userState.setTadeValues({ SESN_ID: 'S-1' });
    await ask();
    expect(bearerOf(OWN)).toBe('Bearer S-1');
  });

  it('are tried once more with a new token after a 401', async () => {
    const results = await ask();
    http.expectOne(OWN).flush(null, { status: 401, statusText: 'Unauthorized' });
    await settle();
    const renewal = http.expectOne(RENEWAL);
    expect(renewal.request.headers.get('Authorization')).toBe('Bearer r1');
    renewal.flush(renewed('a2', 'r2'));
    await settle();
    const repeated = http.expectOne(OWN);
    expect(repeated.request.headers.get('Authorization')).toBe('Bearer a2');
    repeated.flush(null, { status: 401, statusText: 'Unauthorized' });
    await settle();
    expect(results).toEqual([401]);
    expect(userState.refreshToken).toBe('r2');
  });

  it('share the new token when one of them hears later than another that the old one has ended', async () => {
    await ask();
    await ask();
    const [first, second] = http.match(OWN);
    first?.flush(null, { status: 401, statusText: 'Unauthorized' });
    await settle();
    http.expectOne(RENEWAL).flush(renewed('a2'));
    await settle();
    second?.flush(null, { status: 401, statusText: 'Unauthorized' });
    await settle();
    const repeated = http.match(OWN).map(({ request }) => request.headers.get('Authorization'));
    expect(repeated).toEqual(['Bearer a2', 'Bearer a2']);
  });

  it('wait for the one renewal that is due after most of the life of a token', async () => {
    await vi.advanceTimersByTimeAsync(LIFE_SECONDS * 799);
    http.expectNone(RENEWAL);
    await vi.advanceTimersByTimeAsync(LIFE_SECONDS);
    const renewal = http.expectOne(RENEWAL);
    await ask();
    await ask();
    http.expectNone(OWN);
    renewal.flush(renewed('a2'));
    await settle();
    expect(http.match(OWN).map(({ request }) => request.headers.get('Authorization'))).toEqual([
      'Bearer a2',
      'Bearer a2',
    ]);
    expect(userState.refreshToken).toBe('r1');
  });

  it('end the session when the renewal is refused', async () => {
    void tokens.renew();
    http.expectOne(RENEWAL).flush({}, { status: 401, statusText: 'Unauthorized' });
    await settle();
    expect(await tokens.renew()).toBeNull();
    expect(issues).toEqual([true]);
  });

  it('end the session after three failures of the network, not counting the time without any', async () => {
    const fail = () => {
      http.expectOne(RENEWAL).error(new ProgressEvent('error'));
    };
    void tokens.renew();
    navigator.onLine = false;
    browser.dispatchEvent(new Event('offline'));
    fail();
    await vi.advanceTimersByTimeAsync(60_000);
    http.expectNone(RENEWAL);
    browser.dispatchEvent(new Event('online'));
    for (let failure = 1; failure <= 3; failure++) {
      expect(issues).toEqual([]);
      fail();
      await vi.advanceTimersByTimeAsync(3000);
    }
    expect(issues).toEqual([true]);
  });

  it('leave the next user alone when the last one left during a renewal', async () => {
    const token = tokens.renew();
    const { cancelled } = http.expectOne(RENEWAL);
    expect(cancelled).toBe(false);
    await TestBed.inject(SessionEndService).endSession();
    userState.clearInstance(true);
    expect(await token).toBeNull();
    await vi.advanceTimersByTimeAsync(LIFE_SECONDS * 1000);
    expect([userState.accessToken, issues]).toEqual([null, []]);
  });
});
