import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';
import { Channels } from '@protocol/codes/connections';
import { AppMode } from '@app/config/app-mode';
import { ConfigService } from '@app/core/configuration/config.service';
import { DataService } from '@app/core/connections/data.service';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { LocalizationService } from '@app/core/localization/localization.service';
import { CONSOLE } from '@app/core/platform/browser';
import { fakeConsole } from '@app/core/platform/testing';
import { NativeShellService } from '@app/core/native/native-shell.service';
import { PreferenceService } from '@app/core/preferences/preference.service';
import { MetaAuthHandlerService } from '@app/core/price/login/meta-auth-handler.service';
import { PriceAuthHandlerService } from '@app/core/price/login/price-auth-handler.service';
import { LoginParameters } from '@app/core/session/login-parameters';
import { AuthService } from '@app/core/session/auth.service';
import { ThemeService } from '@app/core/theme/theme.service';
import { PriceMasterDataStore } from '@app/stores/market-data/master-data/price-master-data-store';
import { TradeAuthHandlerService } from '@app/stores/trading/login/trade-auth-handler.service';
import { TradeRestAuthHandlerService } from '@app/stores/trading/login/trade-rest-auth-handler.service';
import { WidgetLibraryService } from '@app/widget-framework/workspace/widget-library.service';
import { UserState } from '@auth/user-state';
import { readPartnerLogin } from './partner-login';
import { VeltaInitializerService } from './velta-initializer.service';

describe('VeltaInitializerService', () => {
  const userState = UserState.getInstance();
  const masterData = {
    isSystemDataLoaded: signal(false),
    isTickerDataLoaded: signal(false),
    isMarketSummaryLoaded: signal(false),
  };
  /** What was done, in order. */
  let log: unknown[];
  const settings = new Subject<void>();
  let params: { tradeRestApiEnabled: boolean; enableStoreFacelift: boolean };
  let device: Partial<DeviceInformationService>;
  let appMode: AppMode;

  function create(): VeltaInitializerService {
    const connection = (channel: Channels) => ({ channel });
    const configuration = {
      appMode,
      configObj: { institutionParams: params },
      loadInstitutionParams: async () => {
        await Promise.resolve();
        userState.tradeRestApiEnabled = params.tradeRestApiEnabled;
      },
      loadUrls: () => Promise.resolve(),
      getConnectionConfig: () =>
        Promise.resolve([connection(userState.tradeRestApiEnabled ? Channels.TradeRestApi : Channels.Trade)]),
      getConfigVal: (key: string) =>
        Promise.resolve(key === 'metaTags' ? { SYS: ['EXG'] } : { 'google-play-app': 'g7', 'windows-app': 'w' }),
      loadClientIP: () => Promise.resolve(null),
    };
    TestBed.configureTestingModule({
      providers: [
        { provide: CONSOLE, useValue: fakeConsole() },
        { provide: ConfigService, useValue: configuration },
        { provide: DataService, useValue: { initConnection: (entry: object) => log.push(entry) } },
        { provide: DeviceInformationService, useValue: device },
        {
          provide: LocalizationService,
          useValue: {
            isSupported: (code: string) => code === 'ar',
            changeLangFromPref: (code: string) => log.push(`language ${code}`),
          },
        },
        { provide: MetaAuthHandlerService, useValue: 'meta' },
        {
          provide: NativeShellService,
          useValue: {
            init: () => Promise.resolve(),
            changeScreenCaptureRestriction: () => Promise.resolve(),
            checkAppOnline: () => log.push('watch the network'),
          },
        },
        { provide: PreferenceService, useValue: { initialPrefResolveListner: () => settings } },
        { provide: PriceAuthHandlerService, useValue: 'price' },
        { provide: TradeAuthHandlerService, useValue: 'socket' },
        { provide: WidgetLibraryService, useValue: { init: () => log.push('layout of the workstation') } },
        { provide: TradeRestAuthHandlerService, useValue: 'REST' },
        {
          provide: ThemeService,
          useValue: {
            supportedThemes: { DARK: {} },
            changeThemeAndUpdatePref: (theme: string) => log.push(`theme ${theme}`),
          },
        },
        {
          provide: AuthService,
          useValue: {
            register: (channel: Channels, handler: string) => log.push(`${Channels[channel]} ${handler}`),
            authenticate: (parameters: LoginParameters) => log.push(parameters),
            noteApplicationReady: () => log.push('open'),
          },
        },
        {
          provide: PriceMasterDataStore,
          useValue: { ...masterData, LoadExchangeMetaStatic: () => Promise.resolve(log.push('master data')) },
        },
      ],
    });
    return TestBed.inject(VeltaInitializerService);
  }

  beforeEach(() => {
    log = [];
    params = { tradeRestApiEnabled: false, enableStoreFacelift: true };
    device = { isMobileDevice: false, isTouchDevice: false, isNativeApp: false };
    appMode = AppMode.VELTA;
    document.body.className = 'web';
  });

  afterEach(() => {
    userState.clearInstance(true);
    const flags = [
      'tradeRestApiEnabled',
      'isDemoMode',
      'enableFaceLift',
      'enableStoreFacelift',
      'isSSO',
      'isEmbeddedMode',
    ];
    Object.assign(userState, Object.fromEntries(flags.map(name => [name, false])));
    document.body.className = '';
  });

  it('builds the connections that the parameters of the institution ask for', async () => {
    params.tradeRestApiEnabled = true;
    await create().initializeCritical();
    expect(log).toEqual([
      'Trade REST',
      'Price price',
      'PriceMeta meta',
      { channel: Channels.TradeRestApi },
      'master data',
      'layout of the workstation',
      'open',
    ]);
    expect(document.querySelector<HTMLMetaElement>('meta[name=google-play-app]')?.content).toBe('app-id=g7');
    expect(document.querySelector('meta[name=windows-app]')).toBeNull();
  });

  it('logs in over the socket in the demo environment', () => {
    Object.assign(userState, { tradeRestApiEnabled: true, isDemoMode: true });
    create().registerTradeAuthHandler(true);
    expect(log).toEqual(['Trade socket']);
  });

  it.each([
    { mode: AppMode.VELTA, isMobileDevice: false, body: 'velta', enableFaceLift: true, enableStoreFacelift: true },
    { mode: AppMode.WEB, isMobileDevice: false, body: 'web', enableFaceLift: false, enableStoreFacelift: false },
    { mode: AppMode.WEB, isMobileDevice: true, body: 'web', enableFaceLift: false, enableStoreFacelift: true },
  ])('dresses the page for $mode (phone: $isMobileDevice)', async ({ mode, isMobileDevice, body, ...look }) => {
    appMode = mode;
    device = { ...device, isMobileDevice, isTouchDevice: isMobileDevice };
    await create().initializeCritical();
    expect(document.body.className).toBe(body);
    expect(userState).toMatchObject(look);
  });

  it('is ready once every channel is in and all reference data is there, whatever came last', () => {
    create();
    const conditions: ((isMet: boolean) => void)[] = [
      isMet => (userState.isAuthenticated = isMet),
      isMet => (userState.isPriceAuthenticated = isMet),
      isMet => (userState.isMetaAuthenticated = isMet),
      ...Object.values(masterData).map(flag => (isMet: boolean) => {
        flag.set(isMet);
      }),
    ];
    const status = userState.getAppInitializeStatus();
    for (const last of conditions) {
      for (const set of conditions) set(set !== last);
      status.next({ appInitCompleted: false });
      TestBed.tick();
      expect(status.value.appInitCompleted).toBe(false);
      last(true);
      TestBed.tick();
      expect(status.value.appInitCompleted).toBe(true);
    }
  });

  it('takes the login of a partner, with the language and the look that he asks for', () => {
    const initializer = create();
    initializer.authenticateWithSSO({ ssoToken: 'S', DRNBToken: 'D', LANG: 'ar', isEmbeddedMode: 'TRUE' });
    expect(userState).toMatchObject({ isSSO: true, ssoToken: 'S', authToken: 'D', isEmbeddedMode: true });
    initializer.authenticateWithCivilID({ CIVILID: '28', INTTYP: 'TRNL2KVR', THEME: 'dark', LANG: 'xx' });
    settings.next(); // the customer's own look comes with them
    initializer.authenticateWithCivilID({ CIVILID: '28', THEME: 'PINK' });
    expect(userState).toMatchObject({ isSSORedirector: true, civilID: '28' });
    expect(log).toEqual([
      'language ar',
      { ssoToken: 'S', authToken: 'D' },
      'theme DARK',
      { civilID: '28' },
      'theme DARK',
      { civilID: '28' },
    ]);
  });
});

describe('readPartnerLogin', () => {
  it.each([
    [
      { SSO: 'S', LANG: 'EN' },
      { kind: 'sso', parameters: { ssoToken: 'S', LANG: 'EN' } },
    ],
    [
      { IsRedirector: 'true', CIVILID: '28' },
      { kind: 'redirector', parameters: { CIVILID: '28' } },
    ],
    [{ IsRedirector: 'true' }, null],
    [{ LANG: 'EN' }, null],
  ])('%j', (values, expected) => {
    const login = readPartnerLogin(values);
    if (expected) expect(login).toMatchObject(expected);
    else expect(login).toBeNull();
  });
});
