/*
 * Drives the tab pages through a real router and compares the address and the texts that are
 * shown; the last table tests the rules for offering a tab without opening a page. The routes are
 * built once and shared by the cases. What varies is held in mayOpen and cryptoSymbols, which the
 * guard and the store stub read when they are called, so a case may still change them after the
 * setup. Both open and click end in settle, whose one string holds the address followed by the
 * parts on show.
 */
import { Location } from '@angular/common';
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { By } from '@angular/platform-browser';
import { RouteReuseStrategy, Router, provideRouter } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { ExchangeFeature, MarketOverviewTab } from '@protocol/codes/market-data';
import { WidgetTypes } from '@app/config/views/widget-types';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { EntitlementService } from '@app/core/entitlements/entitlement.service';
import { MobileRouteReuseStrategy } from '@app/core/navigation/mobile-route-reuse-strategy';
import { VIEW_LOADERS } from '@app/core/navigation/view-loaders';
import { ActiveChildTabs } from '@app/core/preferences/active-child-tabs.service';
import { PriceMasterDataStore } from '@app/stores/market-data/master-data/price-master-data-store';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { UserState } from '@auth/user-state';
import { LayoutOneByOneComponent } from '../layouts/layout-one-by-one.component';
import { BaseWidgetComponent } from '../widget/base-widget.component';
import { EntitledTabPageComponent } from './entitled-tab-page.component';
import { BOND_TAB, SymbolTabFacts, isTabOffered } from './symbol-tab-rules';
import { SymbolTabsComponent } from './symbol-tabs.component';
import { TabLead } from './tab-lead';
import { TabPageComponent } from './tab-page.component';
import { tabRoutes } from './tab-routes';

@Component({ selector: 'app-first', template: 'first', host: { class: 'part' } })
class First extends BaseWidgetComponent {
  /**
   * Static, so that it collects the calls from whichever instance the router creates. Nothing
   * empties it between cases, so a case that reads it must clear it first.
   */
  static readonly life: string[] = [];
  protected override onViewAppear(): void {
    First.life.push('appears');
  }
  protected override onViewDisappear(): void {
    First.life.push('disappears');
  }
}
@Component({ selector: 'app-second', template: 'second', host: { class: 'part' } })
class Second {}
@Component({ selector: 'app-header', template: 'header', host: { class: 'part' } })
class Header {}
@Component({ selector: 'app-bond', template: 'bond', host: { class: 'part' } })
class Bond {}

describe('tab pages', () => {
  // The children come out as header 0, phone routes 1, overview 2 and news 3, and the cases with a
  // saved tab count on this order. They also store that tab under the widgetId given here.
  const tabs = tabRoutes(
    [
      { label: 'CRYPTO', url: 'overview', component: First },
      { label: 'NEWS', url: 'news', component: Second, canActivate: [() => mayOpen] },
    ],
    { component: Header },
    { widgetId: WidgetTypes.TradeRequests },
  );
  // The header is among these routes too, so when a bond appears without one, the page has left it
  // out.
  const symbolTabs = tabRoutes(
    [
      { label: 'NEWS', url: 'news', component: Second },
      { label: 'OVERVIEW', url: BOND_TAB, component: Bond },
    ],
    { component: Header },
  );
  let mayOpen: boolean;
  let cryptoSymbols: unknown[];
  let harness: RouterTestingHarness;

  beforeEach(async () => {
    // Both are set anew before each case, because cases turn them to false or to an empty list.
    [mayOpen, cryptoSymbols] = [true, ['BTC']];
    // A DOM such as jsdom has no scrollIntoView. This is a plain assignment, so restoring the
    // mocks does not take it away again.
    Element.prototype.scrollIntoView = vi.fn();
    // For the kept page, data comes after the spread and replaces that of the tabs. It therefore
    // has to spread tabs.data again, or the page would lose its list of tabs.
    TestBed.configureTestingModule({
      providers: [
        provideRouter([
          { path: 'page', component: TabPageComponent, ...tabs },
          { path: 'requests', component: EntitledTabPageComponent, ...tabs },
          { path: 'symbol', component: SymbolTabsComponent, ...symbolTabs },
          {
            path: 'kept',
            component: LayoutOneByOneComponent,
            children: [
              { path: 'page', component: TabPageComponent, ...tabs, data: { ...tabs.data, reuse: true } },
              { path: 'other', component: Second },
            ],
          },
          { path: 'elsewhere', component: Header },
        ]),
        { provide: VIEW_LOADERS, useValue: { [WidgetTypes.FixedIncomeStoreProfile]: () => Promise.resolve(Bond) } },
        { provide: RouteReuseStrategy, useExisting: MobileRouteReuseStrategy },
        {
          provide: PriceMasterDataStore,
          useValue: { getGMSData: () => ({ [MarketOverviewTab.Crypto]: { 4: cryptoSymbols } }) },
        },
      ],
    });
    // Creating the harness instantiates the test injector, so the providers have to be complete
    // before this.
    harness = await RouterTestingHarness.create();
  });

  // The reuse strategy and the user state are reached statically here, not through the injector,
  // so a new TestBed alone would not renew them for the next case.
  afterEach(() => {
    vi.restoreAllMocks();
    MobileRouteReuseStrategy.deactivateOutlets();
    UserState.getInstance().clearInstance(true);
  });

  async function open(address: string): Promise<string> {
    await harness.navigateByUrl(address);
    return settle();
  }

  /** What the page shows below its tabs, and where. */
  async function settle(): Promise<string> {
    await harness.fixture.whenStable();
    const page = harness.routeNativeElement;
    // The class is on the hosts of the small components above, so the texts come in document
    // order, as in "header first". A host that is itself the routed element is not counted, since
    // only its descendants are searched.
    const content = [...(page?.querySelectorAll('.part') ?? [])].map(({ textContent }) => textContent);
    return `${TestBed.inject(Router).url} ${content.join(' ')}`;
  }

  // Counts the buttons from 0, so 1 is the news tab. If there is no such button, nothing is
  // clicked and the page is described as it stands.
  async function click(tab: number): Promise<string> {
    harness.routeNativeElement?.querySelectorAll('button')[tab]?.click();
    return settle();
  }

  // A tab asked for by directlyNavigateTab wins over the one in the path, as the last row shows:
  // overview gives way to news, the parameter disappears and SYM stays.
  it.each([
    ['/page', '/page/overview header first'],
    ['/page?SYM=1', '/page/overview?SYM=1 header first'],
    ['/page/news', '/page/news header second'],
    ['/page/mobile/news', '/page/mobile/news header second'],
    ['/page?directlyNavigateTab=news', '/page/news header second'],
    ['/requests?directlyNavigateTab=overview', '/requests/overview header first'],
    ['/requests/overview?SYM=1&directlyNavigateTab=news', '/requests/news?SYM=1 header second'],
  ])('%s opens %s', async (address, shown) => {
    expect(await open(address)).toBe(shown);
  });

  it('leads back past the address that asked for a tab', async () => {
    // The harness does not start the router's listening to the history, and without it the step
    // back would change the location but not the page.
    TestBed.inject(Router).setUpLocationChangeListener();
    await open('/kept/other');
    await open('/page?directlyNavigateTab=news');
    TestBed.inject(Location).back();
    // The navigation that back() sets off returns no promise to await, so the page is polled until
    // it has arrived.
    await expect.poll(settle).toBe('/kept/other second');
  });

  it('follows a click, the address, and stays when a tab refuses', async () => {
    await open('/page/overview');
    expect(await click(1)).toBe('/page/news header second');
    // An address without a tab opens the first one only on a fresh page. Here the page is already
    // on news and stays there.
    expect(await open('/page')).toBe('/page/news header second');
    expect(await open('/page/overview')).toBe('/page/overview header first');
    mayOpen = false;
    // The guard now refuses news, so neither the address nor the marked button may move.
    expect(await click(1)).toBe('/page/overview header first');
    expect(harness.routeNativeElement?.querySelector('button')?.className).toBe('active');
  });

  it('keeps the tab that was chosen while the page is led to another symbol', async () => {
    await open('/page/overview');
    // Clicked directly and not through the helper, which would wait for the page to settle. The
    // next navigation has to start while the one to the news tab is still under way.
    harness.routeNativeElement?.querySelectorAll('button')[1]?.click();
    expect(await open('/page')).toBe('/page/news header second');
  });

  it('leads what stands in a slide to another tab, for the same symbol', async () => {
    await open('/page/news?SYM=1');
    // Taken from the injector of a component inside a slide, to prove that content gets the
    // TabLead of the page around it.
    const lead = harness.routeDebugElement?.query(By.css('.slide .part')).injector.get(TabLead);
    expect([lead?.hasTab('overview'), lead?.hasTab('unknown')]).toEqual([true, false]);
    lead?.leadToTab('overview');
    expect(await settle()).toBe('/page/overview?SYM=1 header first');
  });

  it('leaves out a tab without content, with its slide', async () => {
    // Emptied before the page opens. The address names the tab that has just lost its content, so
    // the page has to move on to news.
    cryptoSymbols = [];
    expect(await open('/page/overview')).toBe('/page/news header second');
    expect(harness.routeNativeElement?.querySelectorAll('.slide')).toHaveLength(1);
  });

  it('shows a bond only the page of its own, without a header', async () => {
    UserState.getInstance().exchangeList = ['BOND'];
    const bond = TestBed.inject(ExchangeDataStore).getOrAddStock(['BOND', 'B1']);
    bond.setReferenceData({});
    bond.setValues({ assetClass: AssetClassTypes.FixedIncome });
    const address = 'exchangeCode=BOND&symbolCode=B1';
    await open(`/symbol/news?${address}`);
    // The address asks for news, and the page may turn to the bond tab only after open has
    // returned, hence the polling.
    await expect.poll(settle).toBe(`/symbol/bond?${address} bond`);
    expect(harness.routeNativeElement?.querySelectorAll('.slide')).toHaveLength(1);
  });

  it('puts the widgets of a kept page to sleep, and leaves the user where he goes', async () => {
    // The getter is replaced on the prototype, so it also holds for a service instance that exists
    // already.
    vi.spyOn(DeviceInformationService.prototype, 'isMobileDevice', 'get').mockReturnValue(true);
    First.life.length = 0;
    expect(await open('/kept/page')).toBe('/kept/page/overview header first');
    expect(await open('/kept/other')).toBe('/kept/other second');
    expect(First.life).toEqual(['appears', 'disappears']);
    expect(await open('/kept/page/overview')).toBe('/kept/page/overview header first');
    expect(First.life).toEqual(['appears', 'disappears', 'appears']);
    await open('/kept/other');
    // The page was left on overview. A tab asked for by the address has to win over the one it was
    // kept with.
    expect(await open('/kept/page?directlyNavigateTab=news')).toBe('/kept/page/news header second');
  });

  // Saved is the number of the tab counted from 1. For 2, the number stored is 2 + 1 = 3, and
  // child 3 is news; 0 stays 0 and stands for nothing saved.
  it.each([
    { saved: 2, isEntitled: true, shown: '/requests/news header second' },
    { saved: 2, isEntitled: false, shown: '/requests/overview header first' },
    { saved: 0, isEntitled: true, shown: '/requests/overview header first' },
  ])(
    'opens the requests once on the saved tab $saved (entitled: $isEntitled)',
    async ({ saved, isEntitled, shown }) => {
      UserState.getInstance().enableFaceLift = true;
      TestBed.inject(EntitlementService).addEntitlement('requestsRibbonTab|news', Number(isEntitled));
      // the routes below the page are the header, those for phones and the tabs
      TestBed.inject(ActiveChildTabs).set(WidgetTypes.TradeRequests, saved && saved + 1);
      expect(await open('/requests')).toBe(shown);
      // The number is back at 0 in each of the rows, even where the user may not see the saved
      // tab, so it cannot open that tab a second time.
      expect(TestBed.inject(ActiveChildTabs).get(WidgetTypes.TradeRequests)).toBe(0);
    },
  );

  const { Equity, Forex } = AssetClassTypes;
  const { MarketDepthByOrder, OptionChain } = ExchangeFeature;
  // Each row names only what differs from a share on a desktop without special features. Phones
  // lose depth and time-sales, and the feature for market depth brings back depth alone.
  it.each<[string, Partial<SymbolTabFacts>, readonly ExchangeFeature[], string]>([
    ['a share on a desktop', {}, [], 'overview depth time-sales corporate-actions fundamental news research'],
    ['a share on a phone', { isMobileDevice: true }, [], 'overview corporate-actions fundamental news research'],
    [
      'a share on a full exchange',
      { isMobileDevice: true },
      [MarketDepthByOrder, OptionChain],
      'overview depth option-chain corporate-actions fundamental news research',
    ],
    ['a currency on a phone', { isMobileDevice: true, assetClass: Forex }, [], 'overview'],
    [
      'a product of the store',
      { isMobileDevice: true, assetClass: Forex, isStoreSymbol: true },
      [],
      'overview corporate-actions',
    ],
    [
      'a share of the United States',
      { isUsShare: true },
      [],
      'overview depth time-sales corporate-actions fundamental news research analysts peers',
    ],
    [
      'the edition of the group',
      { isGroupEdition: true, isMobileDevice: true },
      [],
      'overview corporate-actions fundamental news',
    ],
  ])('offers the tabs of %s', (_, special, features, expected) => {
    // The facts of a row are spread last, so that they override these defaults.
    const facts = {
      isMobileDevice: false,
      assetClass: Equity,
      isStoreSymbol: false,
      isUsShare: false,
      isGroupEdition: false,
      ...special,
    };
    const hasFeature = (feature: ExchangeFeature) => features.includes(feature);
    // Filtering keeps this order, so the expected strings must list their tabs in the same one.
    const urls =
      'overview depth time-sales option-chain corporate-actions fundamental news research analysts peers'.split(' ');
    expect(urls.filter(url => isTabOffered(url, { ...facts, hasFeature })).join(' ')).toBe(expected);
  });
});
