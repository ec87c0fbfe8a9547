import 'fake-indexeddb/auto';
import { NoopScrollStrategy } from '@angular/cdk/overlay';
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { MatDialog, MatDialogConfig } from '@angular/material/dialog';
import { Subject } from 'rxjs';
import { AppMode } from '@app/config/app-mode';
import { WidgetTypes } from '@app/config/views/widget-types';
import { SymbolSearchMode } from '@app/constants/market-screens';
import { AppConfig } from '@app/core/configuration/app-config';
import { ConfigService } from '@app/core/configuration/config.service';
import { DesktopBridgeService } from '@app/core/desktop/desktop-bridge.service';
import { DialogBoxResult, DialogMessage, FrameworkDialogs } from '@app/core/dialogs/framework-dialogs';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { LocalizationService } from '@app/core/localization/localization.service';
import { NativeShellService } from '@app/core/native/native-shell.service';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { VIEW_LOADERS } from '@app/core/navigation/view-loaders';
import { PravoApiService } from '@app/core/partner-payment/pravo-api.service';
import { CONSOLE, LOCATION } from '@app/core/platform/browser';
import { fakeConsole } from '@app/core/platform/testing';
import { PreferenceService } from '@app/core/preferences/preference.service';
import { AuthService } from '@app/core/session/auth.service';
import { TradeSession } from '@app/stores/trading/login/trade-session.service';
import { UserState } from '@auth/user-state';
import { ComponentUtilHelperService } from './component-util-helper.service';

const ACME = { exchangeCode: 'NSDQ', symbolCode: 'ACME' };

@Component({ template: '' })
class PageComponent {}

describe('ComponentUtilHelperService', () => {
  const userState = UserState.getInstance();
  const localization = { activeLanguageCode: 'AR', isRTL: () => localization.activeLanguageCode === 'AR' };
  const console = fakeConsole();
  let config: AppConfig;
  let configService: { appMode: AppMode };
  let isDesktop: boolean;
  let customerId: string;
  /** What has happened, as [what, with what]. */
  let events: unknown[][];
  let messages: [DialogMessage, MatDialogConfig | undefined][];
  let dialogs: { config: MatDialogConfig; closed: Subject<unknown> }[];
  let answer: DialogBoxResult | undefined;
  let service: ComponentUtilHelperService;

  const note =
    (name: string) =>
    (...values: unknown[]) =>
      void events.push([name, ...values]);

  beforeEach(() => {
    [events, messages, dialogs, isDesktop, customerId] = [[], [], [], false, ''];
    answer = DialogBoxResult.First;
    console.lines.length = 0;
    localization.activeLanguageCode = 'AR';
    userState.clearInstance(true);
    Object.assign(userState, { isSSO: false, enableFaceLift: false });
    config = { serviceAgreement: { arUrl: 'ar.pdf', enUrl: 'en.pdf' } };
    const getStringConfigVal = (section: keyof AppConfig, key?: string) => {
      const value = config[section] as Record<string, unknown> | undefined;
      return Promise.resolve(key === undefined ? value : value?.[key]);
    };
    configService = Object.assign({ appMode: AppMode.WEB }, { getStringConfigVal });
    const language = new Proxy({}, { get: (_, key) => String(key) });
    const open = (_: unknown, dialogConfig: MatDialogConfig) => {
      const closed = new Subject<unknown>();
      dialogs.push({ config: dialogConfig, closed });
      return { afterClosed: () => closed, close: () => closed.next(undefined) };
    };
    const openMessage = (message: DialogMessage, dialogConfig?: MatDialogConfig) => {
      messages.push([message, dialogConfig]);
      return Promise.resolve(answer);
    };
    const loader = () => Promise.resolve(PageComponent);
    TestBed.configureTestingModule({
      providers: [
        { provide: AuthService, useValue: { logOut: note('logOut') } },
        { provide: CONSOLE, useValue: console },
        { provide: ConfigService, useValue: configService },
        {
          provide: DesktopBridgeService,
          useValue: { isDesktopApp: () => isDesktop, shell: { openExternal: note('external') } },
        },
        { provide: FrameworkDialogs, useValue: { openMessage } },
        { provide: LOCATION, useValue: { origin: 'https://velta', assign: note('leave') } },
        { provide: LocalizationService, useValue: Object.assign(localization, { language }) },
        { provide: MatDialog, useValue: { open } },
        { provide: NativeShellService, useValue: { openUrlInBrowser: note('browser') } },
        {
          provide: NavigationService,
          useValue: { navigateToRootView: note('root'), navigateToChildView: note('child') },
        },
        { provide: PravoApiService, useValue: { initiateSetupSession: note('link') } },
        { provide: PreferenceService, useValue: { getPrefAsString: () => customerId } },
        { provide: TradeSession, useValue: { updateTradingRights: note('rights') } },
        { provide: VIEW_LOADERS, useValue: { aboutUs: loader, symbolSearch: loader, pravo: loader } },
      ],
    });
    service = TestBed.inject(ComponentUtilHelperService);
  });

  it.each([
    [false, null, 'LOGOUT_CONFIRM_CONTENT'],
    [true, 'TRNL2KVR', 'KVR_TO_CLIENT_LOGOUT_CONFIRM'],
    [true, 'OTHER', 'LOGOUT_CONFIRM_CONTENT'],
  ])('asks before it logs out (partner: %s, %s)', async (isSSORedirector, integrationType, content) => {
    Object.assign(userState, { isSSORedirector, integrationType });
    await service.logoutApplication();
    expect(messages[0]?.[0]).toMatchObject({ title: 'CONFIRM', content, btnLabel1: 'YES', btnLabel2: 'NO' });
    expect(events).toEqual([['logOut']]);
    for (answer of [DialogBoxResult.Second, undefined]) await service.logoutApplication();
    expect(events).toHaveLength(1);
  });

  it('leaves the scrolling of the page alone where there is none', async () => {
    await service.logoutApplication();
    configService.appMode = AppMode.VELTA;
    await service.logoutApplication();
    const strategies = messages.map(([, dialogConfig]) => dialogConfig?.scrollStrategy);
    expect(strategies).toEqual([undefined, expect.any(NoopScrollStrategy)]);
  });

  it.each([
    [true, false, false, ['browser', 'mob-ar']],
    [false, true, true, ['external', 'desktop-en']],
    [false, false, true, ['browser', 'v3-en']],
    [false, false, false, undefined],
  ])('opens the help (phone: %s, wrapper: %s, workstation: %s)', async (isPhone, inWrapper, isWorkstation, opened) => {
    config = {
      help: {
        'help-mob': { EN: 'mob-en', AR: 'mob-ar' },
        'help-desktop': { EN: 'desktop-en', AR: '' },
        'help-v3': { EN: 'v3-en' },
        help: { EN: '' },
      },
    };
    isDesktop = inWrapper;
    userState.enableFaceLift = isWorkstation;
    await service.openHelp(isPhone);
    expect(events).toEqual(opened ? [opened] : []);
    expect(console.lines.join().includes('Help URL is not configured properly')).toBe(!opened);
  });

  it('opens and closes the about page by turns', async () => {
    await service.openAboutUs(false);
    await service.openAboutUs(false);
    await service.openAboutUs(false);
    expect(dialogs).toHaveLength(2);
    const data = { url: 'shared-remote-resources/about-us-ar.html', version: service.appVersion };
    expect(dialogs[0]?.config).toMatchObject({ width: '700px', height: '530px', data });
    expect(dialogs[0]?.config.data).toHaveProperty('serviceAgreement', 'ar.pdf');
  });

  it('shows the about page of a phone as a view', async () => {
    localization.activeLanguageCode = 'EN';
    await service.openAboutUs(true, true);
    await service.openAboutUs(true);
    const data = expect.objectContaining({ serviceAgreement: 'en.pdf' });
    expect(events).toEqual([
      ['root', WidgetTypes.AboutUs, data],
      ['child', WidgetTypes.AboutUs, data],
    ]);
  });

  it.each([
    [true, false, null, 'V2_SWITCH_CONFIRM', 'https://velta/?mode=0'],
    [false, false, 'unused', 'V3_SWITCH_CONFIRM', 'https://velta/?mode=1'],
    [false, true, 'a+b=', 'V3_SWITCH_CONFIRM', 'https://velta/login?SSO=a%2Bb%3D&mode=1'],
  ])('changes the look (workstation: %s, partner: %s)', async (isWorkstation, isSSO, ssoToken, content, address) => {
    Object.assign(userState, { enableFaceLift: isWorkstation, isSSO, ssoToken });
    expect(await service.confirmVersionSwitch()).toBe(true);
    expect([messages[0]?.[0].content, events]).toEqual([content, [['leave', address]]]);
    answer = DialogBoxResult.Second;
    expect(await service.confirmVersionSwitch()).toBe(false);
    expect(events).toHaveLength(1);
  });

  it('links an account before its first partner payment', async () => {
    await service.initiatePravoPayment();
    expect(events).toEqual([['link']]);
    customerId = 'cus-9';
    await service.initiatePravoPayment();
    expect([messages.length, dialogs.length]).toEqual([1, 1]);
  });

  it('hands the found symbol to whoever asked', async () => {
    const found: unknown[] = [];
    const filters = { exchangeList: ['NSDQ'], assetClass: null };
    await service.onSymbolSearch(false, SymbolSearchMode.CommonAppSearch, filters, symbol => found.push(symbol));
    dialogs[0]?.closed.next(undefined);
    dialogs[0]?.closed.next(ACME);
    expect(found).toEqual([ACME]);
    expect(dialogs[0]?.config).toMatchObject({
      width: '840px',
      height: '600px',
      data: { customExchangeList: ['NSDQ'] },
    });
  });

  it.each([
    [undefined, true],
    [false, true],
    [true, false],
    [SymbolSearchMode.WatchListSymbolAddition, false],
  ])('shows a symbol that nobody asked for everywhere (kind: %s)', async (kind, noUpdateNeeded) => {
    const changes: unknown[] = [];
    TestBed.inject(NotificationService).listen(NotificationTypes.SymbolChange, change => changes.push(change), true);
    await service.onSymbolSearch(false, kind);
    dialogs[0]?.closed.next({ ...ACME, dispCode: 'ACME' });
    expect(userState.defaultSymbol).toEqual(ACME);
    expect(changes).toEqual([{ ...ACME, noUpdateNeeded }]);
  });

  it('searches on a page of its own on phones, whose address carries everything', async () => {
    await service.onSymbolSearch(true, undefined, { exchangeList: ['GLF'], filterConfigData: { page: 2 } });
    const parameters = {
      customExchangeList: '["GLF"]',
      filterData: '{"page":2}',
      isPopupMode: false,
      isChildView: true,
    };
    expect(events).toEqual([['child', WidgetTypes.SymbolSearch, expect.objectContaining(parameters)]]);
  });
});
