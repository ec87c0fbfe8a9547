import 'fake-indexeddb/auto';
import { TestBed } from '@angular/core/testing';
import { Channels } from '@protocol/codes/connections';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { UserState } from '@auth/user-state';
import { DataService } from '../../connections/data.service';
import { DeviceInformationService } from '../../device/device-information.service';
import { EntitlementService } from '../../entitlements/entitlement.service';
import { PreferenceService } from '../../preferences/preference.service';
import { AuthStatus, AuthenticationResult } from '../../session/auth-status';
import { PriceAnswerHandlers } from '../price-answer-handlers';
import { StreamingUtilService } from '../streaming-util.service';
import { ExchangeStoreAccess } from './exchange-store-access';
import { MetaAuthHandlerService } from './meta-auth-handler.service';
import { PriceAuthHandlerService } from './price-auth-handler.service';
import { PriceEntitlements } from './price-entitlements';
import { useFakeLines } from '../../../../testing/fake-lines';

describe('Logins at the price back end', () => {
  const userState = UserState.getInstance();
  const sockets = useFakeLines(
    [Channels.Price, Channels.PriceMeta],
    [
      { provide: ExchangeStoreAccess, useValue: {} },
      { provide: PreferenceService, useValue: { getVersionArray: () => 'w1,s2,p3' } },
    ],
  );
  let results: AuthenticationResult[];
  let preferences: unknown[];

  beforeEach(() => {
    userState.setTadeValues({ userId: '700123', institutionId: '1', priceSessionToken: 'PT-1' });
    vi.spyOn(userState, 'setPriceMasterDataValues').mockImplementation(() => undefined);
    results = [];
    preferences = [];
    TestBed.inject(StreamingUtilService)
      .getRestResponseStream()
      .subscribe(item => preferences.push(item));
  });

  afterEach(() => {
    userState.clearInstance(true);
    userState.newProfileServiceEnabled = false;
  });

  /** Logs in, answers and gives the login message. */
  function logIn(handler: typeof PriceAuthHandlerService | typeof MetaAuthHandlerService, answer: object): unknown {
    TestBed.inject<PriceAuthHandlerService | MetaAuthHandlerService>(handler)
      .authenticateConnection()
      .subscribe(result => results.push(result));
    sockets.last.accept();
    sockets.last.receive('{"MT":0}');
    sockets.last.receive(JSON.stringify({ MT: 1, ...answer }));
    return JSON.parse(sockets.last.sent[0] ?? '');
  }

  function takeEntitlements(ENTITLEMENTS: Readonly<Record<string, number>>): void {
    const answer = { MT: PriceMessageTypes.UserEntitlements, ENTITLEMENTS };
    for (const handle of TestBed.inject(PriceAnswerHandlers).find(answer)) handle(answer);
  }

  it('opens the live prices by token, and names the former session after a loss', () => {
    const login = {
      MT: 1,
      '9': '1',
      '19': '700123',
      '60': '1.0.0',
      '62': '36',
      '92': '1',
      '132': '1',
      '134': 'PT-1',
      '150': '1',
    };
    expect(logIn(PriceAuthHandlerService, { STS: 1, '22': 'P-1' })).toEqual(login);
    expect(results).toEqual([{ authenticated: true, reason: '', status: AuthStatus.Success, channel: Channels.Price }]);
    expect(userState).toMatchObject({ isPriceAuthenticated: true, streamingSession: 'P-1' });
    sockets.last.drop();
    expect(logIn(PriceAuthHandlerService, { STS: 1, '22': 'P-1' })).toEqual({ ...login, '22': 'P-1' });
  });

  it('says where push messages for the phone go', () => {
    TestBed.inject(DeviceInformationService).deviceData.pushToken = 'push-1';
    expect(logIn(PriceAuthHandlerService, { STS: 1 })).toMatchObject({ '56': 'push-1' });
  });

  it('succeeds at once on a channel that is logged in', () => {
    logIn(PriceAuthHandlerService, { STS: 1 });
    TestBed.inject(PriceAuthHandlerService)
      .authenticateConnection()
      .subscribe(result => results.push(result));
    expect(results).toHaveLength(2);
    expect(sockets.last.sent).toHaveLength(1);
  });

  it('reports a refusal with its reason and lets nothing else leave', () => {
    logIn(PriceAuthHandlerService, { STS: 0, RSN: 'Unknown or expired token' });
    const refusal = { authenticated: false, reason: 'Unknown or expired token', status: AuthStatus.ServerError };
    expect(results).toEqual([{ ...refusal, channel: Channels.Price }]);
    expect(TestBed.inject(DataService).isReady(Channels.Price)).toBe(false);
  });

  it('takes exchanges and preferences from the login for the reference data', () => {
    const WEB = { version: '4' };
    const MOB = { version: '1' };
    const answer = { STS: 1, '22': 'M-1', EXCHANGES: { GLF: { PRMS: '1,2' } }, WEB, MOB };
    expect(logIn(MetaAuthHandlerService, answer)).toMatchObject({ '59': 'w1,s2,p3', '132': '2' });
    expect(userState).toMatchObject({ isMetaAuthenticated: true, metaSession: 'M-1' });
    expect(userState.setPriceMasterDataValues).toHaveBeenCalledWith({ MT: 1, ...answer }, {});
    const first = { data: { MT: 61, WEB, MOB, pref: { WEB, MOB }, isInitialPref: true } };
    expect(preferences).toEqual([first]);
    const entitlements = '{"MT":60,"TKN":"1","TYP":"GET","LAN":"EN"}';
    expect(sockets.last.sent).toContain(entitlements);
    sockets.last.drop();
    logIn(MetaAuthHandlerService, { STS: 1, MOB });
    expect(preferences).toEqual([first]);
    expect(sockets.last.sent).toContain(entitlements); // the answer was lost with the line
    takeEntitlements({});
    sockets.last.drop();
    logIn(MetaAuthHandlerService, { STS: 1, MOB });
    expect(sockets.last.sent).not.toContain(entitlements);
  });

  it('takes up which views the user may see', () => {
    TestBed.inject(PriceEntitlements);
    takeEntitlements({ 'newsAnn|ann': 1, corporateActions: 0 });
    const entitlementService = TestBed.inject(EntitlementService);
    const isEntitled = ['newsAnn|ann', 'corporateActions'].map(key => entitlementService.isEntitled(key));
    expect(isEntitled).toEqual([true, false]);
  });

  it('tells a new user from one whose preferences travel over HTTP', () => {
    logIn(MetaAuthHandlerService, { STS: 1 });
    expect(preferences).toEqual([{ data: { MT: 61, pref: {}, isInitialPref: true } }]);
    TestBed.inject(DataService).disconnectAll();
    userState.newProfileServiceEnabled = true;
    expect(logIn(MetaAuthHandlerService, { STS: 1 })).not.toHaveProperty('59');
    expect(preferences).toHaveLength(1);
  });
});
