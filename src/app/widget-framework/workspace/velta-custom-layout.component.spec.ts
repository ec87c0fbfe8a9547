/*
 * Drives the workspace page through its real routes, with stub widgets behind the view loaders. A
 * test registers a workspace in the library, navigates to it and polls the text that stands next
 * to the router outlets. The workspace object it opened is the one the page writes to, so the same
 * object afterwards tells what would be kept. Some stubs fail on purpose, one while loading and
 * one while drawing, to show that the other areas go on.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { MATERIAL_ANIMATIONS } from '@angular/material/core';
import { Router, provideRouter, withErrorBoundaries } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';
import { WidgetTypes } from '@app/config/views/widget-types';
import { LayoutId, LinkColour } from '@app/constants/layouts';
import { EntitlementService } from '@app/core/entitlements/entitlement.service';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { VIEW_LOADERS, ViewLoaders } from '@app/core/navigation/view-loaders';
import { UserState } from '@auth/user-state';
import { BaseWidgetComponent } from '../widget/base-widget.component';
import { WidgetLibraryService } from './widget-library.service';
import { AreaStates, WorkspaceConfig, areaWith } from './workspace-config';
import { workspacePage, workspaceRoutes } from './workspace-routes';

const { AdvOrderTicket, WatchList, News, Chart, OptionChain, OrderList, Portfolio } = WidgetTypes;

@Component({ template: '{{ widgetId }}' })
class SampleComponent extends BaseWidgetComponent {}

/**
 * Prints the whole pair, exchange and code joined by a comma, for the test about links.
 */
@Component({ template: '{{ exgStock }}' })
class SymbolComponent extends BaseWidgetComponent {}

@Component({ template: 'elsewhere' })
class ElsewhereComponent {}

/**
 * Belongs to the module, so the getter below sees a change the next time it is drawn; the test
 * that mends the widget turns it off.
 */
let isBroken = true;

@Component({ template: '{{ state.text }}' })
class BreakingComponent extends BaseWidgetComponent {
  /**
   * While broken it returns null under a type that denies it, so the template throws when it reads
   * the text: a failure in drawing, not in loading.
   */
  get state(): { readonly text: string } {
    return (isBroken ? null : { text: 'mended' }) as { readonly text: string };
  }
}

const sample = () => Promise.resolve(SampleComponent);

describe('VeltaCustomLayoutComponent', () => {
  let library: WidgetLibraryService;
  let harness: RouterTestingHarness;
  let isRefused: boolean;

  beforeEach(async () => {
    // The guard of the other page reads this variable at each navigation, so a test can refuse the
    // way out after the page is open.
    isRefused = false;
    const loaders: ViewLoaders = {
      [AdvOrderTicket]: () => Promise.resolve(SymbolComponent),
      [WatchList]: sample,
      [News]: sample,
      [Chart]: sample,
      [OptionChain]: sample,
      // Rejects on every call, like a chunk that can not be fetched.
      [Portfolio]: () => Promise.reject(new Error('offline')),
      [OrderList]: () => Promise.resolve(BreakingComponent),
    };
    TestBed.configureTestingModule({
      providers: [
        provideRouter(
          [
            { path: 'workspace/:id', loadComponent: workspacePage, loadChildren: workspaceRoutes },
            { path: 'elsewhere', component: ElsewhereComponent, canActivate: [() => !isRefused] },
          ],
          withErrorBoundaries(),
        ),
        { provide: VIEW_LOADERS, useValue: loaders },
        { provide: MATERIAL_ANIMATIONS, useValue: { animationsDisabled: true } },
      ],
    });
    UserState.getInstance().institutionLayoutConfig = { workSpaces: {} };
    library = TestBed.inject(WidgetLibraryService);
    // Created without an address: nothing is routed until a test opens its workspace.
    harness = await RouterTestingHarness.create();
  });

  afterEach(() => {
    // The user state is a singleton that outlives the test bed, so what a test puts there has to
    // be taken back by hand.
    Object.assign(UserState.getInstance(), { institutionLayoutConfig: {}, tradableExchangeList: [] });
  });

  // The layout is the part of the id before "~": "layout-2~1" gives "layout-2". The workspace has
  // to be in the library before the navigation, as the address carries only its id. Tests keep the
  // returned object to set links on it and to read what the page has changed.
  async function open(id: string, widgets: AreaStates): Promise<WorkspaceConfig> {
    const workspace = { id, layout: id.split('~')[0] as LayoutId, config: { name: id }, widgets, linkedWidgets: {} };
    library.updateOpenedCustomWorkspaces(id, workspace, true);
    await harness.navigateByUrl(`/workspace/${id}`);
    return workspace;
  }

  const find = (selector: string) => harness.routeNativeElement?.querySelector<HTMLElement>(selector);
  // Angular puts a routed component right behind its outlet, so the next sibling is the widget of
  // that area; the texts come in the order of the document.
  const shown = () =>
    [...(harness.routeNativeElement?.querySelectorAll('router-outlet + *') ?? [])].map(({ textContent }) =>
      textContent.trim(),
    );
  // Takes the first match and does nothing when there is none, so a missing button shows only in
  // the expectation that follows.
  const press = (selector: string) => find(selector)?.click();

  it('fills all areas, again after each arrival, and shows another workspace afresh', async () => {
    const six = Object.fromEntries([1, 2, 3, 4, 5, 6].map(number => [`widget${number}`, areaWith([WatchList])]));
    await open('layout-11~1', six);
    const all = Array.from({ length: 6 }, () => 'watchList');
    await expect.poll(shown).toEqual(all);
    // The same address a second time must leave all six areas filled.
    await harness.navigateByUrl('/workspace/layout-11~1');
    await expect.poll(shown).toEqual(all);
    // Fewer areas than before, so anything left over from the first workspace would show in the
    // list.
    await open('layout-2~2', { widget1: areaWith([News]), widget2: areaWith([Chart]) });
    await expect.poll(shown).toEqual(['news', 'chart']);
    expect(find('.parent')?.classList).toContain('layout-2');
  });

  it('keeps the areas of a user who could not leave while they were being filled', async () => {
    await open('layout-2~1', { widget1: areaWith([News]), widget2: areaWith([Chart]) });
    // Set without waiting for the widgets, so that the refused navigation falls into the time when
    // the areas are being filled.
    isRefused = true;
    await TestBed.inject(Router).navigateByUrl('/elsewhere');
    await expect.poll(shown).toEqual(['news', 'chart']);
  });

  it('shows the other widgets when one can not be loaded', async () => {
    await open('layout-2~1', { widget1: areaWith([Portfolio]), widget2: areaWith([Chart]) });
    await expect.poll(() => find('[role=alert]')).toBeTruthy();
    // The last entry is the second area; the first one holds the alert.
    await expect.poll(() => shown().at(-1)).toBe('chart');
  });

  it('goes on with the other widgets when one breaks, and draws that one again when asked', async () => {
    await open('layout-2~1', { widget1: areaWith([OrderList]), widget2: areaWith([Chart]) });
    await expect.poll(() => find('app-failed-widget button')).toBeTruthy();
    expect(shown().at(-1)).toBe('chart');
    // The widget recovers only when it is drawn anew, which the button asks for.
    isBroken = false;
    press('app-failed-widget button');
    await expect.poll(() => shown()[0]).toBe('mended');
  });

  it('shows the last tab in place of the closed one, and the chooser after the last', async () => {
    // News is active in the middle of three tabs, so there is a neighbour on either side when it
    // closes.
    const workspace = await open('layout-1~1', { widget1: areaWith([WatchList, News, Chart], News) });
    workspace.linkedWidgets = { [LinkColour.Yellow]: ['news~widget1', 'news~widget2'] };
    await expect.poll(shown).toEqual(['news']);
    press('.active .x');
    await expect.poll(shown).toEqual(['chart']);
    expect(workspace.widgets['widget1']).toEqual({ openedTabs: [WatchList, Chart], activeTab: Chart });
    // Closing news in the first area takes away the link of that area alone; the link of news in
    // the second area stays.
    expect(workspace.linkedWidgets).toEqual({ yellow: ['news~widget2'] });
    // The first cross now belongs to the watch list, which is not active. The chart was shown
    // before too, so polling would pass at once; the test waits for the page to settle instead.
    press('.x');
    await harness.fixture.whenStable();
    expect(shown()).toEqual(['chart']);
    press('.x');
    await expect.poll(() => find('app-init-widget')).toBeTruthy();
    // The chooser is stored as a tab like any other, so the area is not left without one.
    expect(workspace.widgets['widget1']).toEqual({ openedTabs: ['initWidget'], activeTab: 'initWidget' });
  });

  it('turns a widget that is linked to the symbol of the page, and no other one', async () => {
    const user = UserState.getInstance();
    Object.assign(user, { enableFaceLift: true, defaultSymbol: { exchangeCode: 'NSDQ', symbolCode: 'ACME' } });
    const ticket = areaWith([AdvOrderTicket]);
    const workspace = await open('layout-2~1', { widget1: ticket, widget2: ticket });
    // The second area is linked from the start; the first gets its link through the menu below.
    workspace.linkedWidgets = { [LinkColour.Yellow]: ['advOrderTicket~widget2'] };
    await expect.poll(shown).toEqual(['NSDQ,ACME', 'NSDQ,ACME']);
    // Changing the default symbol sends no notification, so neither ticket turns until the link is
    // chosen.
    user.defaultSymbol = { exchangeCode: 'NSDQ', symbolCode: 'AMB' };
    press('.link-choice');
    // Searched in the whole document, because find looks only inside the routed page.
    document.querySelector<HTMLElement>('.linking_color_menu [role=menuitemradio]')?.click();
    await expect.poll(shown).toEqual(['NSDQ,AMB', 'NSDQ,ACME']);
    // The common clean-up does not cover these two members, so the test resets them itself.
    Object.assign(user, { enableFaceLift: false, defaultSymbol: null });
  });

  it('opens what is asked for in its area only', async () => {
    const workspace = await open('layout-2~1', { widget1: areaWith([WatchList]), widget2: areaWith([Chart]) });
    await expect.poll(shown).toEqual(['watchList', 'chart']);
    const widgetConfig = library.getWidgetConfigsById(News);
    // Narrows the type for the call below and names the cause if the catalogue changes.
    if (!widgetConfig) throw new Error('The catalogue has no news');
    TestBed.inject(NotificationService).notify(NotificationTypes.WidgetTabNavigation, {
      outlet: 'widget2',
      widgetConfig,
    });
    await expect.poll(shown).toEqual(['watchList', 'news']);
    // The message names an outlet; the area it does not name keeps its tabs and its active one.
    expect(workspace.widgets['widget1']).toEqual(areaWith([WatchList]));
  });

  it('leaves out what it does not have or may not show, without forgetting it', async () => {
    // An identifier without a loader, made the active tab on purpose: the page has to show another
    // one and still keep it.
    const later = 'later' as WidgetTypes;
    const workspace = await open('layout-1~1', { widget1: areaWith([later, News, Chart], later) });
    await expect.poll(shown).toEqual(['news']);
    // After this call news may no longer be shown, and the open page moves on to the chart without
    // a navigation.
    TestBed.inject(EntitlementService).addEntitlement(News, 0);
    await expect.poll(shown).toEqual(['chart']);
    press('.x');
    await expect.poll(() => find('app-init-widget')).toBeTruthy();
    // Only the chart was closed by the user. The two others are merely hidden, so they stay in the
    // saved tabs although the chooser is shown.
    expect(workspace.widgets['widget1']?.openedTabs).toEqual([later, News]);
  });

  it('closes the option chain of a user who turns out not to trade options', async () => {
    await open('layout-1~1', { widget1: areaWith([OptionChain, WatchList]) });
    await expect.poll(shown).toEqual(['optionChain']);
    // The list arrives after the chain is already on screen, so the page has to check again while
    // it is open.
    UserState.getInstance().tradableExchangeList = ['NSDQ'];
    await expect.poll(shown).toEqual(['watchList']);
  });
});
