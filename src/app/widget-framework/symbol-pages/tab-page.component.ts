import { Component, DOCUMENT, Signal, computed, inject, output, signal } from '@angular/core';
import { ActivatedRoute, NavigationEnd, PRIMARY_OUTLET, Params, Router, RouterOutlet } from '@angular/router';
import { Subscription, filter, timer } from 'rxjs';
import { AppMode } from '@app/config/app-mode';
import { TimeIntervals } from '@app/config/time-intervals';
import { ConfigService } from '@app/core/configuration/config.service';
import { NotificationTypes } from '@app/core/events/notification-types';
import { LayoutBaseComponent } from '@app/widget-framework/widget/layout-base.component';
import { BaseWidgetComponent } from '../widget/base-widget.component';
import { CarouselComponent } from './carousel.component';
import { OfferedMarkets } from './offered-markets.service';
import { TabBarComponent } from './tab-bar.component';
import { TabItem } from './tab-item';
import { TabLead } from './tab-lead';
import { UnknownSymbolComponent } from './unknown-symbol.component';

/** On phones the tabs may stand below this path again. */
const MOBILE = 'mobile';

/**
 * A page of tabs. Each tab is a child route whose widget stands in a slide of its own; `tabRoutes` makes these routes.
 * The page shows the tab of its address: a click and a swipe lead to another address.
 */
@Component({
  selector: 'app-tab-page',
  imports: [CarouselComponent, RouterOutlet, TabBarComponent, UnknownSymbolComponent],
  templateUrl: './tab-page.component.html',
  styleUrl: './tab-page.component.scss',
  providers: [{ provide: TabLead, useExisting: TabPageComponent }],
})
export class TabPageComponent extends LayoutBaseComponent implements TabLead {
  override addCardChild = true;

  readonly selectedTab = output<TabItem>();

  /** Parameters that only the next tab gets, beside those of the address. */
  routeParams: Params | undefined;
  defaultRouterParams: Params = {};

  protected readonly configuredTabs = tabsOf(this.route);
  /** `enable` says of each tab whether it is offered to this user for this symbol. */
  readonly tabs = signal<readonly TabItem[]>([]);
  readonly enabledTabs = computed(() => this.tabs().filter(({ enable }) => enable));
  private readonly chosenUrl = signal<string | undefined>(undefined);
  readonly activeIndex = computed(() =>
    Math.max(
      this.enabledTabs().findIndex(({ url }) => url === this.chosenUrl()),
      0,
    ),
  );
  readonly activeLink = computed((): TabItem | undefined => this.enabledTabs()[this.activeIndex()]);
  readonly isFixedIncome = signal(false);
  /** Code of the symbol that the page is about, where there is no such symbol. */
  protected readonly unknownSymbol: Signal<string | undefined> = signal(undefined);
  protected readonly slides = computed(() =>
    this.tabs().flatMap((tab, index) => (tab.enable ? [{ tab, number: index + 1 }] : [])),
  );

  private readonly configService = inject(ConfigService);
  private readonly document = inject(DOCUMENT);
  private readonly offeredMarkets = inject(OfferedMarkets);
  private readonly router = inject(Router);
  /** Only while the page is in view: one that is kept must not lead the user back to it. */
  private events: Subscription | undefined;
  private evaluation = 0;
  /** The tab that the address has asked for beside its path. It holds once. */
  private requestedUrl: string | undefined;

  /** By this id widgets find the area that scrolls around them. */
  protected get scrollAreaId(): string {
    return `outlet-perfect-scrollbar-${this.widgetId ?? ''}`;
  }

  override onActivate(component: object, outletNumber?: number): void {
    super.onActivate(component, outletNumber);
    if (component instanceof BaseWidgetComponent) component.tabHeaderPageId = this.widgetId;
  }

  /** The tabs that the user gets. */
  getEntitledTabs(tabs: readonly TabItem[]): Promise<readonly TabItem[]> {
    return Promise.resolve(tabs.filter(({ label }) => this.offeredMarkets.isOffered(label)));
  }

  /** Opens a tab; false when the router refuses. Without one the address only gets its parameters. */
  routeToSlide(tab: TabItem | undefined, replaceUrl = false): Promise<boolean> {
    const place = this.pathBelow()[0] === MOBILE ? [MOBILE] : [];
    const path = tab ? [...place, tab.url] : [];
    const { routeParams, defaultRouterParams, route } = this;
    this.routeParams = undefined;
    return this.router.navigate(path, {
      relativeTo: route,
      replaceUrl,
      queryParams: routeParams ?? defaultRouterParams,
      queryParamsHandling: routeParams ? 'merge' : null,
    });
  }

  hasTab(url: string): boolean {
    return this.enabledTabs().some(tab => tab.url === url);
  }

  leadToTab(url: string): void {
    const tab = this.enabledTabs().find(entry => entry.url === url);
    if (tab) void this.open(tab);
  }

  /** The desktop wrapper lays the main outlet out by these classes. */
  enableMacScrolling(): void {
    const isDesktop = this.configService.appMode === AppMode.DESKTOP && !this.isTabletDevice;
    if (!this.isDesktopWrapper && !isDesktop) return;
    const mark = (name: string) => this.document.querySelector('.main-outlet')?.classList.add(name);
    mark('mac-width');
    this.events?.add(timer(TimeIntervals.OneSecond).subscribe(() => mark('mac-width-change')));
  }

  protected override onViewAppear(): void {
    const { directlyNavigateTab, ...parameters } = this.route.snapshot.queryParams;
    this.requestedUrl = directlyNavigateTab as string | undefined;
    this.defaultRouterParams = parameters;
    this.events = this.router.events.pipe(filter(event => event instanceof NavigationEnd)).subscribe(() => {
      this.followAddress(true);
    });
    this.enableMacScrolling();
    // calls back at once, which makes the first tabs
    this.events.add(
      this.notificationService.listen(NotificationTypes.FixedIncomeSymbolSelected, selected => {
        if (selected) this.isFixedIncome.set(selected.isFixedIncome);
        void this.refreshTabs();
      }),
    );
  }

  protected override onViewDisappear(): void {
    this.events?.unsubscribe();
    this.events = undefined;
  }

  protected override onDestroy(): void {
    this.userState.requestsDespositTabEnabled = true;
  }

  protected onClick(tab: TabItem): void {
    void this.open(tab);
  }

  protected onSlideChange(index: number): void {
    const tab = this.enabledTabs()[index];
    if (tab) void this.open(tab);
  }

  /** Works out again which tabs there are. The latest call holds. */
  protected async refreshTabs(): Promise<void> {
    const evaluation = ++this.evaluation;
    const entitled = await this.getEntitledTabs(this.configuredTabs);
    if (evaluation !== this.evaluation) return;
    this.tabs.set(this.configuredTabs.map(tab => ({ ...tab, enable: entitled.includes(tab) })));
    const requestedUrl = this.takeRequestedUrl();
    const requested = this.enabledTabs().find(({ url }) => url === requestedUrl);
    // In place of the address that asked: the browser's way back would lead there, and from there here again.
    if (requested && requested !== this.activeLink()) void this.open(requested, true);
    // Who is on his way to another page, such as an order ticket, must get there.
    else if (!this.router.currentNavigation()) this.followAddress();
  }

  /** A tab that somebody has asked for, whatever the address says. */
  protected takeRequestedUrl(): string | undefined {
    const url = this.requestedUrl;
    this.requestedUrl = undefined;
    return url;
  }

  private async open(tab: TabItem, replaceUrl = false): Promise<void> {
    if (tab.url === this.activeLink()?.url) return;
    this.chosenUrl.set(tab.url);
    this.selectedTab.emit(tab);
    const isShown = await this.routeToSlide(tab, replaceUrl);
    // where another symbol was chosen at the same time, the tab comes with the page of that one
    const isOvertaken = !!this.router.currentNavigation();
    if (!isShown && !isOvertaken && this.chosenUrl() === tab.url) this.followAddress();
  }

  /** An address without a tab, or with one that the user does not get, leads to the tab that he had. */
  private followAddress(isNew = false): void {
    if (!this.events || !this.enabledTabs().length) return;
    const path = this.pathBelow().find(segment => segment !== MOBILE);
    const tab = this.tabs().find(({ url }) => url === path);
    if (path && !tab) return; // a page of another kind below this one
    const next = tab?.enable ? tab : this.activeLink();
    this.chosenUrl.set(next?.url);
    if (!next || next === tab) return;
    // It may name another symbol, which the page takes a moment later.
    if (isNew) this.routeParams = { directlyNavigateTab: null };
    void this.routeToSlide(next, true);
  }

  private pathBelow(): readonly string[] {
    const segments: string[] = [];
    let child = this.route.snapshot.children.find(({ outlet }) => outlet === PRIMARY_OUTLET);
    while (child) {
      segments.push(...child.url.map(({ path }) => path));
      child = child.children.find(({ outlet }) => outlet === PRIMARY_OUTLET);
    }
    return segments;
  }
}

function tabsOf({ snapshot }: ActivatedRoute): readonly TabItem[] {
  return (snapshot.data['tabs'] as readonly TabItem[] | undefined) ?? [];
}
