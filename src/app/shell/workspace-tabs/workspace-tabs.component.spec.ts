/*
 * Drives the real component through the router, the notification bus and the preferences, with the
 * remote files, the configuration value and the view loaders replaced. Before a test the component
 * is started once with a default symbol and known preferences. Tests then act on the strip and
 * compare its tabs, the address and what was saved. Leaving and coming back is played by
 * destroying the component and making it again from the preferences.
 */
import { Component, Type } from '@angular/core';
import { ComponentFixture, TestBed } from '@angular/core/testing';
import { Router, provideRouter } from '@angular/router';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { WidgetTypes } from '@app/config/views/widget-types';
import { EntitlementService } from '@app/core/entitlements/entitlement.service';
import { veltaWorkspaceTabItems } from '@app/config/views/workspace-tabs';
import { ConfigService } from '@app/core/configuration/config.service';
import { SnackBarMessage } from '@app/core/events/notification-payloads';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { VIEW_LOADERS } from '@app/core/navigation/view-loaders';
import { JsonFiles } from '@app/core/platform/json-files';
import { PriceEntitlements } from '@app/core/price/login/price-entitlements';
import { PriceAnswerHandlers } from '@app/core/price/price-answer-handlers';
import { PreferenceService } from '@app/core/preferences/preference.service';
import { Preferences } from '@app/core/preferences/preferences';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { WidgetLibraryService } from '@app/widget-framework/workspace/widget-library.service';
import { UserState } from '@auth/user-state';
import { WorkspaceCatalogue } from './workspace-catalogue.service';
import { WorkspaceTabsComponent } from './workspace-tabs.component';

@Component({ template: '' })
class PageComponent {}

// The component calls this after rendering whenever a tab is active, so the stub has to be there
// before the first fixture.
Element.prototype.scrollIntoView = vi.fn(); // nothing is laid out here

const page = (): Promise<Type<unknown>> => Promise.resolve(PageComponent);
/**
 * A guard that lets the route through after 50 ms, which keeps a navigation running while the tabs
 * load.
 */
const late = (): Promise<boolean> => new Promise(resolve => setTimeout(resolve, 50, true));
const [firstLayout] = veltaWorkspaceTabItems.customLayouts;
/**
 * Entry d has a loader below but enabled 0, and e is enabled but has no loader; the first test
 * expects neither of them in the catalogue.
 */
const workSpaces = {
  a: { layout: 'workspaceDefault', enabled: 1, groupId: 1, status: 1, active: 1 },
  b: { layout: 'orderList', enabled: 1, groupId: 1 },
  c: { layout: 'chart', enabled: 1, groupId: 3 },
  d: { layout: 'portfolio', enabled: 0, groupId: 1 },
  e: { layout: 'screener', enabled: 1, groupId: 2 },
};

describe('WorkspaceTabsComponent', () => {
  // One instance is shared by the whole program, so the symbol set before a test has to be taken
  // away after it.
  const userState = UserState.getInstance();
  let fixture: ComponentFixture<WorkspaceTabsComponent>;
  let tabs: WorkspaceTabsComponent;
  let preferences: PreferenceService;

  beforeEach(async () => {
    userState.defaultSymbol = { exchangeCode: 'KAD', symbolCode: 'AVRB' };
    // The wildcard route lets addresses without a route of their own settle on the empty page. The
    // slow route and the one with a widgetId serve the tests on late navigation and on refused
    // views.
    TestBed.configureTestingModule({
      providers: [
        WorkspaceCatalogue,
        provideRouter([
          { path: 'secure/slow/chart', component: PageComponent, canActivate: [late] },
          { path: 'secure/orders', component: PageComponent, data: { widgetId: WidgetTypes.Orders } },
          { path: '**', component: PageComponent },
        ]),
        { provide: JsonFiles, useValue: { read: () => Promise.resolve({ workSpaces }) } },
        { provide: VIEW_LOADERS, useValue: { orderList: page, chart: page, portfolio: page } },
      ],
    });
    vi.spyOn(TestBed.inject(ConfigService), 'getConfigVal').mockResolvedValue(undefined);
    preferences = TestBed.inject(PreferenceService);
    // Without this nothing would be saved, as the last test shows, and coming back would find no
    // tabs.
    preferences.isInitialPrefSet = true;
    await open();
  });

  afterEach(() => {
    userState.defaultSymbol = null;
  });

  async function open(address = '/secure/workspace/workspaceDefault'): Promise<void> {
    // The address comes first, because the component chooses its first tab by it.
    await TestBed.inject(Router).navigateByUrl(address);
    fixture = TestBed.createComponent(WorkspaceTabsComponent);
    tabs = fixture.componentInstance;
    // The flag is set at the end of loading, after the first page has been opened, so the strip is
    // complete from here on.
    await vi.waitUntil(() => tabs.isWorkspaceLoaded());
    await fixture.whenStable();
  }

  /** As on another device: only the preferences are left. */
  async function comeBack(address?: string): Promise<void> {
    fixture.destroy();
    // This map belongs to a service that outlives the component; left filled, it could hide that
    // something was missing from the preferences.
    TestBed.inject(WidgetLibraryService).openedCustomWorkspaces.clear();
    await open(address);
  }

  // Reads the drawn strip as texts, with a star after the active tab.
  const names = () =>
    [...(fixture.nativeElement as HTMLElement).querySelectorAll('.tab')].map(
      tab => `${tab.querySelector('.tab__name')?.textContent.trim() ?? ''}${tab.matches('.active') ? '*' : ''}`,
    );
  // The same notation for the identifiers, taken from the signals and so without waiting for a
  // rendering.
  const ids = () => tabs.tabs().map(({ id }) => (id === tabs.activeTabId() ? `${id}*` : id));
  // The members of this object are the names of the workspaces, which is why two of the same name
  // can't be kept.
  const savedWorkspaces = () => JSON.parse(preferences.getPrefAsString(Preferences.Workspaces)) as object;

  async function createWorkspace(): Promise<void> {
    if (firstLayout) tabs.openNewLayout(firstLayout);
    await fixture.whenStable();
  }

  it('offers what the institution, the user and this version have in common', () => {
    const catalogue = TestBed.inject(WorkspaceCatalogue);
    expect(catalogue.predefinedTabs().map(({ id }) => id)).toEqual(['workspaceDefault', 'orderList', 'chart']);
    expect(catalogue.workspaceGroups().map(({ id }) => id)).toEqual([1, 3]);
    // Portfolio is switched off in the file, so the catalogue doesn't find it and openNewTab
    // returns without touching the strip.
    tabs.openNewTab('portfolio');
    expect(ids()).toEqual(['workspaceDefault*']);
  });

  it('waits for what the user may see, so that he gets the same pages each day', async () => {
    const catalogue = TestBed.inject(WorkspaceCatalogue);
    TestBed.inject(PriceEntitlements).request();
    const loading = catalogue.loadTabConfigs();
    const answer = { MT: PriceMessageTypes.UserEntitlements, ENTITLEMENTS: { orderList: 0 } };
    // The answer arrives in a later task, when loadTabConfigs has already begun. Had it not
    // waited, orderList would still be among the offered tabs.
    setTimeout(() => {
      for (const handle of TestBed.inject(PriceAnswerHandlers).find(answer)) handle(answer);
    });
    await loading;
    expect(catalogue.predefinedTabs().map(({ id }) => id)).toEqual(['workspaceDefault', 'chart']);
  });

  it('brings everything back that the user had open, with what he had arranged', async () => {
    tabs.openNewTab('orderList');
    tabs.openNewTab('chart');
    // The order list is open already, so this goes back to its tab and adds none.
    tabs.openNewTab('orderList');
    await createWorkspace();
    const workspace = tabs.activeTab();
    // The tab object itself is changed, as widgets do it, and then written out by the library as
    // the active workspace.
    if (workspace) workspace.linkedWidgets = { yellow: ['watchList~widget1'] };
    TestBed.inject(WidgetLibraryService).saveActiveWSConfigsToPreferences(true);
    const before = ids();
    // No symbol was given for the chart, so its identifier takes the default one, KAD~AVRB.
    expect(before).toEqual(['workspaceDefault', 'orderList', 'chart|KAD~AVRB', 'layout-1~1*']);

    await comeBack();
    expect(ids()).toEqual(before);
    expect(tabs.activeTab()?.linkedWidgets).toEqual({ yellow: ['watchList~widget1'] });
    expect(TestBed.inject(Router).url).toBe('/secure/workspace/layout-1~1');

    // An address that names a page goes before the tab that was saved as active, which here is the
    // workspace.
    await comeBack('/secure/order-list');
    expect(ids()[1]).toBe('orderList*');
  });

  it('never keeps two workspaces under one name', async () => {
    const refusals: (SnackBarMessage | null)[] = [];
    TestBed.inject(NotificationService).listen(NotificationTypes.SnackBar, message => refusals.push(message), true);
    // Renaming has to be started each time, since onChangeWorkspaceName ignores a text that comes
    // while no renaming is going on.
    const rename = (name: string) => {
      const tab = tabs.activeTab();
      tabs.startRenaming();
      if (tab) tabs.onChangeWorkspaceName(tab, name);
    };
    await createWorkspace();
    // The spaces are trimmed. The identifier stays layout-1~1, because a new name doesn't change
    // it.
    rename(' Workspace 2 ');
    // After number 1 the next would be 2, but the first workspace now bears the name Workspace 2,
    // so this one becomes number 3.
    await createWorkspace();
    // A taken name, an empty one, the identifier of a page and a reserved member are refused in
    // turn, and the workspace stays Workspace 3.
    for (const name of ['Workspace 2', '', 'orderList', '__proto__']) rename(name);
    expect(refusals.map(message => message?.panelClass)).toEqual(Array(4).fill('snack-fail'));
    expect(Object.keys(savedWorkspaces())).toEqual(['workspaceDefault', 'Workspace 2', 'Workspace 3']);
    expect(ids()).toEqual(['workspaceDefault', 'layout-1~1', 'layout-1~3*']);
  });

  it('shows the last tab when the active one closes, and forgets what widgets kept of it', async () => {
    const kept = JSON.stringify({ orderList: { activeTab: 1 }, portfolio: { activeTab: 2 } });
    preferences.setStringPref(Preferences.WidgetActiveChildTabs, kept);
    // The last call returns to the order list, so the second tab is the active one when it is
    // closed.
    for (const id of ['orderList', 'chart', 'orderList']) tabs.openNewTab(id);
    const [, active] = tabs.tabs();
    if (active) tabs.removeTab(active);
    await fixture.whenStable();
    expect(ids()).toEqual(['workspaceDefault', 'chart|KAD~AVRB*']);
    expect(names()[1]).toContain('AVRB');
    // Just the entry of the closed view goes; that of portfolio stays although it has no tab here.
    expect(JSON.parse(preferences.getPrefAsString(Preferences.WidgetActiveChildTabs))).toEqual({
      portfolio: { activeTab: 2 },
    });
  });

  it('follows the page when something else has changed it', async () => {
    const router = TestBed.inject(Router);
    tabs.openNewTab('chart', 'KAD~TLMR');
    tabs.openNewTab('chart', 'KAD~SNDC');
    await fixture.whenStable();
    // The last address belongs to no tab, so the active identifier becomes empty while the strip
    // stays.
    for (const [address, active] of [
      ['/secure/chart?exchangeCode=KAD&symbolCode=TLMR', 'chart|KAD~TLMR'],
      ['/secure/workspace/workspaceDefault', 'workspaceDefault'],
      ['/secure/preferences', ''],
    ] as const) {
      // The component follows on NavigationEnd, before this promise resolves, so the signal can be
      // read at once.
      await router.navigateByUrl(address);
      expect(tabs.activeTabId()).toBe(active);
    }
  });

  it('leads back from the address of a view that the user is refused', async () => {
    const router = TestBed.inject(Router);
    tabs.openNewTab('chart', 'KAD~TLMR');
    await fixture.whenStable();
    // The right is withdrawn after loading, so it is the navigation that has to find the view
    // refused.
    TestBed.inject(EntitlementService).addEntitlement(WidgetTypes.Orders, 0);
    await router.navigateByUrl('/secure/orders');
    // Leading back is a second navigation, started while the first one ends, and has to settle
    // too.
    await fixture.whenStable();
    expect([router.url.split('?')[0], tabs.activeTabId()]).toEqual(['/secure/chart', 'chart|KAD~TLMR']);
  });

  it('stands under the name of the symbol that its page has gone on to', () => {
    const bus = TestBed.inject(NotificationService);
    tabs.openNewTab('chart', 'KAD~TLMR');
    tabs.openNewTab('chart', 'KAD~SNDC');
    bus.notify(NotificationTypes.SymbolChange, { exchangeCode: 'KAD', symbolCode: 'AVRB' });
    // The active tab changes its symbol in place, and the other chart is left alone.
    expect(ids()).toEqual(['workspaceDefault', 'chart|KAD~TLMR', 'chart|KAD~AVRB*']);
    // A tab for TLMR exists already, so the active one merges into it and the strip gets shorter.
    // The repeated change finds the symbol in place and does nothing.
    for (const symbolCode of ['TLMR', 'TLMR']) {
      bus.notify(NotificationTypes.SymbolChange, { exchangeCode: 'KAD', symbolCode });
      expect(ids()).toEqual(['workspaceDefault', 'chart|KAD~TLMR*']);
    }
  });

  it('names the symbol to which the browser has led back', async () => {
    const [bus, router] = [TestBed.inject(NotificationService), TestBed.inject(Router)];
    const leadTo = (symbol: string) => router.navigateByUrl(`/secure/chart?exchangeCode=KAD&symbolCode=${symbol}`);
    tabs.openNewTab('chart', 'KAD~TLMR');
    // The one chart tab goes from TLMR to SNDC to AVRB, and these become the symbols it can return
    // to.
    for (const symbolCode of ['SNDC', 'AVRB']) {
      bus.notify(NotificationTypes.SymbolChange, { exchangeCode: 'KAD', symbolCode });
      await fixture.whenStable();
    }
    // Addresses of former symbols move the same tab back and forth instead of adding tabs.
    for (const symbol of ['SNDC', 'TLMR', 'SNDC', 'AVRB']) {
      await leadTo(symbol);
      expect(ids()).toEqual(['workspaceDefault', `chart|KAD~${symbol}*`]);
    }
    // BEST was never a symbol of this tab, so it gets a tab of its own beside it.
    await leadTo('BEST'); // by a link
    expect(ids()).toEqual(['workspaceDefault', 'chart|KAD~AVRB', 'chart|KAD~BEST*']);
  });

  // The default symbol AVRB is kept for the equity. For the index the preferred symbol BEST takes
  // its place, and for the option its underlying TLMR.
  it.each([
    { assetClass: AssetClassTypes.Index, expected: 'chart|KAD~BEST' },
    { assetClass: AssetClassTypes.Equity, expected: 'chart|KAD~AVRB' },
    { assetClass: AssetClassTypes.Options, expected: 'chart|KAD~TLMR' },
  ])('opens a page for a symbol that it can show ($expected)', ({ assetClass, expected }) => {
    userState.preferredSymbol = { exchangeCode: 'KAD', symbolCode: 'BEST' };
    const stock = TestBed.inject(ExchangeDataStore).getOrAddStock(['KAD', 'AVRB']);
    // The stock in the store is changed in place, so the component meets these values when it
    // looks at the default symbol.
    Object.assign(stock, { assetClass, underlyingExchange: 'KAD', underlingStock: 'TLMR' });
    TestBed.inject(NotificationService).notify(NotificationTypes.FaceliftNewWidgetNavigation, { id: 'chart' });
    expect(tabs.activeTabId()).toBe(expected);
  });

  it('shows the symbol that was asked for in a view that has one page for all', () => {
    const { FaceliftNewWidgetNavigation } = NotificationTypes;
    // The order list has no page per symbol, so the requested symbol becomes the default one of
    // the workstation.
    TestBed.inject(NotificationService).notify(FaceliftNewWidgetNavigation, { id: 'orderList', exgSym: 'KAD~BEST' });
    expect(userState.defaultSymbol).toEqual({ exchangeCode: 'KAD', symbolCode: 'BEST' });
  });

  it('keeps what the user does in two pages at once', async () => {
    await createWorkspace();
    tabs.openNewTab('orderList');
    const [, workspace] = tabs.tabs();
    const arranged = { widget1: { openedTabs: ['watchList'], activeTab: 'watchList' } };
    const other = { layout: 'layout-2', name: 'Evening', id: 'layout-2~2' };
    const renamed = { layout: 'layout-1', name: 'Morning', id: 'layout-1~1' };
    // The other page has renamed the first workspace, added a second one and a chart, and doesn't
    // know of the order list opened here.
    const theirs = { predefinedTabs: ['workspaceDefault', 'chart|KAD~AVRB'], customWSs: [renamed, other] };
    const contents = { Morning: { widgets: arranged }, Evening: { widgets: arranged } };
    preferences.setStringPref(Preferences.WorkspaceOpenedTabs, JSON.stringify(theirs));
    preferences.setStringPref(Preferences.Workspaces, JSON.stringify(contents));
    // Both preferences have to be written before this signal, which makes the strip take them
    // over.
    preferences.changedElsewhere.next();
    await fixture.whenStable();
    // Tabs already here keep their places, the active order list survives, and the new ones are
    // added at the end.
    expect(ids()).toEqual(['workspaceDefault', 'layout-1~1', 'orderList*', 'chart|KAD~AVRB', 'layout-2~2']);
    // The same object has taken over the arrangement, so references to the tab that were held
    // before stay good.
    expect(workspace?.widgets).toEqual(arranged);

    tabs.onClick(workspace);
    // Number 2 went to the workspace of the other page, so this one is number 3, and saving it
    // must leave the contents of the other two.
    await createWorkspace();
    expect(savedWorkspaces()).toMatchObject(contents);
    expect(ids().at(-1)).toBe('layout-1~3*');
  });

  it('starts again where the browser has led back to', async () => {
    tabs.openNewTab('orderList');
    await fixture.whenStable();
    // Stands for the back button: the strip follows the address and saves the tab as active,
    // without a click.
    await TestBed.inject(Router).navigateByUrl('/secure/workspace/workspaceDefault');
    expect(TestBed.inject(WidgetLibraryService).getActiveWorkspaceConfig?.id).toBe('workspaceDefault');
    await comeBack();
    expect(ids()).toEqual(['workspaceDefault*', 'orderList']);
  });

  it('leaves the tabs in their order', async () => {
    await createWorkspace();
    tabs.openNewTab('orderList');
    await comeBack();
    // The workspace stands between two pages and must come back there, not behind them.
    expect(ids()).toEqual(['workspaceDefault', 'layout-1~1', 'orderList*']);
  });

  it('opens the page of the symbol that the address names', async () => {
    // No chart was saved, so its tab is made from the address alone.
    await comeBack('/secure/chart?exchangeCode=KAD&symbolCode=TLMR');
    expect(tabs.activeTabId()).toBe('chart|KAD~TLMR');
  });

  it('lets the user go elsewhere while his tabs are loading', async () => {
    tabs.openNewTab('orderList');
    fixture.destroy();
    const router = TestBed.inject(Router);
    await router.navigateByUrl('/secure/workspace/workspaceDefault');
    fixture = TestBed.createComponent(WorkspaceTabsComponent);
    tabs = fixture.componentInstance;
    // The guard keeps this navigation open while the new component loads. If the component didn't
    // wait for it, the saved order list would be opened over it.
    await router.navigateByUrl('/secure/slow/chart');
    await vi.waitUntil(() => tabs.isWorkspaceLoaded());
    await fixture.whenStable();
    expect(router.url).toBe('/secure/slow/chart');
  });

  it('leaves the user at the part of a page that he has come for', async () => {
    tabs.openNewTab('orderList');
    // The address lies below that of the tab, so the tab becomes active without a navigation that
    // would cut off the last part.
    await comeBack('/secure/order-list/history');
    expect([tabs.activeTabId(), TestBed.inject(Router).url]).toEqual(['orderList', '/secure/order-list/history']);
  });

  it('replaces nothing when it is not known what the user may open', async () => {
    tabs.openNewTab('orderList');
    const before = preferences.getPrefAsString(Preferences.WorkspaceOpenedTabs);
    const warnings: (SnackBarMessage | null)[] = [];
    TestBed.inject(NotificationService).listen(NotificationTypes.SnackBar, message => warnings.push(message), true);
    vi.spyOn(TestBed.inject(JsonFiles), 'read').mockRejectedValue(new Error('HTTP 503'));
    // Removes what the first start had loaded, so that the catalogue really depends on the failing
    // file.
    TestBed.inject(WidgetLibraryService).workSpaces = {};
    await comeBack();
    await createWorkspace();
    // Opening a workspace must not write the shortened strip over the saved one.
    expect(preferences.getPrefAsString(Preferences.WorkspaceOpenedTabs)).toBe(before);
    expect(warnings.map(message => message?.panelClass)).toEqual(['snack-warning']);
  });

  it('saves nothing while the preferences of the user are unknown', async () => {
    // Set before the component is made, so that the timers of its waiting are the fake ones.
    vi.useFakeTimers();
    preferences.isInitialPrefSet = false;
    preferences.setStringPref(Preferences.Workspaces, '{"Mine":{}}');
    fixture.destroy();
    fixture = TestBed.createComponent(WorkspaceTabsComponent);
    tabs = fixture.componentInstance;
    // Long enough for the component to stop waiting for the preferences and show the strip anyway.
    await vi.advanceTimersByTimeAsync(11_000);
    vi.useRealTimers();
    expect(tabs.isWorkspaceLoaded()).toBe(true);
    await createWorkspace();
    // What was there before stays, because a new workspace isn't written over preferences that
    // were not read.
    expect(savedWorkspaces()).toEqual({ Mine: {} });
  });
});
