/*
 * Tests the helper service through Angular's TestBed, with most collaborators replaced by small
 * fakes. Calls to the fakes made with note land in the shared events list, and dialogs land in
 * windows.opened, answered with whatever the variable answer holds. The fakes read such variables
 * when they are called, so a test can change them after beforeEach has created the service.
 * SymbolSearch and NotificationService have no replacement here, so the symbol tests run through
 * them as well. The first import provides IndexedDB globally and therefore precedes the
 * application's own imports.
 */
import 'fake-indexeddb/auto';
import { TestBed } from '@angular/core/testing';
import { WidgetTypes } from '@app/config/views/widget-types';
import { SymbolSearchMode } from '@app/constants/market-screens';
import { AppConfig } from '@app/core/configuration/app-config';
import { ConfigService } from '@app/core/configuration/config.service';
import { DesktopBridgeService } from '@app/core/desktop/desktop-bridge.service';
import { DialogBoxResult } from '@app/core/dialogs/dialog-message';
import { FakeWindows } from '@app/core/dialogs/testing';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { LocalizationService } from '@app/core/localization/localization.service';
import { NativeShellService } from '@app/core/native/native-shell.service';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { PartnerLink } from '@app/core/partner-payment/partner-link.service';
import { CONSOLE, LOCATION } from '@app/core/platform/browser';
import { fakeConsole } from '@app/core/platform/testing';
import { PreferenceService } from '@app/core/preferences/preference.service';
import { AuthService } from '@app/core/session/auth.service';
import { TradeSession } from '@app/stores/trading/login/trade-session.service';
import { UserState } from '@auth/user-state';
import { ComponentUtilHelperService } from './component-util-helper.service';

const ACME = { exchangeCode: 'NSDQ', symbolCode: 'ACME' };

describe('ComponentUtilHelperService', () => {
  const userState = UserState.getInstance();
  // isRTL refers to the constant itself, which works because it runs only after the assignment.
  // The object outlives a single test, so beforeEach sets the language back to AR.
  const localization = { activeLanguageCode: 'AR', isRTL: () => localization.activeLanguageCode === 'AR' };
  const console = fakeConsole();
  let config: AppConfig;
  let isDesktop: boolean;
  let hasOtherWindows: boolean;
  let customerId: string;
  /** What has happened, as [what, with what]. */
  let events: unknown[][];
  let answer: DialogBoxResult | undefined;
  let windows: FakeWindows;
  let service: ComponentUtilHelperService;

  // Looks up events at the time of the call, so it writes to the fresh array of the current test.
  // It returns undefined, which the service can await like a finished promise.
  const note =
    (name: string) =>
    (...values: unknown[]) =>
      void events.push([name, ...values]);

  beforeEach(() => {
    // Back to a plain browser with no other windows and no linked customer; tests turn on what
    // they need.
    [events, isDesktop, hasOtherWindows, customerId] = [[], false, false, ''];
    // First is the button that confirms, so questions are agreed to unless a test says otherwise.
    answer = DialogBoxResult.First;
    windows = new FakeWindows(() => answer);
    // Emptied in place, because the console object is shared by all the tests.
    console.lines.length = 0;
    localization.activeLanguageCode = 'AR';
    // The user state is a singleton, so what one test has set would otherwise reach the next.
    userState.clearInstance(true);
    Object.assign(userState, { isSSO: false, enableFaceLift: false });
    config = { serviceAgreement: { arUrl: 'ar.pdf', enUrl: 'en.pdf' } };
    // Without a key it gives the whole section, with one just that entry, and undefined when the
    // section is missing. Reading config on each call lets the help test replace it after the
    // service has been created.
    const getStringConfigVal = (section: keyof AppConfig, key?: string) => {
      const value = config[section] as Record<string, unknown> | undefined;
      return Promise.resolve(key === undefined ? value : value?.[key]);
    };
    // Gives each text key back as its own text, so expectations can name keys such as 'CONFIRM'
    // and need no translations.
    const language = new Proxy({}, { get: (_, key) => String(key) });
    TestBed.configureTestingModule({
      providers: [
        {
          provide: AuthService,
          useValue: { signOut: note('logOut'), endsOtherPages: () => Promise.resolve(hasOtherWindows) },
        },
        { provide: CONSOLE, useValue: console },
        { provide: ConfigService, useValue: { getStringConfigVal } },
        {
          provide: DesktopBridgeService,
          useValue: { isDesktopApp: () => isDesktop, shell: { openExternal: note('external') } },
        },
        windows.provider,
        { provide: LOCATION, useValue: { origin: 'https://velta', assign: note('leave') } },
        { provide: LocalizationService, useValue: Object.assign(localization, { language }) },
        { provide: NativeShellService, useValue: { openUrlInBrowser: note('browser') } },
        {
          provide: NavigationService,
          useValue: { navigateToRootView: note('root'), navigateToChildView: note('child') },
        },
        { provide: PartnerLink, useValue: { begin: note('link') } },
        { provide: PreferenceService, useValue: { getPrefAsString: () => customerId } },
        { provide: TradeSession, useValue: { updateTradingRights: note('rights') } },
      ],
    });
    service = TestBed.inject(ComponentUtilHelperService);
  });

  // The third case has a text of its own for its integration type. The fourth is a partner user
  // too, but with a type that has none, and must get the common question.
  it.each([
    [false, null, false, 'LOGOUT_CONFIRM_CONTENT'],
    [false, null, true, 'LOGOUT_CONFIRM_CONTENT LOGOUT_OTHER_WINDOWS'],
    [true, 'TRNL2KVR', false, 'KVR_TO_CLIENT_LOGOUT_CONFIRM'],
    [true, 'OTHER', false, 'LOGOUT_CONFIRM_CONTENT'],
  ])(
    'asks before it logs out (partner: %s, %s, others: %s)',
    async (isSSORedirector, integrationType, others, content) => {
      Object.assign(userState, { isSSORedirector, integrationType });
      hasOtherWindows = others;
      // The second call starts before the first has ended, as with a double press. One window and
      // one logOut show that both share the same question.
      await Promise.all([service.logoutApplication(), service.logoutApplication()]);
      expect(windows.opened).toHaveLength(1);
      expect(windows.opened[0]?.data).toMatchObject({
        title: 'CONFIRM',
        content,
        btnLabel1: 'LOGOUT',
        btnLabel2: 'BTN_CANCEL',
      });
      expect(events).toEqual([['logOut']]);
      // The loop assigns the shared variable itself: first the cancel button, then no answer at
      // all. Neither may add a second logOut to the events.
      for (answer of [DialogBoxResult.Second, undefined]) await service.logoutApplication();
      expect(events).toHaveLength(1);
    },
  );

  // The language is AR throughout. The second case has an empty Arabic address and the third has
  // none, so both take the English one; in the last even the English one is empty, so nothing
  // opens.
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
    // The error has to be logged exactly when no address was found.
    expect(console.lines.join().includes('Help URL is not configured properly')).toBe(!opened);
  });

  // Three calls open, close and open again, hence two windows. The third opens a new one only if
  // closing has made the service forget the first.
  it('opens and closes the about page by turns', async () => {
    await service.openAboutUs(false);
    await service.openAboutUs(false);
    await service.openAboutUs(false);
    expect(windows.opened).toHaveLength(2);
    // The language code AR appears in lower case in the name of the page.
    const data = { url: 'shared-remote-resources/about-us-ar.html', version: service.appVersion };
    expect(windows.opened[0]).toMatchObject({ view: WidgetTypes.AboutUs, data });
    expect(windows.opened[0]?.data).toHaveProperty('serviceAgreement', 'ar.pdf');
  });

  // With the second argument the view becomes the root, without it a child. English also switches
  // the agreement from ar.pdf to en.pdf.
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

  // The second case has a token but is no partner user, so the token stays out of the address. In
  // the third, 'a+b=' has to arrive encoded as a%2Bb%3D.
  it.each([
    [true, false, null, 'V2_SWITCH_CONFIRM', 'https://velta/?mode=0'],
    [false, false, 'unused', 'V3_SWITCH_CONFIRM', 'https://velta/?mode=1'],
    [false, true, 'a+b=', 'V3_SWITCH_CONFIRM', 'https://velta/login?SSO=a%2Bb%3D&mode=1'],
  ])('changes the look (workstation: %s, partner: %s)', async (isWorkstation, isSSO, ssoToken, content, address) => {
    Object.assign(userState, { enableFaceLift: isWorkstation, isSSO, ssoToken });
    expect(await service.confirmVersionSwitch()).toBe(true);
    expect([windows.opened[0]?.data['content'], events]).toEqual([content, [['leave', address]]]);
    // A refusal gives false and must not leave the page, so the single event from before remains
    // the only one.
    answer = DialogBoxResult.Second;
    expect(await service.confirmVersionSwitch()).toBe(false);
    expect(events).toHaveLength(1);
  });

  // With an empty customer id the payment leads to the question and the link but opens no payment
  // window. Once there is an id the window opens without a question, so the views are one dialog
  // and then Pravo.
  it('links an account before its first partner payment', async () => {
    await service.initiatePravoPayment();
    expect(events).toEqual([['link']]);
    customerId = 'cus-9';
    await service.initiatePravoPayment();
    expect(windows.opened.map(({ view }) => view)).toEqual(['dialogBox', WidgetTypes.Pravo]);
  });

  it('hands the found symbol to whoever asked', async () => {
    const found: unknown[] = [];
    const filters = { exchangeList: ['NSDQ'], assetClass: null };
    // The first search is dismissed without a symbol, the second ends with one. Only the second
    // may reach the callback.
    for (const chosen of [undefined, ACME]) {
      const search = service.onSymbolSearch(false, SymbolSearchMode.CommonAppSearch, filters, symbol =>
        found.push(symbol),
      );
      // The list of windows grows with each round, so the last one belongs to this search. It is
      // closed before the promise is awaited, since the search ends with what the window was
      // closed with.
      windows.opened.at(-1)?.close(chosen);
      await search;
    }
    expect(found).toEqual([ACME]);
    expect(windows.opened[0]?.data).toMatchObject({ customExchangeList: ['NSDQ'] });
  });

  // Leaving the kind out and passing false count the same. The flag true counts as adding to the
  // watchlist, just like the mode itself.
  it.each([
    [undefined, true],
    [false, true],
    [true, false],
    [SymbolSearchMode.WatchListSymbolAddition, false],
  ])('shows a symbol that nobody asked for everywhere (kind: %s)', async (kind, noUpdateNeeded) => {
    const changes: unknown[] = [];
    // Listening starts before the search, so that the change cannot be missed.
    TestBed.inject(NotificationService).listen(NotificationTypes.SymbolChange, change => changes.push(change), true);
    const search = service.onSymbolSearch(false, kind);
    // The extra dispCode has to be dropped: both the default symbol and the notification are
    // expected with the two codes alone.
    windows.opened[0]?.close({ ...ACME, dispCode: 'ACME' });
    await search;
    expect(userState.defaultSymbol).toEqual(ACME);
    expect(changes).toEqual([{ ...ACME, noUpdateNeeded }]);
  });

  it('searches on a page of its own on phones, whose address carries everything', async () => {
    await service.onSymbolSearch(true, undefined, { exchangeList: ['GLF'], filterConfigData: { page: 2 } });
    // The list and the filter object travel as JSON text, while the two flags stay booleans.
    const parameters = {
      customExchangeList: '["GLF"]',
      filterData: '{"page":2}',
      isPopupMode: false,
      isChildView: true,
    };
    // Other parameters may be present; these four must have exactly these values.
    expect(events).toEqual([['child', WidgetTypes.SymbolSearch, expect.objectContaining(parameters)]]);
  });
});
