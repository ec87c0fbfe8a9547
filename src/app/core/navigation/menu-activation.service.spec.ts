/*
 * Drives the marking of menu entries through real navigations of the router. Each test hands over
 * one kind of menu, opens addresses, then compares the ids of the marked entries and, where it
 * matters, what was announced. Marks are set on the menu items themselves, so each test makes its
 * own.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Router, provideRouter } from '@angular/router';
import { MenuItem, RibbonTab, menuItem, menuItems } from '@app/config/views/menu-item';
import { WidgetTypes } from '@app/config/views/widget-types';
import { NotificationTypes } from '../events/notification-types';
import { NotificationService } from '../events/notification.service';
import { SessionEndService } from '../events/session-end.service';
import { MenuActivation } from './menu-activation.service';

@Component({ template: '' })
class Page {}

const { News, NewsAnn, Orders, Portfolio, Store, StoreFunds, StoreList, TradingRibbonTab, WatchList } = WidgetTypes;

describe('MenuActivation', () => {
  let activation: MenuActivation;
  let announced: unknown[];

  beforeEach(() => {
    // One route takes every address, so that any navigation ends successfully and sets off the
    // marking.
    TestBed.configureTestingModule({ providers: [provideRouter([{ path: '**', component: Page }])] });
    activation = TestBed.inject(MenuActivation);
    announced = [];
    TestBed.inject(NotificationService).listen(NotificationTypes.MenuItemChanged, item => announced.push(item), true);
  });

  const open = (address: string) => TestBed.inject(Router).navigateByUrl(address);
  const activeOf = (items: readonly MenuItem[]) => items.filter(item => activation.isActive(item)).map(({ id }) => id);

  it('marks the entry of the page shown and of the pages below it', async () => {
    const items = menuItems(WatchList, Portfolio, Orders);
    // With an entry given as active, nothing is marked until the next navigation.
    activation.setMenuItemsForActivation(items, items[0]);
    // The mode "web" and the query are dropped before comparing, which leaves
    // "secure/portfolio/details"; an entry fits when the page begins with its address.
    await open('/web/secure/portfolio/details?side=1');
    expect(activeOf(items)).toEqual([Portfolio]);
    await open('/secure/chart');
    // No entry fits the chart, yet the former one must still lose its mark.
    expect(activeOf(items)).toEqual([]);
  });

  it('marks an entry in a group and announces the group, once however often the menu is made', async () => {
    const subItems = menuItems(StoreList, StoreFunds);
    const items = [menuItem(Orders), menuItem(Store, { subItems })];
    await open('/secure/orders');
    // Marks the page already open without waiting for a navigation, and such a first marking
    // announces nothing.
    activation.setMenuItemsForActivationEx(items);
    expect(activeOf(items)).toEqual([Orders]);
    // The second call replaces the subscription of the first; if both stayed, the group would be
    // announced twice below.
    activation.setMenuItemsForActivationEx(items);
    await open('/secure/store/funds');
    // Only the entry inside the group carries the mark, not the group, and the orders have lost
    // theirs.
    expect(activeOf([...items, ...subItems])).toEqual([StoreFunds]);
    expect(announced).toEqual([items[1]]);
  });

  it('marks the last fitting button of the ribbon and announces its tab', async () => {
    // Both buttons fit the address opened below, and the order matters: the last fitting one wins,
    // so the more specific entry stands second.
    const menuGroup = menuItems(NewsAnn, News);
    const tabs: RibbonTab[] = [menuItem(Store), { ...menuItem(TradingRibbonTab), menuItems: [{ menuGroup }] }];
    activation.setRibbonMenuItemForActivation(tabs);
    await open('/secure/news-ann/news');
    expect(activeOf(menuGroup)).toEqual([News]);
    // A tab is announced by its id, whereas a group is announced as the item itself.
    expect(announced).toEqual([TradingRibbonTab]);
  });

  it('lets go of the menus when the session ends', async () => {
    const items = menuItems(Orders);
    activation.setMenuItemsForActivation(items);
    // Ending the session unsubscribes from the router, so the navigation that follows leaves the
    // entry unmarked.
    await TestBed.inject(SessionEndService).endSession();
    await open('/secure/orders');
    expect(activeOf(items)).toEqual([]);
  });
});
