import {
  Component,
  DOCUMENT,
  DestroyRef,
  ElementRef,
  computed,
  effect,
  inject,
  signal,
  untracked,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Router, RouterOutlet } from '@angular/router';
import { Subscription } from 'rxjs';
import { OrderSides } from '@protocol/codes/orders';
import { ViewId } from '@app/config/views/view-list';
import { WidgetTypes } from '@app/config/views/widget-types';
import { SymbolReference } from '@app/core/events/notification-payloads';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NativeShellService } from '@app/core/native/native-shell.service';
import { Layers } from '@app/core/navigation/layers.service';
import { ShownPage } from '@app/core/navigation/shown-page.service';
import { ViewAccess } from '@app/core/navigation/view-access.service';
import { PriceFlow } from '@app/core/price/price-flow.service';
import { FirstScreen } from '@app/core/session/first-screen.service';
import { ComponentUtilHelperService } from '@app/widget-framework/component-util/component-util-helper.service';
import { DataStateComponent } from '@app/widget-framework/data-state/data-state.component';
import { PricesStoppedComponent } from '@app/widget-framework/price-age/prices-stopped.component';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { symbolOf } from '@app/widget-framework/widget/symbol-of';
import { FRAME_SEARCHER } from '@app/widget-framework/widget/widget-notifications';
import { AlertPanelComponent } from '../frame/alert-panel.component';
import { FrameBase } from '../frame/frame-base';
import { HeaderPanelsComponent } from '../header-bar/header-panels.component';
import { PageStartDirective } from '../frame/page-start.directive';
import { SkipLinkComponent } from '../frame/skip-link.component';
import { LogoComponent } from '../header-bar/logo.component';
import { controlLook } from '../look/control-look';
import { TourGuideService } from '../tour/tour-guide.service';
import { FooterContainerComponent } from './footer-container.component';
import { HeaderSearch } from './header-search.service';
import { MainHeaderComponent } from './main-header.component';
import { MainMenu } from './main-menu.service';
import { MorePanelComponent } from './more-panel.component';
import { ProviderLineComponent } from './provider-line.component';
import { QuickActions } from './quick-actions.service';
import { SideNavigationComponent } from './side-navigation.component';
import { SymbolOfPage } from './symbol-of-page.service';

const STATE = 'mainLayout';
/** Below this width an open menu would take the room that the page needs. */
const ROOMY_WIDTH = 1200;

const functionKeys = new Set(['F1', 'F2', 'F3', 'F4', 'F6', 'F7', 'F8', 'F9', 'F10']); // F5 loads the page again

/** The frame of browsers outside the workstation, of tablets and of phones: one page at a time. */
@Component({
  selector: 'app-main-layout',
  imports: [
    AlertPanelComponent,
    DataStateComponent,
    FooterContainerComponent,
    HeaderPanelsComponent,
    LogoComponent,
    MainHeaderComponent,
    MorePanelComponent,
    PageStartDirective,
    PricesStoppedComponent,
    ProviderLineComponent,
    RouterOutlet,
    SideNavigationComponent,
    SkipLinkComponent,
  ],
  templateUrl: './main-layout.component.html',
  styleUrl: './main-layout.component.scss',
  providers: [ShownPage, SymbolOfPage, HeaderSearch, MainMenu, QuickActions, controlLook],
  host: { '[class.is-phone]': 'isMobileDevice', '[class.has-menu-over]': 'isMenuOver()' },
})
export class MainLayoutComponent extends FrameBase {
  private readonly componentUtilHelperService = inject(ComponentUtilHelperService);
  private readonly firstScreen = inject(FirstScreen);
  private readonly headerSearch = inject(HeaderSearch);
  private readonly page = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly router = inject(Router);
  private readonly symbolOfPage = inject(SymbolOfPage);
  private readonly viewAccess = inject(ViewAccess);
  private readonly tourGuideService = inject(TourGuideService, { optional: true });
  protected readonly menu = inject(MainMenu);
  protected readonly priceFlow = inject(PriceFlow);
  protected readonly quickActions = inject(QuickActions);
  protected readonly shownPage = inject(ShownPage);
  /** The next page is on its way: on a slow line, its files too. */
  protected readonly isLeading = computed(() => !!this.router.currentNavigation());

  /** Whoever sees nothing learns from it whose quote, depth or chart this is. */
  protected readonly pageName = computed(() => {
    const { heading, symbolName } = this.symbolOfPage;
    return heading() || [this.shownPage.title(), symbolName()].filter(Boolean).join(' ');
  });
  protected readonly isSideNavMinimised = signal(!this.isRoomy);
  /** Where there is little room, as on tablets, the open menu lies over the page until something is chosen. */
  protected readonly isMenuOver = computed(() => !this.isMobileDevice && !this.isRoomy && !this.isSideNavMinimised());
  /** The keyboard of a phone leaves no room for the tabs. */
  private readonly isKeyboardOpen = inject(NativeShellService).isKeyboardOpen;
  /** Elsewhere the header of the page has one index. */
  protected readonly hasPanels = computed(
    () => !this.isMobileDevice && this.isRoomy && !this.deviceInformationService.isLowScreen,
  );
  protected readonly hasTabs = computed(() => !this.shownPage.hideHeaderBar() && !this.isKeyboardOpen());

  constructor() {
    super();
    this.addRemoveContainerClass();
    this.listenForDeviceSizeChange();
    this.leaveRefusedPage();
    inject(Layers).follow(this.isMenuOver, () => {
      this.foldMenuOver();
    });
    effect(() => {
      this.deviceInformationService.updateSideNavState(this.isSideNavMinimised());
    });
    const searching = this.listenForHeaderSearch();
    inject(DestroyRef).onDestroy(() => {
      searching.unsubscribe();
    });
  }

  private get isRoomy(): boolean {
    return this.deviceInformationService.isResolutionBetween(ROOMY_WIDTH, Infinity);
  }

  protected override onInit(): void {
    this.fitSideNav();
  }

  protected override onLayoutUpdate(state?: { readonly isSideNavMinimised?: boolean }): void {
    this.isSideNavMinimised.set(!!state?.isSideNavMinimised);
  }

  protected override executeOnAppReady(): void {
    super.executeOnAppReady();
    void this.quickActions.load();
    void this.startTour();
  }

  /** A symbol that is chosen in the header is the one that every page shows; a page without one makes way for its quote. */
  onSymbolSearchSuccess(symbol: SymbolReference): void {
    this.shownPage.isSearching.set(false);
    this.componentUtilHelperService.onAppSearchChange(symbol);
    const { exchangeCode, symbolCode } = symbol;
    if (this.shownPage.followsSymbol()) {
      this.symbolOfPage.lead([exchangeCode, symbolCode]);
      this.nameFound(symbol);
    } else {
      const { symbolPopups } = this;
      const view = this.isMobileDevice ? symbolPopups.phonePageOf(symbol) : symbolPopups.searchedViewOf(symbol);
      void this.navigationService.navigateToChildView(view, { exchangeCode, symbolCode });
    }
  }

  protected changeSideNavWidth(): void {
    if (this.isMobileDevice) {
      this.menu.isOpen.update(isOpen => !isOpen);
      return;
    }
    this.isSideNavMinimised.update(isMinimised => !isMinimised);
    if (this.isRoomy) {
      this.saveState({ component: STATE, values: { isSideNavMinimised: this.isSideNavMinimised() } });
    }
  }

  protected foldMenuOver(): void {
    if (this.isMenuOver()) this.isSideNavMinimised.set(true);
  }

  /** The page has been built, and not yet been initialised. */
  protected onActivate(component: unknown): void {
    this.symbolOfPage.setPage(component);
    if (component instanceof BaseWidgetComponent) component.isSingleWidget = true;
  }

  /** A page that was kept in the background comes back, or leaves view and stays alive. */
  protected onAttach(component: unknown): void {
    this.symbolOfPage.setPage(component);
    if (component instanceof BaseWidgetComponent) component.appear();
  }

  protected onDetach(component: unknown): void {
    if (component instanceof BaseWidgetComponent) component.disappear();
  }

  protected override hotKeys(event: KeyboardEvent): void {
    const { key, code, ctrlKey, altKey, metaKey, shiftKey } = event;
    if (ctrlKey && !shiftKey && code === 'KeyF') {
      event.preventDefault();
      const isOpen = this.headerSearch.onSearchSymbol(symbol => {
        this.onSymbolSearchSuccess(symbol);
      });
      if (!isOpen) this.page.querySelector<HTMLElement>('.search input')?.focus();
      return;
    }
    if (!functionKeys.has(key) || ctrlKey || altKey || metaKey || shiftKey) return; // Shift F10 opens the menu of a row
    event.preventDefault();
    if (!event.repeat && !this.dialog.isPageCovered()) this.onFunctionKey(key);
  }

  private onFunctionKey(key: string): void {
    const { frameActions, symbolPopups } = this;
    if (key === 'F1') frameActions.openHelp();
    else if (key === 'F2') void symbolPopups.openOrderTicketPopup(OrderSides.Buy);
    else if (key === 'F3') void symbolPopups.openOrderTicketPopup(OrderSides.Sell);
    else if (key === 'F4') symbolPopups.openMarketDepthPopup();
    else if (key === 'F6') symbolPopups.openTimeAndSalesPopup();
    else if (key === 'F7') this.openView(WidgetTypes.Chart, symbolPopups.chooseChartSymbol());
    else if (key === 'F8') this.openView(WidgetTypes.Orders);
    else if (key === 'F9') this.openView(WidgetTypes.Portfolio);
    else this.openView(WidgetTypes.AccountDetails);
  }

  private openView(view: ViewId, symbol?: SymbolReference | null): void {
    const { exchangeCode, symbolCode } = symbol ?? {};
    if (this.viewAccess.canOpen(view)) this.navigationService.navigateToRootView(view, { exchangeCode, symbolCode });
  }

  /** An address may name a page that the customer doesn't get. */
  private leaveRefusedPage(): void {
    effect(() => {
      const view = this.shownPage.id();
      if (!view || !this.viewAccess.isRefused(view)) return;
      untracked(() => {
        this.firstScreen.openDefault();
      });
    });
  }

  private async startTour(): Promise<void> {
    if (!(await this.tourGuideService?.initializeTourGuide())) return;
    this.isSideNavMinimised.set(false); // its steps point at the menu
    this.tourGuideService?.startTutorial();
  }

  private addRemoveContainerClass(): void {
    const { classList } = inject(DOCUMENT).body;
    const classes = computed(() => ({
      'side-nav-shrink': this.isSideNavMinimised(),
      'tab-mode': this.isTabletDevice,
      ios: this.isMobileDevice,
    }));
    effect(() => {
      for (const [name, isSet] of Object.entries(classes())) classList.toggle(name, isSet);
    });
    inject(DestroyRef).onDestroy(() => {
      classList.remove(...Object.keys(classes()));
    });
  }

  /** Where there is room for it the menu stands as the customer left it. */
  private fitSideNav(): void {
    if (this.isRoomy) void this.loadState(STATE, { isSideNavMinimised: false });
    else this.isSideNavMinimised.set(true);
  }

  /** On phones the search of the header is a page of its own. */
  private listenForHeaderSearch(): Subscription {
    return this.notificationService.listen(NotificationTypes.AppSearch, result => {
      const symbol = result?.searcher === FRAME_SEARCHER && symbolOf(result.data);
      if (!symbol) return;
      this.notificationService.notify(NotificationTypes.AppSearch, null);
      this.onSymbolSearchSuccess({ exchangeCode: symbol[0], symbolCode: symbol[1] });
    });
  }

  private listenForDeviceSizeChange(): void {
    this.deviceInformationService.screenSizeObserver.pipe(takeUntilDestroyed()).subscribe(() => {
      this.fitSideNav();
      if (this.deviceInformationService.isNativeApp || this.shownPage.rootViewId() !== WidgetTypes.OneStopTrade) return;
      this.openView(this.isMobileDevice ? WidgetTypes.WatchList : WidgetTypes.OneStopTrade);
    });
  }
}
