import { Location } from '@angular/common';
import { Injectable, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import {
  ActivatedRoute,
  NavigationBehaviorOptions,
  NavigationEnd,
  NavigationSkipped,
  NavigationStart,
  Router,
} from '@angular/router';
import { UserState } from '@auth/user-state';
import { SymbolKey } from '@protocol/price/symbol-key';
import { MenuItem, RibbonTab } from '@app/config/views/menu-item';
import { ViewId } from '@app/config/views/view-list';
import { DeviceInformationService } from '../device/device-information.service';
import { NotificationTypes } from '../events/notification-types';
import { NotificationService } from '../events/notification.service';
import { CommonHelperService } from '../formatting/common-helper.service';
import { LoggerService } from '../logging/logger.service';
import { SessionEndService } from '../events/session-end.service';
import { primaryPath } from './addresses';
import { MenuActivation } from './menu-activation.service';
import { MobileRouteReuseStrategy } from './mobile-route-reuse-strategy';
import { PartnerSession, SsoRedirector, WayBack } from './sso-redirector.service';
import { WidgetConfig } from './view-lookup';
import { viewOf } from './view-of';

const CATEGORY = 'NavigationService';

/** What a view is opened with. It travels as the query of the address. */
export type ViewParameters = Record<string, string | number | boolean | undefined>;

interface NavigationOptions extends Pick<NavigationBehaviorOptions, 'replaceUrl' | 'skipLocationChange'> {
  readonly queryParams: ViewParameters;
}

export interface NavigationEntry {
  /** Where the way back leads. */
  readonly parentUrl: string;
  readonly childView: WidgetConfig;
  data: NavigationOptions;
}

export interface ShownView {
  readonly config: WidgetConfig;
  readonly parameters: ViewParameters;
}

/** On phones a child hands one of these back to the view that it came from. */
const HANDED_BACK: readonly (readonly string[])[] = [
  ['updatedCompareSymbolList'],
  ['filterData'],
  ['selectedExchangeCode', 'selectedSymbolCode'],
];

/** Leads from view to view by their identifiers, and back. */
@Injectable({ providedIn: 'root' })
export class NavigationService {
  /** The phone shows its landscape chart, which the back button leaves alone. */
  navigatedToLanscapeChart = false;
  /** The page that lies under a back arrow, while one is shown. */
  backNavigationComponentRoute: ActivatedRoute | null = null;
  /** The tab to which the advanced portfolio comes back on a phone. */
  activeAdvPortfolioTabIndex: number | null = null;
  mustNavigateToParent = false;

  private readonly commonHelperService = inject(CommonHelperService);
  private readonly deviceInformationService = inject(DeviceInformationService);
  private readonly location = inject(Location);
  private readonly loggerService = inject(LoggerService);
  private readonly menuActivation = inject(MenuActivation);
  private readonly notificationService = inject(NotificationService);
  private readonly router = inject(Router);
  private readonly ssoRedirector = inject(SsoRedirector);

  private readonly stack = signal<readonly NavigationEntry[]>([]);
  private readonly currentView = signal<ShownView | null>(null);

  readonly shownView = this.currentView.asReadonly();
  /** The title of the page has been given by its caller, translated; otherwise `title` is a translation key. */
  readonly isCustomTitle = computed(() => !!this.parameter('headerTitle'));
  readonly title = computed(() => this.parameter('headerTitle') || (this.shownView()?.config.tooltip ?? ''));
  readonly isBackButtonVisible = computed(() => this.stack().length > 1);
  readonly hideHeaderBar = computed(() => this.parameter('hideHeaderBar') === 'true');

  constructor() {
    inject(SessionEndService).onEnd(() => {
      this.stack.set([]);
      this.currentView.set(null);
      this.activeAdvPortfolioTabIndex = null;
    });
    this.followBrowser();
  }

  /** The views that lead to the one that is shown, the oldest first. */
  get navWidgetStack(): readonly NavigationEntry[] {
    return this.stack();
  }

  getRootViewId(): ViewId | undefined {
    return this.stack()[0]?.childView.id;
  }

  /** Opens a page that stands in a tab in the workstation, there about a symbol if one is given, and by itself elsewhere. */
  openPage(id: ViewId, exgSym?: SymbolKey, parameters?: ViewParameters): void {
    const isWorkstation = UserState.getInstance().enableFaceLift && !this.deviceInformationService.isMobileDevice;
    if (isWorkstation) this.notificationService.notify(NotificationTypes.FaceliftNewWidgetNavigation, { id, exgSym });
    else this.navigateToRootView(id, parameters);
  }

  /** Opens a destination of its own and forgets the way back. `navUrl` names another address and is taken out. */
  navigateToRootView(id: ViewId, parameters: ViewParameters = {}): void {
    void this.openRootView(id, parameters);
  }

  /**
   * Opens a view from which the user comes back; false when the router did not show it. `navUrl` names another address
   * here too.
   */
  async navigateToChildView(id: ViewId, { navUrl, ...parameters }: ViewParameters = {}): Promise<boolean> {
    const childView = this.findView(id);
    if (!childView) return false;
    const isQuiet = !!parameters['filterData'] || !!parameters['selectedPortfolio'];
    const data: NavigationOptions = { queryParams: parameters, skipLocationChange: isQuiet };
    const parentUrl = this.commonHelperService.getPlainUrl(this.router.url, this.navigatedToLanscapeChart);
    const enteredView = this.enteredView(parentUrl);
    this.followAddress();
    if (!(await this.show(typeof navUrl === 'string' ? navUrl : childView.url, data))) return false;
    this.stack.update(entries => [...(entries.length ? entries : enteredView), { parentUrl, childView, data }]);
    this.postNotification(childView, parameters);
    return true;
  }

  /** Returns to the view before; false when there is none, which a phone takes as leaving the app. */
  async backToParent(): Promise<boolean> {
    const entries = this.stack();
    const leaving = entries.at(-1);
    const returning = entries.at(-2) ?? leaving;
    if (!leaving || !returning) return false;
    if (this.deviceInformationService.isMobileDevice) handBack(leaving, returning);
    if (leaving === returning) {
      void this.returnTo(returning, leaving.parentUrl);
      return false;
    }
    const remaining = entries.slice(0, -1);
    this.stack.set(remaining); // at once, so that a second press goes one view further
    const isTwoBack = leaving.data.queryParams['isWidgetPage'] === true;
    const hasReturned = await this.returnTo(returning, (isTwoBack ? returning : leaving).parentUrl);
    if (!hasReturned && this.stack() === remaining) this.stack.set(entries);
    return hasReturned;
  }

  /** Changes what the view on top was opened with, for instance its title. */
  updateParentData(parameters: ViewParameters): void {
    const top = this.stack().at(-1);
    if (!top) return;
    const queryParams = { ...top.data.queryParams, ...parameters };
    top.data = { ...top.data, queryParams };
    this.postNotification(top.childView, queryParams);
  }

  setMenuItemsForActivation(items: readonly MenuItem[], activeItem?: MenuItem): void {
    this.menuActivation.setMenuItemsForActivation(items, activeItem);
  }

  setMenuItemsForActivationEx(items: readonly MenuItem[]): void {
    this.menuActivation.setMenuItemsForActivationEx(items);
  }

  setRibbonMenuItemForActivation(tabs: readonly RibbonTab[]): void {
    this.menuActivation.setRibbonMenuItemForActivation(tabs);
  }

  navigateUsingSSORedirector(session: PartnerSession): Promise<WayBack | null> {
    return this.ssoRedirector.findWayBack(session);
  }

  /** The browser's own way back leaves a view too. */
  private followBrowser(): void {
    let isWayBack = false;
    let place = '';
    this.router.events.pipe(takeUntilDestroyed()).subscribe(event => {
      if (event instanceof NavigationStart) isWayBack = event.navigationTrigger === 'popstate';
      if (event instanceof NavigationSkipped) this.passSameView();
      if (!(event instanceof NavigationEnd)) return;
      const formerPlace = place;
      place = this.placeOf(this.router.url);
      if (!isWayBack) return;
      if (place === formerPlace) this.passSameView();
      const entries = this.stack();
      const [returning, leaving] = entries.slice(-2);
      if (!returning || !leaving || primaryPath(leaving.parentUrl) !== primaryPath(this.router.url)) return;
      if (this.isStillShown(leaving)) return;
      this.stack.set(entries.slice(0, -1));
      this.postNotification(returning.childView, returning.data.queryParams);
    });
  }

  /** A page about a symbol may lie above the same page about another one. */
  private isStillShown({ childView, data }: NavigationEntry): boolean {
    const { queryParams } = this.router.routerState.snapshot.root;
    const names = ['exchangeCode', 'symbolCode'];
    const isSameSymbol = names.every(name => !!queryParams[name] && queryParams[name] === data.queryParams[name]);
    return isSameSymbol && `${primaryPath(this.router.url)}/`.startsWith(`${childView.url}/`);
  }

  /** A view that took the place of its child stands twice in the history: one step back would change nothing. */
  private passSameView(): void {
    const isWayBack = this.router.currentNavigation()?.trigger === 'popstate';
    if (isWayBack && this.deviceInformationService.isMobileDevice) this.location.back();
  }

  /** The address without the title, which a view gives itself while it is shown. */
  private placeOf(url: string): string {
    const tree = this.router.parseUrl(url);
    delete tree.queryParams['headerTitle'];
    return this.router.serializeUrl(tree);
  }

  private async openRootView(id: ViewId, parameters: ViewParameters): Promise<void> {
    const childView = this.findView(id);
    if (!childView) return;
    const { navUrl } = parameters;
    delete parameters['navUrl'];
    const data: NavigationOptions = { queryParams: parameters };
    const { activeAdvPortfolioTabIndex: tab } = this;
    this.activeAdvPortfolioTabIndex = null; // before the page is made, which begins with the tab that it finds here
    if (!(await this.show(typeof navUrl === 'string' ? navUrl : childView.url, data))) {
      this.activeAdvPortfolioTabIndex = tab;
      return;
    }
    this.stack.set([{ parentUrl: this.commonHelperService.getPlainUrl(this.router.url), childView, data }]);
    this.postNotification(childView, parameters);
    MobileRouteReuseStrategy.deactivateOutlets();
  }

  private async returnTo({ childView, data }: NavigationEntry, url: string): Promise<boolean> {
    // The phone's own way back must not lead into the view that the customer has just left.
    const replaceUrl = this.deviceInformationService.isMobileDevice;
    if (!(await this.show(url, { ...data, replaceUrl }))) return false;
    this.postNotification(childView, data.queryParams);
    MobileRouteReuseStrategy.deactivateOutlets();
    return true;
  }

  /** The way back leads to what the page in view is about, also when its address was changed without us. */
  private followAddress(): void {
    const top = this.stack().at(-1);
    const { queryParams } = this.router.routerState.snapshot.root;
    if (top && !isSameQuery(top.data.queryParams, queryParams)) top.data = { queryParams };
  }

  /** The page that was loaded at its own address, to which the first way back leads. A link mustn't give it a title. */
  private enteredView(parentUrl: string): readonly NavigationEntry[] {
    const { root } = this.router.routerState.snapshot;
    const id = viewOf(root);
    const childView = id && this.findView(id);
    const { headerTitle: _, hideHeaderBar: __, ...queryParams } = root.queryParams;
    return childView ? [{ parentUrl, childView, data: { queryParams } }] : [];
  }

  private parameter(name: string): string {
    return String(this.shownView()?.parameters[name] ?? '');
  }

  private findView(id: ViewId): WidgetConfig | undefined {
    const config = this.commonHelperService.getWidgetConfig(id);
    if (!config) this.loggerService.logError(`There is no view ${id}`, CATEGORY);
    return config;
  }

  /** True when the router shows the target or a page below it, also when it did so before; a guard may lead elsewhere. */
  private async show(url: string, options: NavigationOptions): Promise<boolean> {
    const target = this.commonHelperService.getAbsoluteUrl(url);
    const address = this.router.serializeUrl(this.router.createUrlTree([target], options));
    try {
      const hasNavigated = await this.router.navigate([target], options);
      const page = `${primaryPath(this.router.url)}/`;
      if (hasNavigated ? page.startsWith(`${primaryPath(target)}/`) : this.router.url === address) return true;
      this.loggerService.logWarning(`${target} was refused`, CATEGORY);
    } catch (error) {
      this.loggerService.logError(`${target} can't be shown`, CATEGORY, error);
    }
    return false;
  }

  private postNotification(config: WidgetConfig, parameters: ViewParameters): void {
    this.currentView.set({ config, parameters });
  }
}

function isSameQuery(one: ViewParameters, other: ViewParameters): boolean {
  return Object.keys({ ...one, ...other }).every(name => String(one[name] ?? '') === String(other[name] ?? ''));
}

function handBack(leaving: NavigationEntry, returning: NavigationEntry): void {
  const { queryParams } = leaving.data;
  const names = HANDED_BACK.find(group => group.every(name => queryParams[name]));
  if (!names) return;
  const skipLocationChange = names.includes('filterData') || returning.data.skipLocationChange;
  returning.data = { queryParams, skipLocationChange };
}
