import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Router, provideRouter } from '@angular/router';
import { MenuItem, menuItem } from '@app/config/views/menu-item';
import { WidgetTypes } from '@app/config/views/widget-types';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { EntitlementService } from '@app/core/entitlements/entitlement.service';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { ShownPage } from '@app/core/navigation/shown-page.service';
import { VIEW_LOADERS } from '@app/core/navigation/view-loaders';
import { PageActions } from '@app/core/platform/page-actions.service';
import { SessionEndService } from '@app/core/events/session-end.service';
import { ComponentUtilHelperService } from '@app/widget-framework/component-util/component-util-helper.service';
import { FrameActions } from '../frame/frame-actions.service';
import { MainMenu } from './main-menu.service';

@Component({ template: '' })
class Page {}

const { AdvancedPortfolio, Logout, MoreWidgets, Orders, Portfolio, Pravo, TradeRequests, WatchList } = WidgetTypes;

describe('MainMenu', () => {
  const isMobileDevice = signal(false);
  const calls: string[] = [];
  const call =
    (name: string) =>
    (...values: unknown[]) =>
      void calls.push([name, ...values.map(value => JSON.stringify(value))].join(' '));
  const loader = () => Promise.resolve(Page);

  let hasPartner = true;

  beforeEach(() => {
    calls.length = 0;
    isMobileDevice.set(false);
    TestBed.configureTestingModule({
      providers: [
        MainMenu,
        ShownPage,
        provideRouter([{ path: '**', component: Page }]),
        {
          provide: VIEW_LOADERS,
          useValue: Object.fromEntries(
            [AdvancedPortfolio, Orders, Portfolio, Pravo, TradeRequests, WatchList].map(id => [id, loader]),
          ),
        },
        {
          provide: DeviceInformationService,
          useValue: {
            get isMobileDevice() {
              return isMobileDevice();
            },
            updateSideNavState: () => undefined,
          },
        },
        {
          provide: ComponentUtilHelperService,
          useValue: { initiatePravoPayment: call('pay'), hasPaymentPartner: () => hasPartner },
        },
        { provide: FrameActions, useValue: { canSendInquiry: false, logoutApplication: call('log out') } },
        { provide: PageActions, useValue: { openInNewTab: call('new tab') } },
        {
          provide: NavigationService,
          useValue: { navigateToRootView: call('view'), shownView: signal(null) },
        },
      ],
    });
  });

  const portfolioOf = (menu: MainMenu) => menu.menuItems().find(({ id }) => id === Portfolio)?.config.url;

  it('keeps what the user is entitled to when the screen changes, and forgets it with him', async () => {
    const menu = TestBed.inject(MainMenu);
    expect(portfolioOf(menu)).toBe('secure/portfolio');
    TestBed.inject(EntitlementService).addEntitlement(AdvancedPortfolio, 1);
    expect(portfolioOf(menu)).toBe('secure/advanced-portfolio');
    isMobileDevice.set(true);
    expect(menu.toolbarItems().map(({ id, config }) => [id, config.url])).toEqual([
      [WatchList, 'secure/watch-list'],
      [Portfolio, 'secure/advanced-portfolio'],
      [MoreWidgets, null],
    ]);
    isMobileDevice.set(false);
    expect(portfolioOf(menu)).toBe('secure/advanced-portfolio');
    await TestBed.inject(SessionEndService).endSession();
    expect(portfolioOf(menu)).toBe('secure/portfolio');
  });

  it.each<[string, MenuItem]>([
    ['view "orders" {"navUrl":"secure/orders"}', menuItem(Orders)],
    [
      'new tab "https://bank.example"',
      menuItem(Orders, { isExternalRoute: true, menuItemLink: 'https://bank.example' }),
    ],
    ['pay', menuItem(Pravo, { isDialog: true })],
    ['log out', menuItem(Logout)],
  ])('does %s', (expected, item) => {
    TestBed.inject(MainMenu).panelButtonClicked(item);
    expect(calls).toEqual([expected]);
  });

  it.each([true, false])('offers the payment partner only where there is one: %s', isThere => {
    hasPartner = isThere;
    const entries = TestBed.inject(MainMenu)
      .menuItems()
      .flatMap(item => [item, ...(item.subItems ?? [])]);
    expect(entries.some(({ id }) => id === Pravo)).toBe(isThere);
  });

  it('leaves out what the customer is refused, on every screen', () => {
    const menu = TestBed.inject(MainMenu);
    const offered = () => [...menu.menuItems(), ...menu.toolbarItems()].map(({ id }) => id);
    TestBed.inject(EntitlementService).addEntitlements([
      [Orders, 0],
      [WatchList, 0],
      [Portfolio, 1],
    ]);
    for (const isPhone of [false, true]) {
      isMobileDevice.set(isPhone);
      expect(offered()).toContain(Portfolio);
      expect(offered()).not.toContain(Orders);
      expect(offered()).not.toContain(WatchList);
    }
  });

  it('leaves the page of the requests as it is', async () => {
    const menu = TestBed.inject(MainMenu);
    await TestBed.inject(Router).navigateByUrl('/secure/trade-requests/transfer');
    menu.panelButtonClicked(menuItem(TradeRequests));
    expect(calls).toEqual([]);
  });
});
