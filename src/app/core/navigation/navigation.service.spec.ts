import { Location } from '@angular/common';
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Router, provideRouter } from '@angular/router';
import { ViewId } from '@app/config/views/view-list';
import { WidgetTypes } from '@app/config/views/widget-types';
import { UserState } from '@auth/user-state';
import { DeviceInformationService } from '../device/device-information.service';
import { NotificationTypes } from '../events/notification-types';
import { NotificationService } from '../events/notification.service';
import { CommonHelperService } from '../formatting/common-helper.service';
import { ConfigService } from '../configuration/config.service';
import { LocalizationService } from '../localization/localization.service';
import { CONSOLE, FETCH } from '../platform/browser';
import { fakeConsole } from '../platform/testing';
import { SessionEndService } from '../events/session-end.service';
import { NavigationService } from './navigation.service';

@Component({ template: '' })
class Page {}

const { Portfolio, Orders, DetailQuote, Chart, News } = WidgetTypes;

describe('NavigationService', () => {
  // Read by the guard of the catch-all route, which stands on the page to be entered: false
  // refuses the way to any address that falls to that route.
  let mayLeave: boolean;
  // The service keeps this very object, so a test may turn `isMobileDevice` on or off between two
  // calls.
  const device = { isMobileDevice: false, isNativeApp: false };
  let service: NavigationService;
  let router: Router;
  let fetchAnswer: () => Promise<Response>;

  beforeEach(async () => {
    device.isMobileDevice = false;
    mayLeave = true;
    TestBed.configureTestingModule({
      providers: [
        provideRouter([
          { path: 'secure/chart', canActivate: [() => false], component: Page },
          { path: 'secure/entered', component: Page, data: { widgetId: Orders } },
          {
            path: 'secure/news',
            resolve: { broken: () => Promise.reject(new Error('broken')) },
            component: Page,
          },
          { path: '**', component: Page, canActivate: [() => mayLeave], runGuardsAndResolvers: 'always' },
        ]),
        { provide: CONSOLE, useValue: fakeConsole() },
        { provide: DeviceInformationService, useValue: device },
        {
          provide: CommonHelperService,
          useValue: {
            // For `portfolio` this gives the address `secure/portfolio` and the title `PORTFOLIO`,
            // which the tests expect literally.
            getWidgetConfig: (id: ViewId) => ({ id, url: `secure/${id}`, tooltip: id.toUpperCase() }),
            getAbsoluteUrl: (url: string) => `/${url.replace(/^\//, '')}`,
            // The query is cut off, so a parent address holds none. What stands behind the
            // question mark after a way back comes from the data of the stack entry.
            getPlainUrl: (url: string) => url.split('?')[0],
          },
        },
        { provide: ConfigService, useValue: { getStringConfigVal: () => Promise.resolve('https://bank.example/r') } },
        { provide: LocalizationService, useValue: { language: { TRNL_REDIRECT_ERR: 'Not led back' } } },
        { provide: FETCH, useValue: () => fetchAnswer() },
      ],
    });
    service = TestBed.inject(NavigationService);
    router = TestBed.inject(Router);
    await openRoot(Portfolio);
  });

  // `navigateToRootView` returns nothing to await, so this polls the stack, which is set once the
  // router has shown the page. The identifier must differ from the present root, or the first
  // check passes while the navigation still runs.
  async function openRoot(id: ViewId, parameters?: Record<string, string>): Promise<void> {
    service.navigateToRootView(id, parameters);
    await vi.waitFor(() => {
      expect(service.getRootViewId()).toBe(id);
    });
  }

  const views = () => service.navWidgetStack.map(({ childView }) => childView.id);

  it('opens a page in a tab of the workstation, and by itself in other frames and on phones', async () => {
    const asked: unknown[] = [];
    const { FaceliftNewWidgetNavigation } = NotificationTypes;
    const tabs = TestBed.inject(NotificationService).listen(FaceliftNewWidgetNavigation, tab => asked.push(tab), true);
    const userState = UserState.getInstance();
    userState.enableFaceLift = true;
    service.openPage(Chart, 'GLF~1010');
    // A phone gets the page by itself even while the facelift is on. The pages opened here differ
    // from the one before, so that each wait has a change to see.
    device.isMobileDevice = true;
    service.openPage(Orders);
    userState.enableFaceLift = false;
    await vi.waitFor(() => {
      expect(views()).toEqual([Orders]);
    });
    device.isMobileDevice = false;
    service.openPage(Portfolio);
    await vi.waitFor(() => {
      expect(views()).toEqual([Portfolio]);
    });
    expect(asked).toEqual([{ id: Chart, exgSym: 'GLF~1010' }]);
    tabs.unsubscribe();
  });

  it('leads to a child view and back, and from the root view nowhere', async () => {
    await service.navigateToChildView(DetailQuote, { symbolCode: 'ACME' });
    expect(router.url).toBe('/secure/detailQuote?symbolCode=ACME');
    expect(service.shownView()).toMatchObject({ config: { id: DetailQuote }, parameters: { symbolCode: 'ACME' } });
    expect(await service.backToParent()).toBe(true);
    expect(router.url).toBe('/secure/portfolio');
    // With one entry left the answer is false, yet the service still starts a navigation to the
    // root's own address and leaves the stack as it is.
    expect(await service.backToParent()).toBe(false);
    expect(views()).toEqual([Portfolio]);
  });

  it('leads back to a page that was loaded at its own address', async () => {
    // Ending the session empties the stack. The next child view must then make the entry below
    // itself from the page that the router shows.
    await TestBed.inject(SessionEndService).endSession();
    await router.navigateByUrl('/secure/entered?headerTitle=Call%20us');
    await service.navigateToChildView(DetailQuote);
    expect(service.isBackButtonVisible()).toBe(true);
    expect(await service.backToParent()).toBe(true);
    // The title from the link is dropped when that entry is made, so it is missing from the
    // address on the way back.
    expect(router.url).toBe('/secure/entered');
    expect(views()).toEqual([Orders]);
  });

  it('leads back to what the page was about, also after its address was changed by hand', async () => {
    await service.navigateToChildView(DetailQuote, { symbolCode: 'ACME' });
    await router.navigateByUrl('/secure/detailQuote?symbolCode=OTHER');
    // Opening the next view compares the query in the address with the top entry and takes over
    // `OTHER`. Without that step the way back would lead to `ACME`.
    await service.navigateToChildView(Orders);
    await service.backToParent();
    expect(router.url).toBe('/secure/detailQuote?symbolCode=OTHER');
    await service.backToParent();
    expect(router.url).toBe('/secure/portfolio');
  });

  it("follows the browser's own way back", async () => {
    // No initial navigation runs here, which would otherwise make the router listen for the
    // browser's way back.
    router.setUpLocationChangeListener();
    await service.navigateToChildView(DetailQuote, { symbolCode: 'ACME' });
    TestBed.inject(Location).back();
    await vi.waitFor(() => {
      expect(router.url).toBe('/secure/portfolio');
    });
    expect(views()).toEqual([Portfolio]);
    expect(service.title()).toBe('PORTFOLIO');
  });

  // The two fail differently: the guard of the chart makes the navigation resolve to false, the
  // resolver of the news makes it reject. Both must end in false with the stack untouched.
  it.each([Chart, News])('does not note %s, which the router does not show', async id => {
    expect(await service.navigateToChildView(id)).toBe(false);
    expect(views()).toEqual([Portfolio]);
    expect(service.shownView()?.config.id).toBe(Portfolio);
  });

  it('stays on a page that refuses to be left, with its way back', async () => {
    await service.navigateToChildView(Orders);
    mayLeave = false;
    // The service shortens the stack before it navigates and puts the old one back after the
    // refusal.
    expect(await service.backToParent()).toBe(false);
    expect(await service.navigateToChildView(DetailQuote)).toBe(false);
    expect(views()).toEqual([Portfolio, Orders]);
    mayLeave = true;
    expect(await service.backToParent()).toBe(true);
  });

  it('opens a view again at the address that is shown', async () => {
    await service.navigateToChildView(Orders);
    // The router skips a navigation to the address that it already shows. The service counts this
    // as shown because the addresses are equal, and adds a second entry.
    expect(await service.navigateToChildView(Orders)).toBe(true);
    expect(views()).toEqual([Portfolio, Orders, Orders]);
  });

  it('tells the frame the title of the page, also one that changes', async () => {
    expect([service.title(), service.isCustomTitle(), service.isBackButtonVisible()]).toEqual([
      'PORTFOLIO',
      false,
      false,
    ]);
    await service.navigateToChildView(Orders, { hideHeaderBar: true });
    // Merged into the parameters of the top entry without a navigation, so `hideHeaderBar` from
    // the line before survives. It was given as a boolean and is compared as text.
    service.updateParentData({ headerTitle: 'My orders' });
    expect([service.title(), service.isCustomTitle(), service.isBackButtonVisible()]).toEqual([
      'My orders',
      true,
      true,
    ]);
    expect(service.hideHeaderBar()).toBe(true);
  });

  it('takes another address out of the parameters of a root view', async () => {
    const parameters = { navUrl: '/desktop/secure/orders', side: '1' };
    await openRoot(Orders, parameters);
    expect(router.url).toBe('/desktop/secure/orders?side=1');
    // `navUrl` is deleted from the caller's own object, not from a copy.
    expect(parameters).toEqual({ side: '1' });
  });

  it('comes back from a child view at another address', async () => {
    await openRoot(Orders, { side: '1' });
    await service.navigateToChildView(DetailQuote, { navUrl: '/desktop/secure/portfolio', symbol: 'ACME' });
    expect(router.url).toBe('/desktop/secure/portfolio?symbol=ACME');
    await service.backToParent();
    expect(router.url).toBe('/secure/orders?side=1');
  });

  it('goes two pages back from a page inside a widget', async () => {
    await service.navigateToChildView(Orders);
    // The flag must be the boolean true. The way back then takes the parent address of the orders,
    // `/secure/portfolio`, instead of that of the quote, while one entry leaves the stack.
    await service.navigateToChildView(DetailQuote, { isWidgetPage: true });
    await service.backToParent();
    expect(router.url).toBe('/secure/portfolio');
    expect(views()).toEqual([Portfolio, Orders]);
  });

  // Exchange and symbol are handed back as a pair, so the third row, with the exchange alone,
  // changes nothing. The last row shows that a desktop hands nothing back. Expected values are
  // endings of the address, which lets the second row leave out the path.
  it.each([
    [true, { filterData: '{"a":1}' }, '/secure/portfolio?filterData=%7B%22a%22:1%7D'],
    [true, { selectedExchangeCode: 'GLF', selectedSymbolCode: '1' }, '?selectedExchangeCode=GLF&selectedSymbolCode=1'],
    [true, { selectedExchangeCode: 'GLF' }, '/secure/portfolio'],
    [false, { filterData: '{"a":1}' }, '/secure/portfolio'],
  ])('on a phone (%s) a child hands %j back', async (isMobileDevice, parameters, expected) => {
    device.isMobileDevice = isMobileDevice;
    await service.navigateToChildView(DetailQuote, parameters);
    await service.backToParent();
    expect(router.url.endsWith(expected)).toBe(true);
  });

  it('leaves the next user no way back', async () => {
    await service.navigateToChildView(Orders);
    await TestBed.inject(SessionEndService).endSession();
    // False as at a root view, but with an empty stack no navigation is started.
    expect(await service.backToParent()).toBe(false);
  });

  describe('the way back to a partner', () => {
    const session = { civilID: '28', clientLang: 'EN', selectedTheme: 'DARK', integrationType: 'TRNL2KVR' };
    // Returns a function that builds a new response at each call, since the body of a response can
    // be read just once.
    const json =
      (body: object, status = 200) =>
      () =>
        Promise.resolve(new Response(JSON.stringify(body), { status }));

    // A refusal and an error both answer with 500: the body tells them apart, and a refusal brings
    // the translated reason. Addresses that don't begin with https give null, and so does an
    // unknown partner despite a good answer.
    it.each([
      [
        'a secure address',
        session,
        json({ url: 'https://bank.example/home' }),
        { status: 1, url: 'https://bank.example/home' },
      ],
      ['a refusal', session, json({ status: 'FAIL' }, 500), { status: 0, reason: 'Not led back' }],
      ['a script', session, json({ url: 'javascript:alert(1)' }), null],
      ['a plain address', session, json({ url: 'http://bank.example/' }), null],
      ['an error', session, json({}, 500), null],
      ['no answer', session, () => Promise.reject(new Error('timeout')), null],
      ['an unknown partner', { ...session, integrationType: 'X' }, json({ url: 'https://x.example' }), null],
    ])('%s', async (_, partner, answer, expected) => {
      // Set after the service was made, which works because the provided fetch looks the variable
      // up when it is called.
      fetchAnswer = answer;
      expect(await service.navigateUsingSSORedirector(partner)).toEqual(expected);
      expect(UserState.getInstance().isAppKillTriggered).toBe(false);
    });
  });
});
