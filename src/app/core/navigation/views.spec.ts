/*
 * Checks the configuration tables themselves as well as the code that reads them. The first group
 * calls the lookup functions directly on the real menus, so a new view or menu entry can break it
 * without any change of code. The second runs `ViewConfigs` with a fake console and fake files,
 * which are made anew before each test. The third is two tables of addresses with the result
 * expected for each.
 */
import { TestBed } from '@angular/core/testing';
import { AppMode } from '@app/config/app-mode';
import { UserSettings } from '@app/config/user-settings';
import { RibbonTab, menuItem } from '@app/config/views/menu-item';
import { ViewId, viewList } from '@app/config/views/view-list';
import { WidgetTypes } from '@app/config/views/widget-types';
import { CONSOLE, FETCH } from '../platform/browser';
import { FakeFiles, fakeConsole } from '../platform/testing';
import { isPrivateAddress, primaryPath } from './addresses';
import { ViewConfigs } from './view-configs.service';
import { ScreenKind, defaultView, findWidgetConfig, getSideNavMenuItemList } from './view-lookup';

const web: ScreenKind = { mode: AppMode.WEB, isPhoneSize: false, isTablet: false, isFoldableOpened: false };
/**
 * The lookup asks for phone size first, then for a tablet, then for the mode, and for an opened
 * foldable last. Each variant therefore changes a single property of the plain web screen, which
 * is enough to reach its branch.
 */
const screens: ScreenKind[] = [
  ...Object.values(AppMode).map(mode => ({ ...web, mode })),
  { ...web, isPhoneSize: true },
  { ...web, isTablet: true },
  { ...web, isFoldableOpened: true },
];

describe('view configurations', () => {
  it('finds every view that has a page, on every kind of screen', () => {
    for (const screen of screens) {
      for (const id of Object.values(WidgetTypes)) {
        // The lookup answers undefined for a view without a page where the list of views has null,
        // so the two are brought to the same value.
        expect(findWidgetConfig(id, screen)?.url ?? null).toBe(viewList[id].url);
      }
      // `getWidgetConfig` falls back on this view, so it needs a page on every screen.
      expect(findWidgetConfig(defaultView(screen), screen)).toBeDefined();
    }
  });

  it('keeps menu addresses apart: one begins another only when that is its child', () => {
    const items = [...UserSettings.webMenuItems, ...UserSettings.mobileMenuItem.toolbarItems];
    // Entries without an address drop out through the empty list, and the set counts an address
    // once when both menus have it.
    const urls = new Set(getSideNavMenuItemList(items).flatMap(({ config }) => config.url ?? []));
    for (const url of urls) {
      const others = [...urls].filter(other => other !== url && other.startsWith(url));
      // `ShownPage` recognises its view by the beginning of the path. Next to `secure/order`, the
      // address `secure/order/list` is a child and passes, while `secure/order-list` would be
      // taken for the same view and fails here.
      expect(others.filter(other => !other.startsWith(`${url}/`))).toEqual([]);
    }
  });

  it('opens everything in the ribbon as a tab of the workstation', () => {
    const groups = UserSettings.desktopMenuItems.flatMap(tab => tab.menuItems ?? []);
    // An entry of the ribbon is either a group with buttons of its own or a single button; both
    // end in one flat list.
    const buttons = groups.flatMap(group => ('menuGroup' in group ? group.menuGroup : group));
    const tabs = new Set<ViewId>(UserSettings.veltaWorkspaceTabItems.predefined.map(({ id }) => id));
    // Dialogs and popups need no tab; what is left over in the list names the buttons that lack
    // one.
    expect(buttons.filter(({ id, isDialog, openAsPopup }) => !isDialog && !openAsPopup && !tabs.has(id))).toEqual([]);
  });
});

describe('ViewConfigs', () => {
  const ribbonFile = 'shared-remote-resources/desktop-config.json';
  const console = fakeConsole();
  let files: FakeFiles;
  let viewConfigs: ViewConfigs;

  beforeEach(() => {
    files = new FakeFiles();
    TestBed.configureTestingModule({
      providers: [
        { provide: CONSOLE, useValue: console },
        { provide: FETCH, useValue: files.fetch },
      ],
    });
    viewConfigs = TestBed.inject(ViewConfigs);
  });

  it('opens the default view for what has no page, and says so', () => {
    const config = viewConfigs.getWidgetConfig(WidgetTypes.MoreWidgets);
    // The view has no page, so the configuration of the default view is copied and the id that was
    // asked for is put back: the id is the caller's, the url is the default view's.
    expect(config).toMatchObject({
      id: WidgetTypes.MoreWidgets,
      url: viewList[viewConfigs.getDefaultWidget()].url,
    });
    expect(console.lines.join()).toContain('moreWidgets');
  });

  it('takes up the groups of an institution, and only whole ones', async () => {
    const button = { id: 'orderList', config: { url: 'secure/order-list', tooltip: 'ORDERS', icon: 'uni-trade' } };
    // The second entry has a number for its id and no `config`, so it is dropped while the button
    // next to it stays.
    files.contents[ribbonFile] = [{ id: WidgetTypes.TradingRibbonTab, menuItems: [button, { id: 5 }] }];
    const tabs: RibbonTab[] = [menuItem(WidgetTypes.TradingRibbonTab), menuItem(WidgetTypes.RequestsRibbonTab)];
    expect(viewConfigs.getCustomizationSpecificDesktopMenuItems(tabs)).toBe(true);
    // The method has returned true before the file is read, so the groups can only be waited for.
    await vi.waitFor(() => {
      expect(tabs[0]?.menuItems).toEqual([button]);
    });
    // This tab is not in the file and keeps what it had. The check needs no wait of its own, since
    // both tabs are set in the same loop.
    expect(tabs[1]?.menuItems).toBeUndefined();
  });
});

describe('addresses', () => {
  // Query, leading slash, the `mob` prefix and named outlets all go. A primary child in brackets
  // stays: `(overview//outlet1:news)` leaves `overview`.
  it.each([
    ['/secure/portfolio?SYM=ACME', 'secure/portfolio'],
    ['/mob/secure/my-alerts/latest', 'secure/my-alerts/latest'],
    [
      '/secure/workspace/workspaceDefault/(widget1:secure/chart//widget2:initWidget)',
      'secure/workspace/workspaceDefault',
    ],
    ['/secure/stock-profile/(overview//outlet1:news)', 'secure/stock-profile/overview'],
    ['/', ''],
  ])('reduces %s to the page itself', (address, path) => {
    expect(primaryPath(address)).toBe(path);
  });

  // Relative addresses and those of the application's own origin pass if they lead into the
  // `secure` area. Browsers read a backslash in such an address as a slash, so `/\` leads to
  // another host just as `//` does.
  it.each([
    ['/secure/portfolio', true],
    ['mob/secure/my-alerts/rtas', true],
    ['https://velta.example/one-stop-trade', true],
    ['/login', false],
    ['', false],
    ['https://evil.example/secure/portfolio', false],
    ['//evil.example/secure', false],
    ['/\\evil.example/secure', false],
    ['javascript:alert(1)//secure', false],
  ])('lets a login lead to %s: %s', (address, allowed) => {
    expect(isPrivateAddress(address, 'https://velta.example')).toBe(allowed);
  });
});
