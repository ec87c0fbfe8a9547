import { Location } from '@angular/common';
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import {
  NavigationCancel,
  NavigationEnd,
  NavigationSkipped,
  RouteReuseStrategy,
  Router,
  RouterOutlet,
  Routes,
  mapToCanActivate,
  mapToCanActivateChild,
  mapToResolve,
  provideRouter,
} from '@angular/router';
import { Subject, filter, firstValueFrom, of } from 'rxjs';
import { AppMode } from '@app/config/app-mode';
import { ConfigService } from '@app/core/configuration/config.service';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { LocalizationService } from '@app/core/localization/localization.service';
import { MobileRouteReuseStrategy } from '@app/core/navigation/mobile-route-reuse-strategy';
import { CONSOLE } from '@app/core/platform/browser';
import { fakeConsole } from '@app/core/platform/testing';
import { PreferenceService } from '@app/core/preferences/preference.service';
import { AuthService } from '@app/core/session/auth.service';
import { SessionEndService } from '@app/core/events/session-end.service';
import { ThemeService } from '@app/core/theme/theme.service';
import { UserState } from '@auth/user-state';
import { LanguageGuard } from './language.guard';
import { LoginGuard } from './login.guard';
import { ModeRedirectComponent } from './mode-redirect.component';
import { ThemeResolver } from './theme.resolver';
import { VeltaPreloadingStrategy } from './velta-preloading-strategy';

let pagesMade = 0;

@Component({ template: '{{ number }}' })
class Page {
  readonly number = ++pagesMade;
}

@Component({ imports: [RouterOutlet], template: '<router-outlet />' })
class Frame {}

describe('routing', () => {
  const userState = UserState.getInstance();
  const device = { isMobileDevice: true };
  const auth = { redirectURL: null as string | null };
  const configuration = { appMode: AppMode.VELTA };
  const localization = {
    availableLanguages: ['EN', 'AR'],
    activeLanguageCode: 'AR',
    hasTexts: true,
    init: () => Promise.resolve(localization.hasTexts),
  };
  const themes: string[] = [];
  const preferences = { isInitialPrefSet: false, theme: 'LADY', copy: new Subject<true>() };

  async function open(routes: Routes, address: string): Promise<string> {
    TestBed.configureTestingModule({
      providers: [
        provideRouter(routes),
        { provide: RouteReuseStrategy, useExisting: MobileRouteReuseStrategy },
        { provide: AuthService, useValue: auth },
        { provide: ConfigService, useValue: configuration },
        { provide: CONSOLE, useValue: fakeConsole() },
        { provide: DeviceInformationService, useValue: device },
        { provide: LocalizationService, useValue: localization },
        {
          provide: PreferenceService,
          useValue: {
            isInitialPrefSet: false,
            getPrefAsString: () => preferences.theme,
            initialPrefResolveListner: () => preferences.copy,
          },
        },
        {
          provide: ThemeService,
          useValue: {
            supportedThemes: { LIGHT: {}, DARK: {}, LADY: {} },
            replaceThemeClass: (theme: string) => themes.push(`page ${theme}`),
            changeThemeAndUpdatePref: (theme: string) => themes.push(theme),
          },
        },
      ],
    });
    await TestBed.inject(Router).navigateByUrl(address);
    return TestBed.inject(Router).url;
  }

  afterEach(() => {
    userState.isAuthenticated = false;
  });

  it('lets only a logged-in user in, and remembers where the others wanted to go', async () => {
    const routes = [
      { path: 'secure/:page', canActivate: mapToCanActivate([LoginGuard]), component: Page },
      { path: 'login', component: Page },
    ];
    expect(await open(routes, '/secure/orders?SYM=1')).toBe('/login');
    expect(auth.redirectURL).toBe('/secure/orders?SYM=1');
    userState.isAuthenticated = true;
    await TestBed.inject(Router).navigateByUrl('/secure/orders');
    expect(TestBed.inject(Router).url).toBe('/secure/orders');
  });

  it('does not take the next user to the pages of the one before him', async () => {
    auth.redirectURL = null;
    userState.isAuthenticated = true;
    await open(
      [
        { path: 'secure/:page', canActivate: mapToCanActivate([LoginGuard]), component: Page },
        { path: 'login', component: Page },
      ],
      '/secure/orders?SYM=1',
    );
    const router = TestBed.inject(Router);
    router.setUpLocationChangeListener();
    await router.navigateByUrl('/login');
    userState.isAuthenticated = false;
    const isOver = firstValueFrom(
      router.events.pipe(filter(event => event instanceof NavigationEnd || event instanceof NavigationSkipped)),
    );
    TestBed.inject(Location).back();
    await isOver;
    expect([router.url, auth.redirectURL]).toEqual(['/login', null]);
  });

  it('keeps the pages of the former user closed to the way back, and opens those of the new one', async () => {
    userState.isAuthenticated = true;
    const guards = {
      canActivate: mapToCanActivate([LoginGuard]),
      canActivateChild: mapToCanActivateChild([LoginGuard]),
    };
    await open(
      [
        { path: 'secure', ...guards, component: Frame, children: [{ path: ':page', component: Page }] },
        { path: 'login', component: Page },
      ],
      '/secure/orders?SYM=1',
    );
    const router = TestBed.inject(Router);
    router.setUpLocationChangeListener();
    await TestBed.inject(SessionEndService).endSession();
    for (const address of ['/login', '/secure/quote', '/secure/chart']) await router.navigateByUrl(address);
    const goBack = async (steps: number) => {
      const isOver = firstValueFrom(
        router.events.pipe(filter(event => event instanceof NavigationEnd || event instanceof NavigationCancel)),
      );
      TestBed.inject(Location).historyGo(-steps);
      await isOver;
      return router.url;
    };
    expect(await goBack(3)).toBe('/secure/chart');
    await router.navigateByUrl('/secure/depth');
    await router.navigateByUrl('/secure/chart');
    expect(await goBack(1)).toBe('/secure/depth');
  });

  it.each([
    { address: '/ar?mode=1', hasTexts: true, page: '/login?mode=1', language: 'AR' },
    { address: '/en', hasTexts: true, page: '/login', language: 'EN' },
    { address: '/fr?mode=1', hasTexts: true, page: '/login?mode=1', language: 'AR' },
    { address: '/fr', hasTexts: false, page: '/login', language: 'EN' },
    { address: '/en', hasTexts: false, available: [], page: '/login', language: 'AR' },
  ])('$address leads to $page in $language', async ({ address, hasTexts, available, page, language }) => {
    const availableLanguages = available ?? ['EN', 'AR'];
    Object.assign(localization, { activeLanguageCode: 'AR', hasTexts, availableLanguages });
    const routes = [
      { path: 'login', component: Page },
      { path: ':lan', canActivate: mapToCanActivate([LanguageGuard]), component: Page },
    ];
    expect(await open(routes, address)).toBe(page);
    expect(localization.activeLanguageCode).toBe(language);
  });

  it('shows the login page light and the other pages as the user likes them', async () => {
    const resolve = { theme: mapToResolve(ThemeResolver) };
    await open([{ path: ':page', resolve, component: Page }], '/secure');
    preferences.theme = 'DARK';
    preferences.copy.next(true); // the server's copy has arrived
    expect(themes).toEqual(['LADY', 'DARK']);
    TestBed.inject(ThemeResolver).resolve({ routeConfig: { path: 'login' } });
    expect(themes.at(-1)).toBe('page LIGHT');
  });

  it.each([
    [AppMode.MOBILE, AppMode.MOBILE],
    ['unknown', AppMode.VELTA],
    [undefined, AppMode.VELTA],
  ])('the word "%s" before an address chooses the mode %s', async (mode, appMode) => {
    configuration.appMode = AppMode.VELTA;
    const routes: Routes = [
      { path: 'mob', children: [{ path: '**', component: ModeRedirectComponent, data: { mode } }] },
      { path: '**', component: Page },
    ];
    await open(routes, '/');
    const root = TestBed.createComponent(Frame);
    await TestBed.inject(Router).navigateByUrl('/mob/secure/orders?a=1');
    await root.whenStable();
    expect(TestBed.inject(Router).url).toBe('/secure/orders?a=1');
    expect(configuration.appMode).toBe(appMode);
    const isWorkstation = appMode === AppMode.VELTA;
    expect([userState.enableFaceLift, document.body.classList.contains('velta')]).toEqual([
      isWorkstation,
      isWorkstation,
    ]);
  });

  describe('kept pages', () => {
    const overview = [{ path: 'overview', component: Page, data: { reuse: true } }];
    const routes = [
      { path: 'a', component: Frame, children: overview },
      { path: 'b', component: Frame, children: [{ path: 'overview', component: Page, data: { reuse: true } }] },
      { path: 'list', component: Frame, data: { reuse: true }, children: [{ path: '', component: Page }] },
      { path: 'login', component: Page },
    ];

    /** What each address shows; the kept pages are given up before the last one where `isEnd` says so. */
    async function visit(addresses: readonly string[], isEnd = false): Promise<string[]> {
      await open(routes, '/login');
      const root = TestBed.createComponent(Frame);
      const shown: string[] = [];
      for (const [index, address] of addresses.entries()) {
        if (isEnd && index === addresses.length - 1) MobileRouteReuseStrategy.deactivateOutlets();
        await TestBed.inject(Router).navigateByUrl(address);
        await root.whenStable();
        shown.push((root.nativeElement as HTMLElement).textContent.trim());
      }
      return shown;
    }

    afterEach(() => {
      MobileRouteReuseStrategy.deactivateOutlets();
      device.isMobileDevice = true;
    });

    it('come back as they were left, each at its own address', async () => {
      const [first, second, again] = await visit(['/a/overview', '/b/overview', '/a/overview']);
      expect(second).not.toBe(first);
      expect(again).toBe(first);
    });

    it('come back with the pages in them, where the customer was', async () => {
      await open(routes, '/login');
      const root = TestBed.createComponent(Frame);
      const visitPage = async (address: string) => {
        await TestBed.inject(Router).navigateByUrl(address);
        await root.whenStable();
        return (root.nativeElement as HTMLElement).querySelector('ng-component ng-component');
      };
      const list = await visitPage('/list');
      Object.assign(list ?? {}, { scrollTop: 120 });
      await visitPage('/login');
      Object.assign(list ?? {}, { scrollTop: 0 }); // as browsers do with what leaves the document
      expect(await visitPage('/list')).toBe(list);
      expect(list?.scrollTop).toBe(120);
    });

    it.each([
      ['the session has ended', true, true],
      ['the device is no phone', false, false],
    ])('are gone when %s', async (_, isMobileDevice, isEnd) => {
      device.isMobileDevice = isMobileDevice;
      const [first, , again] = await visit(['/a/overview', '/login', '/a/overview'], isEnd);
      expect(again).not.toBe(first);
    });
  });

  it('loads ahead only what asks for it', () => {
    TestBed.configureTestingModule({ providers: [{ provide: CONSOLE, useValue: fakeConsole() }] });
    const strategy = TestBed.inject(VeltaPreloadingStrategy);
    const load = vi.fn(() => of('feature'));
    for (const data of [undefined, {}, { preload: true }]) strategy.preload({ path: 'store', data }, load);
    expect(strategy.preloadedModules).toEqual(['store']);
    expect(load).toHaveBeenCalledOnce();
  });
});
