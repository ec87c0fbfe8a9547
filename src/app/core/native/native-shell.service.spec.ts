import 'fake-indexeddb/auto';
import { Component, DOCUMENT, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Router, provideRouter } from '@angular/router';
import { UserState } from '@auth/user-state';
import { DataService } from '../connections/data.service';
import { ClientDeviceInfo } from '../device/client-device-info';
import { DeviceInformationService } from '../device/device-information.service';
import { DialogBoxResult } from '../dialogs/dialog-message';
import { FakeWindows } from '../dialogs/testing';
import { NotificationTypes } from '../events/notification-types';
import { NotificationService } from '../events/notification.service';
import { LocalizationService } from '../localization/localization.service';
import { Layers } from '../navigation/layers.service';
import { NavigationService } from '../navigation/navigation.service';
import { PartnerLink } from '../partner-payment/partner-link.service';
import { CLOCK, CONSOLE, LOCATION, NAVIGATOR, WINDOW_EVENTS } from '../platform/browser';
import { NATIVE_BRIDGE } from '../platform/host-bridges';
import { PageActions } from '../platform/page-actions.service';
import { fakeConsole } from '../platform/testing';
import { PreferenceService } from '../preferences/preference.service';
import { Preferences } from '../preferences/preferences';
import { AuthService } from '../session/auth.service';
import { AppState } from './app-foreground.service';
import { DeviceBiometricService } from './device-biometric.service';
import { NativeShellService } from './native-shell.service';
import { OrientationMode } from './phone-display.service';
import { PushNotificationType } from './push-messages.service';
import { FakeNativeApp } from './testing';

const ANDROID = 'Mozilla/5.0 (Linux; Android 15; Pixel 9) Chrome/140.0 Mobile Safari/537.36';
const NOW = Date.UTC(2026, 7, 31, 9);
const DAY = 86_400_000;

@Component({ template: '' })
class PageComponent {}

describe('NativeShellService', () => {
  const userState = UserState.getInstance();
  let phone: FakeNativeApp;
  let browser: EventTarget;
  let navigator: { onLine: boolean; userAgent: string; maxTouchPoints: number };
  let now: number;
  let opened: unknown[];
  let dialogs: FakeWindows;
  let pressedButton: DialogBoxResult | undefined;
  let wayBack: boolean;
  let isConnected: boolean;
  let authCalls: unknown[];
  let authService: { redirectURL: string | null };

  function create(bridge: unknown): NativeShellService {
    const note = (name: string) => (value?: unknown) => authCalls.push(value === undefined ? name : [name, value]);
    const methods = {
      handleDeepLinkSSOUpdate: note('deepLinkSSO'),
      reconnectMobile: note('reconnectMobile'),
      reconnectMobileRest: note('reconnectMobileRest'),
    };
    authService = { redirectURL: null, ...methods };
    const preferences: Record<string, number> = {};
    TestBed.configureTestingModule({
      providers: [
        provideRouter([{ path: '**', component: PageComponent }]),
        { provide: CONSOLE, useValue: fakeConsole() },
        { provide: CLOCK, useValue: { now: () => now } },
        { provide: NATIVE_BRIDGE, useValue: bridge },
        { provide: NAVIGATOR, useValue: navigator },
        { provide: WINDOW_EVENTS, useValue: browser },
        {
          provide: LOCATION,
          useValue: { assign: (url: string) => opened.push(url), protocol: 'https:', origin: 'https://x' },
        },
        { provide: AuthService, useValue: authService },
        { provide: DataService, useValue: { checkAllConnectionsConnectedState: () => isConnected } },
        { provide: LocalizationService, useValue: { language: {} } },
        {
          provide: NavigationService,
          useValue: { isBackButtonVisible: () => wayBack, backToParent: () => Promise.resolve(wayBack) },
        },
        { provide: PageActions, useValue: { openInNewTab: (url: string) => opened.push(url) } },
        { provide: PartnerLink, useValue: { take: note('partnerLink') } },
        dialogs.provider,
        {
          provide: PreferenceService,
          useValue: {
            getPrefAsInt: (key: string) => preferences[key] ?? 0,
            setNumberPref: (key: string, value: number) => (preferences[key] = value),
            savePreferences: () => undefined,
          },
        },
      ],
    });
    return TestBed.inject(NativeShellService);
  }

  beforeEach(() => {
    phone = new FakeNativeApp();
    browser = new EventTarget();
    navigator = { onLine: true, userAgent: ANDROID, maxTouchPoints: 5 };
    now = NOW;
    pressedButton = DialogBoxResult.First;
    [opened, authCalls, wayBack, isConnected] = [[], [], true, true];
    dialogs = new FakeWindows(() => pressedButton);
    userState.clearInstance(true);
  });

  afterEach(() => {
    vi.useRealTimers();
  });

  const show = (address: string) => TestBed.inject(Router).navigateByUrl(address);
  const settle = () => new Promise(resolve => setTimeout(resolve));

  describe('deep links', () => {
    it.each([
      [
        'velta://open?SSO=a%2Bb%3D&LANG=ar&DRNBToken=x%20y',
        { isDeeplinkSSO: true, ssoToken: 'a+b=', LANG: 'ar', DRNBToken: 'x%20y' },
        [['deepLinkSSO', true]],
      ],
      [
        'velta://open?IsRedirector=True&CIVILID=28%2F7&INTTYP=TRNL2KVR#top',
        { isDeeplinkSSO: true, isRedirector: true, CIVILID: '28/7', INTTYP: 'TRNL2KVR' },
        [['deepLinkSSO', true]],
      ],
      ['velta://open?SSO=&SYM=ACME', null, [['deepLinkSSO', false]]],
      [
        'velta://open?pravoSetupSession=ps-1',
        null,
        [
          ['deepLinkSSO', false],
          ['partnerLink', 'ps-1'],
        ],
      ],
      [
        'velta://open?param=p&SSO=t&iv=v',
        { isDeeplinkSSO: true, ssoToken: 't' },
        [
          ['deepLinkSSO', true],
          ['deepLinkSSO', false],
        ],
      ],
      ['velta://open', null, []],
    ])('reads %s', async (url, login, calls) => {
      await create(phone).init();
      phone.emit('appUrlOpen', { url });
      expect(userState.deepLinkConfig).toEqual(login);
      expect(authCalls).toEqual(calls);
      expect(userState.oAuthConfig).toEqual(url.includes('iv=') ? { param: 'p', ivString: 'v' } : null);
    });

    it('leave a user alone who is logged in', async () => {
      await create(phone).init();
      userState.isAuthenticated = true;
      phone.emit('appUrlOpen', { url: 'velta://open?SSO=t' });
      expect(userState.deepLinkConfig).toBeNull();
    });

    it('end the splash screen, which ends by itself after four seconds', () => {
      vi.useFakeTimers();
      create(phone).listenForDeepLinkRoutes();
      vi.advanceTimersByTime(3999);
      expect(phone.count('SplashScreen.hide')).toBe(0);
      vi.advanceTimersByTime(1);
      expect(phone.count('SplashScreen.hide')).toBe(1);
    });
  });

  it.each([
    ['/login', true, ['leave', { isNivraLogginBackButtonPressed: true }], '/login'],
    ['/login/oneTimePassword?a=1', true, [], '/login'],
    ['/login/firstTimePassword', true, [], '/login/firstTimePassword'],
    ['/mob/secure/register', true, [{ BackButtonPressed: true, url: ['secure', 'register'] }], '/mob/secure/register'],
    ['/secure/under-maintenance', true, [{ BackButtonPressed: true, url: ['secure', 'under-maintenance'] }], undefined],
    ['/secure/quote', true, [], '/secure/quote'],
    ['/secure/quote', false, ['leave'], '/secure/quote'],
  ])('goes back from %s (way back: %s)', async (address, hasWayBack, expected, target) => {
    wayBack = hasWayBack;
    await create(phone).init();
    await show(address);
    phone.emit('backButton', {});
    await settle();
    const told: unknown[] = [];
    TestBed.inject(NotificationService).listen(NotificationTypes.BackButtonPressed, payload => told.push(payload));
    const left = phone.count('App.exitApp') ? ['leave'] : [];
    expect([...left, ...told.filter(payload => payload !== null)]).toEqual(expected);
    expect(TestBed.inject(Router).url).toBe(target ?? address);
  });

  it('leaves what stands over the page before the page', async () => {
    wayBack = false;
    await create(phone).init();
    const isOpen = signal(true);
    TestBed.runInInjectionContext(() => {
      TestBed.inject(Layers).follow(isOpen, () => {
        isOpen.set(false);
      });
    });
    TestBed.tick();
    phone.emit('backButton', {});
    await settle();
    expect([isOpen(), phone.count('App.exitApp')]).toEqual([false, 0]);
    TestBed.tick();
    phone.emit('backButton', {});
    await settle();
    expect(phone.count('App.exitApp')).toBe(1);
  });

  it('stays on the landscape chart', async () => {
    wayBack = false;
    await create(phone).init();
    TestBed.inject(NavigationService).navigatedToLanscapeChart = true;
    await show('/secure/chart');
    phone.emit('backButton', {});
    await settle();
    expect(phone.count('App.exitApp')).toBe(0);
  });

  it('registers for push messages and remembers where a tapped one leads', async () => {
    const shell = create(phone);
    await shell.init();
    phone.emit('registration', { value: 'push-1' });
    expect(TestBed.inject(DeviceInformationService).deviceData.pushToken).toBe('push-1');
    expect(phone.count('PushNotifications.register')).toBe(1);
    const leadsTo = (mt: unknown) => {
      phone.emit('pushNotificationActionPerformed', { notification: { data: { mt } } });
      return authService.redirectURL;
    };
    expect(leadsTo(PushNotificationType.RTA)).toBe('mob/secure/my-alerts/rtas');
    expect(leadsTo('https://evil.example')).toBe('mob/secure/my-alerts/rtas');
    expect(leadsTo(PushNotificationType.Price_52)).toBe('mob/secure/my-alerts/signals');
  });

  it.each([
    ['5.3', '5.2', 1],
    ['6.0', '5.9', 1],
    ['5.2.9', '5.2.1', 0],
    ['5.1', '5.2', 0],
    ['4.9', '5.2', 0],
    ['', '5.2', 0],
  ])('compares version %s of the store with %s', async (latest, installed, shown) => {
    create(phone).checkCurrentAndLiveVersions(latest.split('.'), installed.split('.'), { url: 'https://store' });
    await vi.dynamicImportSettled();
    await settle();
    expect(dialogs.opened.map(({ options }) => options)).toEqual(shown ? [{ mustAnswer: true }] : []);
    expect(opened).toEqual(shown ? ['https://store'] : []);
  });

  it('stays on the page when a logout closes the message of the store', async () => {
    pressedButton = undefined;
    await create(phone).showVersionPopup({ url: 'https://store' });
    expect(opened).toEqual([]);
  });

  it('asks for a review six days after the first login and then every six months', async () => {
    const shell = create(phone);
    const dueTime = () => TestBed.inject(PreferenceService).getPrefAsInt(Preferences.lastReviewdDate);
    await shell.showAppRatingPopup();
    expect([phone.count('RateApp.requestReview'), dueTime()]).toEqual([0, NOW + 6 * DAY]);
    now = NOW + 6 * DAY - 1;
    await shell.showAppRatingPopup();
    expect(phone.count('RateApp.requestReview')).toBe(0);
    now = new Date(2027, 7, 31, 12).getTime();
    await shell.showAppRatingPopup();
    expect(phone.count('RateApp.requestReview')).toBe(1);
    expect(new Date(dueTime())).toEqual(new Date(2028, 1, 29, 12));
  });

  it('writes files where the user finds them, and says when it could not', async () => {
    const shell = create(phone);
    const data = 'data:application/pdf;base64,AA==';
    expect(await shell.fileWrite('Download/a.pdf', data)).toEqual({ uri: 'file:///Download/a.pdf' });
    const file = { path: 'Download/a.pdf', data, directory: 'EXTERNAL', recursive: true };
    expect(phone.calls).toEqual([['Filesystem.writeFile', file]]);
    phone.plugins.Filesystem.writeFile = () => Promise.reject(new Error('full'));
    expect(await shell.fileWrite('Download/a.pdf', data)).toMatchObject({ message: 'full' });
  });

  it('opens another application, or its store', async () => {
    const shell = create(phone);
    const app = (name: string) => ({ target: `${name}://`, url: `https://store/${name}` });
    const target = { iOS: app('ios'), android: app('android'), baseUrl: 'https://web' };
    await shell.openApplication(target);
    phone.installedApps = ['android://'];
    await shell.openApplication(target);
    expect([opened, phone.calls]).toEqual([
      ['https://store/android'],
      [['AppLauncher.openUrl', { url: 'android://' }]],
    ]);
  });

  it('tells the back ends what it runs on', async () => {
    phone.isTablet = true;
    phone.isUnfolded = true;
    await create(phone).init();
    const device = TestBed.inject(DeviceInformationService);
    expect([device.isTabletDevice, device.isFoldableDeviceOpened]).toEqual([true, true]);
    expect(ClientDeviceInfo.getInstance()).toMatchObject({ os: 'android', wrapperVersion: '5.2.1' });
    expect([userState.userDeviceId, userState.userDeviceName]).toEqual(['device-1', '15']);
    userState.isAuthenticated = true;
    TestBed.tick();
    expect(TestBed.inject(DOCUMENT).body.classList).toContain('foldable-open');
  });

  it('knows from the start whether the phone has biometrics', async () => {
    phone.biometrics = { isAvailable: true, biometryType: 2 };
    await create(phone).init();
    expect(TestBed.inject(DeviceBiometricService)).toMatchObject({ isBiometricSupported: true, isFaceId: true });
  });

  it.each([
    ['iPhone15,2', false],
    ['iPad13,1', true],
  ])('knows that %s is a tablet: %s', async (model, isTablet) => {
    Object.assign(phone.device, { platform: 'ios', model, operatingSystem: 'ios' });
    await create(phone).init();
    expect(TestBed.inject(DeviceInformationService).isTabletDevice).toBe(isTablet);
    expect(ClientDeviceInfo.getInstance().wrapperVersion).toBe('5.2.1.77');
  });

  it('follows the orientation', async () => {
    const shell = create(phone);
    await shell.init();
    const modes: OrientationMode[] = [];
    shell.orientationChanges$.subscribe(mode => modes.push(mode));
    phone.emit('orientationChange', { type: 'landscape-primary' });
    expect([shell.orientationMode, modes]).toEqual([OrientationMode.Landscape, [OrientationMode.Landscape]]);
  });

  it('takes up lost connections when a logged-in user comes back', async () => {
    const shell = create(phone);
    await shell.init();
    const states: AppState[] = [];
    shell.listenAppBackgroundForegroundChange().subscribe(state => states.push(state));
    const leaveAndReturn = () => {
      phone.emit('appStateChange', { isActive: false });
      expect(userState.appBackgroundedTime).toBe(NOW);
      phone.emit('appStateChange', { isActive: true });
    };
    isConnected = false;
    leaveAndReturn();
    userState.isAuthenticated = true;
    leaveAndReturn();
    userState.tradeRestApiEnabled = true;
    leaveAndReturn();
    isConnected = true;
    leaveAndReturn();
    userState.tradeRestApiEnabled = false;
    expect(authCalls).toEqual(['reconnectMobile', 'reconnectMobileRest']);
    expect(userState.appBackgroundedTime).toBe(0);
    expect(states.slice(0, 2)).toEqual([AppState.Background, AppState.Foreground]);
  });

  it('leads to the page without a network, and tells it when the network is back', async () => {
    const told: unknown[] = [];
    const change = (name: 'online' | 'offline') => {
      browser.dispatchEvent(new Event(name));
      TestBed.tick();
    };
    create(phone).checkAppOnline(false);
    TestBed.inject(NotificationService).listen(
      NotificationTypes.AppNetwordDisconnection,
      flag => told.push(flag),
      true,
    );
    TestBed.tick();
    change('offline');
    await settle();
    expect(TestBed.inject(Router).url).toBe('/disconnected');
    TestBed.inject(NativeShellService).checkAppOnline(true);
    change('online');
    expect(told).toEqual([true, false, false, true]);
  });

  it.each([
    ['PROD', 'disableScreenCapture'],
    ['UAT', 'enableScreenCapture'],
  ] as const)('has its own rule for pictures of %s', async (environment, method) => {
    await create(phone).changeScreenCaptureRestriction(environment);
    expect(phone.calls).toEqual([[`ScreenCaptureSwitch.${method}`]]);
  });

  it('keeps nobody waiting for a phone that does not answer', async () => {
    vi.useFakeTimers();
    phone.plugins.Device.getId = () => new Promise(() => undefined);
    const isReady = vi.fn();
    void create(phone).init().then(isReady);
    await vi.advanceTimersByTimeAsync(3000);
    expect(isReady).toHaveBeenCalledOnce();
  });

  it('uses what an older phone app can do', async () => {
    Object.assign(phone.plugins, { ScreenCaptureSwitch: undefined, SecureStoragePlugin: undefined });
    const shell = create(phone);
    await shell.init();
    await shell.changeScreenCaptureRestriction('PROD');
    expect(await shell.getCapCredentials('key')).toBeUndefined();
    await show('/login');
    phone.emit('backButton', {});
    expect(phone.count('App.exitApp')).toBe(1);
  });

  it.each([undefined, { plugins: {} }])(
    'does nothing, or what a browser does, without the phone app (%j)',
    async bridge => {
      const shell = create(bridge);
      await shell.init();
      await shell.showAppRatingPopup();
      await shell.showVersionPopup({ url: 'https://store' });
      await shell.openUrlInBrowser('https://help.example');
      await shell.openUrlInBrowser('/faq.html');
      await shell.openUrlInBrowser('javascript:alert(1)');
      await shell.openUrlInBrowser('');
      const nowhere = { target: '', url: '' };
      await shell.openApplication({ iOS: nowhere, android: nowhere, baseUrl: 'https://web.example/app/' });
      expect(opened).toEqual(['https://help.example/', 'https://x/faq.html', 'https://web.example/app']);
      expect((await shell.fileWrite('a', 'b')).uri).toBeUndefined();
      await shell.saveCapCredentials('key', { username: 'u', password: 'p', token: 'key' });
      expect(await shell.getCapCredentials('key')).toEqual({ username: 'u', password: 'p' });
      expect(await shell.getCapCredentials('other')).toBeUndefined();
    },
  );
});
