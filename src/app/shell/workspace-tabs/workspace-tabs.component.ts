/*
 * Keeps the strip of tabs, the address and the saved preferences in step. OpenedTabs holds the
 * list, and this component decides which tab is active and which page is led to. A click goes from
 * onClick over the active tab to the navigation and then to saving; a navigation begun elsewhere
 * comes back through followPage, which makes the fitting tab active without leading anywhere.
 * Until loadTabs has finished, followPage just notes the view, since the saved tabs may not be
 * there yet.
 */
import {
  Component,
  DestroyRef,
  ElementRef,
  Injector,
  afterNextRender,
  afterRenderEffect,
  computed,
  inject,
  signal,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { MatMenuModule } from '@angular/material/menu';
import { NavigationEnd, NavigationError, Router, RouterOutlet } from '@angular/router';
import { SymbolKey, symbolKey } from '@protocol/price/symbol-key';
import { LayoutTabItem } from '@app/config/views/workspace-tabs';
import { TimeIntervals } from '@app/config/time-intervals';
import { ViewId, viewList } from '@app/config/views/view-list';
import { WidgetTypes } from '@app/config/views/widget-types';
import { DialogRenderService } from '@app/core/dialogs/dialog-render.service';
import { PayloadOf } from '@app/core/events/notification-payloads';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { primaryPath } from '@app/core/navigation/addresses';
import { CentralizedConfigDataService, PageOfSymbol } from '@app/core/navigation/centralized-config-data.service';
import { viewOf as viewOfRoute } from '@app/core/navigation/view-of';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { routerAtRest } from '@app/core/navigation/router-at-rest';
import { ViewAccess } from '@app/core/navigation/view-access.service';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { symbolName } from '@app/stores/market-data/quotes/symbol-name';
import { StoreMenu } from '@app/stores/trading/trade-helper/store-menu.service';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { symbolOf } from '@app/widget-framework/widget/symbol-of';
import { WidgetLibraryService } from '@app/widget-framework/workspace/widget-library.service';
import { UserState } from '@auth/user-state';
import { PageFocus } from '../frame/page-focus.service';
import { PageStartDirective } from '../frame/page-start.directive';
import { isArranged } from './arranged';
import { nameSymbols } from './name-symbols';
import { OpenedTabs } from './opened-tabs.service';
import { PageSymbol } from './page-symbol.service';
import { OfferedTab, WorkspaceCatalogue } from './workspace-catalogue.service';
import { WorkspaceChoice, WorkspaceOffer } from './workspace-choice';
import { TabPreferences } from './tab-preferences.service';
import { shownName } from './workspace-names';
import {
  WorkspaceTab,
  getWidgetIdFromTabId,
  isShownAt,
  symbolKeyIn,
  symbolKeyOf,
  symbolOfTab,
  viewOf,
} from './workspace-tab';

/** The strip of tabs in which the user of the workstation works, and the page of the one that is shown. */
@Component({
  selector: 'app-workspace-tabs',
  imports: [IconButtonComponent, IconComponent, MatMenuModule, PageStartDirective, RouterOutlet],
  templateUrl: './workspace-tabs.component.html',
  styleUrl: './workspace-tabs.component.scss',
  providers: [OpenedTabs],
})
export class WorkspaceTabsComponent {
  private readonly catalogue = inject(WorkspaceCatalogue);
  private readonly destroyRef = inject(DestroyRef);
  private readonly dialogRenderService = inject(DialogRenderService);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly injector = inject(Injector);
  private readonly navigationService = inject(NavigationService);
  private readonly notificationService = inject(NotificationService);
  /**
   * Provided by this component itself, so the list of opened tabs begins and ends with the strip.
   */
  private readonly opened = inject(OpenedTabs);
  private readonly pageFocus = inject(PageFocus);
  private readonly pageSymbol = inject(PageSymbol);
  private readonly router = inject(Router);
  private readonly storeMenu = inject(StoreMenu);
  private readonly viewAccess = inject(ViewAccess);
  private readonly widgetLibraryService = inject(WidgetLibraryService);
  protected readonly texts = injectTexts();
  private readonly nameField = viewChild<ElementRef<HTMLInputElement>>('nameField');

  readonly tabs = this.opened.tabs;
  /** Empty while a page is shown that has no tab. */
  readonly activeTabId = signal('');
  /**
   * Undefined while no tab is active, so callers have to allow for that.
   */
  readonly activeTab = computed(() => this.tabs().find(({ id }) => id === this.activeTabId()));
  /** Pages without a tab are named after their view. */
  private readonly view = signal<ViewId | undefined>(undefined);
  protected readonly pageName = computed(() => {
    const [tab, view] = [this.activeTab(), this.view()];
    // The filter drops a missing symbol, so a page without one gets no trailing space.
    if (tab) return [this.nameOf(tab), this.symbolNameOf(tab)].filter(Boolean).join(' ');
    return (view && this.texts[viewList[view].tooltip]) ?? '';
  });
  /** The page waits until the user's own tabs are there. */
  readonly isWorkspaceLoaded = signal(false);
  /** The active workspace is getting another name. */
  readonly isEditLayout = signal(false);

  constructor() {
    this.listenOnNewWidgetLoad();
    nameSymbols(this.tabs);
    this.router.events.pipe(takeUntilDestroyed()).subscribe(event => {
      // This also runs for navigations that the strip has started; followPage then finds the
      // active tab fitting and stops.
      if (event instanceof NavigationEnd) this.followPage();
      if (event instanceof NavigationError) this.giveUpPage(event);
    });
    inject(TabPreferences)
      .changedElsewhere.pipe(takeUntilDestroyed())
      .subscribe(() => {
        // The active tab is handed over so that it stays, even if the other page doesn't have it.
        this.opened.follow(this.activeTab());
      });
    // Has to be called from the constructor, because it injects a service.
    this.shareSymbol();
    afterRenderEffect(() => {
      if (this.activeTab()) this.element.querySelector('.tab.active')?.scrollIntoView({ block: 'nearest' });
    });
    void this.loadTabs();
  }

  /** A page that opens once for each symbol takes the one that is given, or the default one. */
  openNewTab(id: string, symbol?: SymbolKey): void {
    const item = this.catalogue.find(id);
    // An identifier that the catalogue doesn't offer, such as a view that is switched off, is
    // passed over in silence.
    if (!item) return;
    // The symbol goes along a second time, so that onClick can tell a request for a symbol from a
    // plain click.
    this.onClick(this.opened.openPage(item, symbol), symbol);
    this.opened.saveWorkspaces();
  }

  openNewLayout(item: LayoutTabItem): void {
    this.onClick(this.opened.createWorkspace(item));
    this.opened.saveWorkspaces();
  }

  onClick(tab: WorkspaceTab | undefined, symbol?: SymbolKey): void {
    if (!tab) return;
    const isChart = getWidgetIdFromTabId(tab.id) === String(WidgetTypes.Chart);
    // A click on the active tab does nothing, except for a chart with a given symbol: its address
    // is led to again, as the page may have moved on.
    if (tab.id === this.activeTabId() && !(isChart && symbol)) return;
    // Has to come before setActiveTab, because it compares the tab with the one that is still
    // active.
    this.announceSymbol(tab);
    this.widgetLibraryService.setActiveWorkspaceConfig = tab;
    this.setActiveTab(tab.id);
    this.openPage(tab);
    // Comes after setActiveTab, so that the new tab is saved as the active one.
    this.saveOpenedWSTabsToPreferences();
  }

  /** Asks first where the user would lose what he has arranged. */
  async closeTab(tab: WorkspaceTab): Promise<void> {
    // The question is left out for a tab in which nothing is arranged.
    if (!isArranged(tab, this.widgetLibraryService) || (await this.mayLose(tab))) {
      this.removeTab(tab);
      this.stayInStrip();
    }
  }

  /** The last tab of the strip takes the place of the active one. */
  removeTab(tab: WorkspaceTab): void {
    const wasActive = tab.id === this.activeTabId();
    this.opened.remove(tab);
    // onClick saves the strip along with the tab it shows, so saving is left to the other branch.
    if (wasActive) this.onClick(this.tabs().at(-1));
    else this.saveOpenedWSTabsToPreferences();
    if (tab.isLayoutTab ?? tab.isPredefinedWS) this.opened.saveWorkspaces();
  }

  saveOpenedWSTabsToPreferences(): void {
    this.opened.saveOpenedWSTabsToPreferences(this.activeTab());
  }

  async onClickOpenWorkspaceSelection(): Promise<void> {
    const workspaces = this.catalogue.predefinedTabs().filter(({ id }) => this.storeMenu.isOffered(id));
    // Groups are taken from the workspaces that remain after the filter, so the window gets no
    // empty group.
    const groups = new Set(workspaces.map(({ config }) => config.groupId));
    const data: WorkspaceOffer = {
      workspaceGroups: this.catalogue.workspaceGroups().filter(({ id }) => groups.has(id)),
      workspaces,
      customLayouts: this.catalogue.customLayouts,
      openedWorkspaces: this.opened.openedOtherTabs(),
    };
    const choice = await this.dialogRenderService.open('manageWorkspace', data, 'browser').result;
    // Without a choice the window was merely closed, and the strip stays as it is.
    if (choice) this.open(choice);
  }

  startRenaming(): void {
    // Has to be set first, as the field is looked up afterwards.
    this.isEditLayout.set(true);
    setTimeout(() => this.nameField()?.nativeElement.select()); // once it is drawn, and the menu has given the focus back
  }

  onChangeWorkspaceName(tab: WorkspaceTab, text: string): void {
    // The first call ends the renaming, so a second one for the same edit, or one after changing
    // the tab, stops here.
    if (!this.isEditLayout()) return;
    this.isEditLayout.set(false);
    const name = text.trim();
    // Compares with the shown name. A default name that is confirmed unchanged in the user's
    // language is therefore not stored in that language, and goes on being translated.
    if (name === this.nameOf(tab)) return;
    if (this.opened.rename(tab, name)) {
      // Contents and the active tab are both kept under the name, so both preferences have to be
      // written.
      this.opened.saveWorkspaces();
      this.saveOpenedWSTabsToPreferences();
    } else {
      this.tellFailure(this.texts.WORKSPACE_NAME_REFUSED);
    }
  }

  protected nameOf({ config }: WorkspaceTab): string {
    // Pages have no name of their own and take the text of their view.
    return config.name === undefined
      ? (this.texts[config.tooltip] ?? '')
      : shownName(config.name, this.texts.WORKSPACE);
  }

  /** As customers know it: the code of a contract is for back ends. */
  protected symbolNameOf({ id }: WorkspaceTab): string | undefined {
    const pair = symbolOfTab(id);
    return pair && symbolName(this.exchangeDataStore.getOrAddStock(pair).live());
  }

  /** A page that stands alone has the look that an area gives its widget. */
  protected onActivate(page: unknown): void {
    // In a workspace of the user's the widgets stand in areas already, so the mark would be wrong
    // there.
    if (!(page instanceof BaseWidgetComponent) || this.activeTab()?.isLayoutTab) return;
    page.isSingleWidget = true;
  }

  /** Windows and tickets that the frame opens are for the symbol of the page in view, if it has one. */
  private shareSymbol(): void {
    // Computed from the active tab, so the frame gets the new symbol with a change of tab, and
    // null for tabs without one.
    const page = computed((): PageOfSymbol => {
      const place = this.activeTabId();
      const [exchangeCode, symbolCode] = symbolOfTab(place) ?? [];
      return { place, symbol: exchangeCode && symbolCode ? { exchangeCode, symbolCode } : null };
    });
    inject(CentralizedConfigDataService).followPage(page);
  }

  private open(choice: WorkspaceChoice): void {
    if (choice.isCustomlayout) {
      this.openNewLayout(choice.item);
    } else {
      // Comes before openNewTab, which gets no symbol here and so falls back on the default one.
      if (choice.item.allowMultiplePages) this.pageSymbol.setDefaultSymbolForFdTabView();
      this.openNewTab(choice.item.id);
    }
  }

  /** The button that had the focus is gone with its tab. */
  private stayInStrip(): void {
    const stay = () => {
      this.pageFocus.keepAt(this.element.querySelector('.active > .tab__name'));
    };
    // The new active tab is marked in the next rendering. The injector is passed because this runs
    // after an await, outside the injection context.
    afterNextRender(stay, { injector: this.injector });
  }

  /**
   * The order matters: catalogue, saved tabs, first symbol, first page. After a wait the component
   * may be gone, and must then neither navigate nor change the active workspace.
   */
  private async loadTabs(): Promise<void> {
    await this.catalogue.loadTabConfigs();
    const savedTab = await this.opened.finalizeOpenedTabs();
    if (this.destroyRef.destroyed) return;
    // Whether saving is possible is known once the tabs have been read.
    if (!this.opened.canSave) this.warn();
    this.pageSymbol.takeFirstSymbol();
    await routerAtRest(this.router); // where he has gone meanwhile
    if (this.destroyRef.destroyed) return;
    this.openFirstPage(savedTab);
    await routerAtRest(this.router);
    // Has to precede followPage, which would otherwise note the view and return.
    this.isWorkspaceLoaded.set(true);
    this.followPage(); // he may have gone elsewhere once more
  }

  /** A user who has come for a certain page gets it. */
  private openFirstPage(savedTab: WorkspaceTab | undefined): void {
    const { url } = this.router;
    const page = primaryPath(url);
    const view = viewOfRoute(this.router.routerState.snapshot.root);
    this.view.set(view);
    // The address of the default workspace counts as no wish, and neither does a refused view;
    // both lead to the saved tab.
    const isAskedFor = page !== viewList[WidgetTypes.WorkspaceDefault].url && !this.isRefused(view);
    const item = this.itemAt(url);
    const tab = this.tabs().find(entry => isShownAt(entry, url));
    // A tab or offered page at the exact address is led to, while one above the address becomes
    // active in place: secure/order-list/history stays open under the tab of secure/order-list.
    // The address of a workspace that has no tab any more gives the saved tab, and other pages
    // stay without one.
    if (!isAskedFor) this.onClick(savedTab);
    else if (tab && page !== tab.config.url)
      this.standAt(tab); // leading there would leave the part that he asked for
    else if (tab) this.onClick(tab);
    else if (item && page !== item.config.url) this.standAt(this.opened.openPage(item, symbolKeyIn(url)));
    else if (item) this.openNewTab(item.id, symbolKeyIn(url));
    else if (page.startsWith('secure/workspace')) this.onClick(savedTab);
  }

  /** An address may name a page that the customer doesn't get. */
  private isRefused(view: ViewId | undefined): boolean {
    return !!view && this.viewAccess.isRefused(view);
  }

  private setActiveTab(id: string): void {
    this.activeTabId.set(id);
    this.isEditLayout.set(false);
    // Read after the signal was set, so this is already the new tab, or undefined for an empty
    // identifier.
    const tab = this.activeTab();
    this.catalogue.shownView.set(tab && viewOf(tab));
  }

  private openPage(tab: WorkspaceTab): void {
    const [exchangeCode, symbolCode] = symbolOfTab(tab.id) ?? [];
    const symbol = symbolCode ? { exchangeCode, symbolCode } : {};
    // A workspace of the user's has no view of its own, so it goes by the default workspace's view
    // with its own address.
    const view = viewOf(tab) ?? WidgetTypes.WorkspaceDefault;
    this.navigationService.navigateToRootView(view, { navUrl: tab.config.url ?? undefined, ...symbol });
  }

  /** A page that goes on with another symbol is not made again, so it has to be told. */
  private announceSymbol({ id }: WorkspaceTab): void {
    const [exchangeCode, symbolCode] = symbolOfTab(id) ?? [];
    // Switching between two pages of the same view, say from chart|KAD~TLMR to chart|KAD~SNDC,
    // needs this. A page of another view is made anew and reads its address.
    if (!symbolCode || getWidgetIdFromTabId(id) !== getWidgetIdFromTabId(this.activeTabId())) return;
    // followSymbol passes over changes that carry a type, so this one doesn't move a tab.
    const type = NotificationTypes.SymbolChangeForActiveRouteOnly;
    this.notificationService.notify(NotificationTypes.SymbolChange, {
      exchangeCode,
      symbolCode,
      type,
      noUpdateNeeded: true,
    });
  }

  /** The browser's own buttons and other widgets change the page as well. */
  private followPage(): void {
    const { url, routerState } = this.router;
    const view = viewOfRoute(routerState.snapshot.root);
    const active = this.activeTab();
    const former = active ?? this.tabs()[0];
    // A refused view is left for the active tab, or for the first one. Opening it ends in another
    // NavigationEnd, which then finds that tab fitting.
    if (this.isWorkspaceLoaded() && former && this.isRefused(view)) {
      this.setActiveTab(former.id);
      this.openPage(former);
      return;
    }
    this.view.set(view);
    // The active tab is asked first, because an address may suit several tabs and the user should
    // stay where he is.
    if (!this.isWorkspaceLoaded() || (active && isShownAt(active, url))) return;
    // A tab that fits comes before tabOfSymbol, which may change the strip.
    const tab = this.tabs().find(entry => isShownAt(entry, url)) ?? this.tabOfSymbol(url);
    if (tab) this.standAt(tab);
    else this.setActiveTab('');
  }

  /** The page of a symbol always has a tab, also where the browser has led back to a former symbol. */
  private tabOfSymbol(url: string): WorkspaceTab | undefined {
    const [item, symbol] = [this.itemAt(url), symbolKeyIn(url)];
    // A former symbol of an open tab moves that tab back; a symbol without such a past gets a new
    // tab.
    return item?.allowMultiplePages && symbol ? this.opened.returnTo(item, symbol) : undefined;
  }

  private itemAt(url: string): OfferedTab | undefined {
    const page = primaryPath(url);
    // The closing slashes make whole parts of the path count: secure/order-list/history belongs to
    // secure/order-list, but secure/order-lists would not.
    return this.catalogue.predefinedTabs().find(({ config }) => `${page}/`.startsWith(`${String(config.url)}/`));
  }

  /** The page of the tab is open already. */
  private standAt(tab: WorkspaceTab): void {
    // In contrast to onClick nothing is navigated or announced here, so it can be used while
    // following the router.
    this.setActiveTab(tab.id);
    this.widgetLibraryService.setActiveWorkspaceConfig = tab;
    this.saveOpenedWSTabsToPreferences();
  }

  private giveUpPage({ url }: NavigationError): void {
    if (primaryPath(url) === primaryPath(this.router.url)) return; // a widget within the page
    this.tellFailure(this.texts.WIDGET_NOT_LOADED);
    // The former page is still open, so the strip is set by its address again.
    this.followPage();
  }

  /** Menus and keys ask for a view by its identifier. */
  private listenOnNewWidgetLoad(): void {
    const listening = [
      this.notificationService.listen(
        NotificationTypes.FaceliftNewWidgetNavigation,
        request => this.openRequested(request),
        true,
      ),
      this.notificationService.listen(NotificationTypes.SymbolChange, change => this.followSymbol(change), true),
    ];
    // The notification service outlives the strip, and would go on calling a destroyed component.
    this.destroyRef.onDestroy(() => {
      for (const subscription of listening) subscription.unsubscribe();
    });
  }

  private openRequested(request: PayloadOf<NotificationTypes.FaceliftNewWidgetNavigation> | null): void {
    if (!request) return;
    const { id, exgSym } = request;
    const hasPages = this.catalogue.find(id)?.allowMultiplePages;
    // A page per symbol without a given one needs a fitting default first, as an index or an
    // option may not be shown there.
    if (!exgSym && hasPages) this.pageSymbol.setDefaultSymbolForFdTabView();
    // A view with one page for all can't carry the symbol in its tab, so the symbol of the
    // workstation is changed. The second argument tells whether that view is already in front.
    if (exgSym && !hasPages) this.pageSymbol.lead(exgSym, id === this.activeTabId());
    this.openNewTab(id, exgSym);
  }

  /** A page that follows the symbol of the whole workstation must not stand under the name of the former one. */
  private followSymbol(change: PayloadOf<NotificationTypes.SymbolChange> | null): void {
    const tab = this.activeTab();
    // A change that names no symbol stands for the default one.
    const symbol = symbolOf(change) ?? symbolOf(UserState.getInstance().defaultSymbol);
    // Changes with a type, or from a widget within an outlet, don't concern the page as a whole.
    const isForPage = !change?.type && !(change?.widgetId && change.outletId);
    if (!tab || !symbol || !isForPage || !symbolKeyOf(tab.id)) return;
    // Gives the tab under its new symbol, or another tab that has the symbol already, so two tabs
    // don't share one identifier.
    const moved = this.opened.moveToSymbol(tab, symbolKey(...symbol));
    // The page stands on this symbol already, which also stops repeated changes.
    if (moved.id === tab.id) return;
    this.setActiveTab(moved.id);
    // Brings the address in line with the tab. The change itself has told the page, so
    // announceSymbol isn't needed.
    this.openPage(moved);
    this.saveOpenedWSTabsToPreferences();
  }

  private async mayLose(tab: WorkspaceTab): Promise<boolean> {
    const { CLOSE_WORKSPACE, ARRANGEMENT_LOST, BTN_CANCEL } = this.texts;
    // The name is put in by a function, since replace would read signs such as $& in a plain
    // string as patterns.
    const isMeant = await this.dialogRenderService.ask({
      title: CLOSE_WORKSPACE,
      content: ARRANGEMENT_LOST.replace('|NAME|', () => this.nameOf(tab)),
      btnLabel1: CLOSE_WORKSPACE,
      btnLabel2: BTN_CANCEL,
    });
    // The tab may have gone while the question was open, for instance through a change in another
    // page, and must not be removed twice.
    return isMeant && this.tabs().includes(tab);
  }

  /**
   * Told once at the start, when changes to the strip will not be saved.
   */
  private warn(): void {
    const interval = TimeIntervals.Infinite;
    const message = { data: this.texts.WORKSPACES_NOT_KEPT, panelClass: 'snack-warning', interval } as const;
    this.notificationService.notify(NotificationTypes.SnackBar, message);
  }

  private tellFailure(message: string): void {
    this.notificationService.notify(NotificationTypes.SnackBar, { data: message, panelClass: 'snack-fail' });
  }
}
