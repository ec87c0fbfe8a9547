/*
 * Turns clicks on the ribbon, function keys and symbol searches into pop-ups, dialogs or pages.
 * Clicks and keys meet in `openView`, which picks the way a view opens by its id. The open tab is
 * computed from the customer's choice, the first view and the filtered ribbon, so it corrects
 * itself when one of them changes. The folding of the ribbon exists twice: as the choice that is
 * saved, and as the present state, which a low screen may change without touching the saved one.
 * The ribbon starts loading once the app is ready.
 */
import {
  Component,
  DOCUMENT,
  DestroyRef,
  ElementRef,
  computed,
  effect,
  inject,
  linkedSignal,
  signal,
} from '@angular/core';
import { OrderSides } from '@protocol/codes/orders';
import { SymbolKey, symbolKey } from '@protocol/price/symbol-key';
import { MenuItem } from '@app/config/views/menu-item';
import { ViewId, viewList } from '@app/config/views/view-list';
import { WidgetTypes } from '@app/config/views/widget-types';
import { ScreenSize } from '@app/constants/screens';
import { ConfigService } from '@app/core/configuration/config.service';
import { SymbolReference } from '@app/core/events/notification-payloads';
import { PageActions } from '@app/core/platform/page-actions.service';
import { TradeHelperService } from '@app/stores/trading/trade-helper/trade-helper.service';
import { ComponentUtilHelperService } from '@app/widget-framework/component-util/component-util-helper.service';
import { DataStateComponent } from '@app/widget-framework/data-state/data-state.component';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';
import { WidgetSymbolSearchComponent } from '@app/widget-framework/symbol-search-field/widget-symbol-search.component';
import { SymbolsInView } from '@app/widget-framework/widget/symbols-in-view.service';
import { AlertPanelComponent } from '../frame/alert-panel.component';
import { FrameBase } from '../frame/frame-base';
import { SkipLinkComponent } from '../frame/skip-link.component';
import { HeaderBarComponent } from '../header-bar/header-bar.component';
import { controlLook } from '../look/control-look';
import { WorkspaceCatalogue } from '../workspace-tabs/workspace-catalogue.service';
import { WorkspaceTabsComponent } from '../workspace-tabs/workspace-tabs.component';
import { functionKeys, keyOf } from './function-keys';
import { ShownRibbonTab } from './ribbon-content';
import { Ribbon } from './ribbon.service';

const STATE = 'workstation';
const SMALL_MAC = 'mac-sm';

/** The frame of the trading workstation: header, ribbon and function keys around the user's workspaces. */
@Component({
  selector: 'app-workstation-layout',
  imports: [
    AlertPanelComponent,
    DataStateComponent,
    HeaderBarComponent,
    IconButtonComponent,
    IconComponent,
    SkipLinkComponent,
    WidgetSymbolSearchComponent,
    WorkspaceTabsComponent,
  ],
  templateUrl: './workstation-layout.component.html',
  styleUrl: './workstation-layout.component.scss',
  providers: [WorkspaceCatalogue, Ribbon, controlLook],
})
export class WorkstationLayoutComponent extends FrameBase {
  private readonly componentUtilHelperService = inject(ComponentUtilHelperService);
  private readonly pageActions = inject(PageActions);
  private readonly page = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly symbolsInView = inject(SymbolsInView);
  private readonly tradeHelperService = inject(TradeHelperService);
  protected readonly ribbon = inject(Ribbon);

  /**
   * The saved choice. `isFolded` is linked to it, so a change here also replaces a temporary state
   * of the ribbon.
   */
  private readonly isKeptFolded = signal(false);
  /** On a low screen the commands stand there only while they are asked for. */
  protected readonly isFolded = linkedSignal(() => this.isKeptFolded() || this.deviceInformationService.isLowScreen);
  /** The button whose view is shown. */
  protected readonly selectedItem = inject(WorkspaceCatalogue).shownView;
  /** With which the workstation begins, also after a reload. */
  private readonly firstView = linkedSignal<ViewId | undefined, ViewId | undefined>({
    source: this.selectedItem,
    // The first defined view sticks: if the source gives undefined, then A, then B, and is read
    // after each change, the results are undefined, A and A.
    computation: (view, former) => former?.value ?? view,
  });
  /**
   * Undefined until a tab is clicked. An id that is no longer among the shown tabs is passed over
   * in favour of the next choice.
   */
  protected readonly openedTab = signal<ViewId | undefined>(undefined);
  /** The one that the customer has opened, else that of the first page. */
  protected readonly openRibbonTab = computed(() => {
    const tabs = this.ribbon.menuItems();
    const holdsFirstView = ({ groups }: ShownRibbonTab) => groups.flat().some(({ id }) => id === this.firstView());
    return tabs.find(({ id }) => id === this.openedTab()) ?? tabs.find(holdsFirstView) ?? tabs[0];
  });
  protected readonly openGroups = computed(() => this.openRibbonTab()?.groups ?? []);
  protected readonly footerlogoUrl = inject(ConfigService).configObj.customisationConfigs?.footerlogoUrl;
  /**
   * A template sees only members of its class, so the imported enum and function are exposed
   * through fields.
   */
  protected readonly sides = OrderSides;
  protected readonly keyOf = keyOf;

  constructor() {
    super();
    const { classList } = inject(DOCUMENT).body;
    const isMac = this.deviceInformationService.deviceData.platform.startsWith('Mac');
    effect(() => {
      classList.toggle(SMALL_MAC, isMac && this.isSmall());
    });
    // The class sits on the body, outside this component's element, and would outlive the layout
    // if it weren't removed here.
    inject(DestroyRef).onDestroy(() => {
      classList.remove(SMALL_MAC);
    });
  }

  protected override onInit(): void {
    void this.loadState(STATE, { isFolded: false });
  }

  /**
   * A missing state or a missing flag counts as unfolded, though a low screen still folds the
   * ribbon.
   */
  protected override onLayoutUpdate(state?: { readonly isFolded?: boolean }): void {
    this.isKeptFolded.set(!!state?.isFolded);
  }

  /**
   * The promise isn't awaited, because the ribbon fills itself through its signals when the ticket
   * type arrives.
   */
  protected override executeOnAppReady(): void {
    super.executeOnAppReady();
    void this.ribbon.load();
  }

  /** A symbol that is searched for is the one that the whole workstation shows; where nothing does, it opens. */
  onSymbolSearchSuccess(symbol: SymbolReference): void {
    this.componentUtilHelperService.onAppSearchChange(symbol);
    const { symbolPopups } = this;
    if (this.symbolsInView.has(symbol)) this.nameFound(symbol);
    else symbolPopups.openView(symbolPopups.searchedViewOf(symbol), symbol);
  }

  /**
   * A click on a tab can unfold the ribbon but doesn't fold it: with the ribbon open, only the tab
   * changes. On a higher screen the unfolding is saved too.
   */
  protected clickOnTab(id: ViewId): void {
    this.openedTab.set(id);
    if (this.isFolded()) this.toggleRibbon();
  }

  protected toggleRibbon(): void {
    this.isFolded.update(isFolded => !isFolded);
    // On a low screen the change is temporary; returning here leaves the saved choice for higher
    // screens untouched.
    if (this.deviceInformationService.isLowScreen) return;
    // This makes `isFolded` compute again, and on a higher screen it yields just this value, so
    // the toggle above isn't undone.
    this.isKeptFolded.set(this.isFolded());
    this.saveState({ component: STATE, values: { isFolded: this.isFolded() } });
  }

  protected panelButtonClicked({ id, isExternalRoute, menuItemLink = '', isDialog, openAsPopup }: MenuItem): void {
    // Sets only the present state, so folding the ribbon away after a click doesn't become the
    // saved choice.
    if (this.deviceInformationService.isLowScreen) this.isFolded.set(true);
    // The cases come in the same order as in `Ribbon.isOffered`, so a button opens in the way by
    // which it was judged. An item marked as both external and dialog counts as external in both
    // places.
    if (isExternalRoute) this.pageActions.openInNewTab(menuItemLink);
    else if (isDialog) void this.componentUtilHelperService.initiatePravoPayment();
    else this.openView(id, openAsPopup);
  }

  protected override hotKeys(event: KeyboardEvent): void {
    const { key, code, ctrlKey, altKey, metaKey, shiftKey } = event;
    // Compares the physical key, so the shortcut keeps its place on other keyboard layouts. The
    // default is prevented to keep the browser's own search from opening.
    if (ctrlKey && code === 'KeyF') {
      event.preventDefault();
      this.searchSymbol();
      return;
    }
    // The physical key goes first; `key` helps where a key is mapped to a function key, such as
    // one that reports 'F5' only as its `key`.
    const action = functionKeys[code] ?? functionKeys[key];
    if (!action || ctrlKey || altKey || metaKey || shiftKey) return; // Shift F10 opens the menu of a row
    // Comes before the check for repeats and dialogs, so that F5 doesn't reload the page when it
    // is held down or pressed over a dialog.
    event.preventDefault();
    if (event.repeat || this.dialog.isPageCovered()) return;
    if ('help' in action) this.frameActions.openHelp();
    else if ('side' in action) this.openOrderTicketPopup(action.side);
    else this.openView(action.view);
  }

  protected openOrderTicketPopup(side: OrderSides): void {
    // Until the ticket type is loaded and the user may open it, F2 and F3 have no effect.
    if (this.ribbon.hasTicket()) void this.symbolPopups.openOrderTicketPopup(side);
  }

  /**
   * A tablet still counts as small at the large size; other devices do so only at the tablet size.
   */
  private isSmall(): boolean {
    const { screenSize, isTabletDevice } = this.deviceInformationService;
    return screenSize === ScreenSize.TabletScreen || (isTabletDevice && screenSize === ScreenSize.LgScreen);
  }

  /**
   * `asWindow` matters only for views without a branch of their own; the ones named first open in
   * their own way whatever it says.
   */
  private openView(id: ViewId, asWindow = false): void {
    const { symbolPopups } = this;
    if (id === 'marketDepth') symbolPopups.openMarketDepthPopup();
    else if (id === 'tradingMatrix') symbolPopups.openTradingMatrix();
    else if (id === WidgetTypes.TimeAndSales) symbolPopups.openTimeAndSalesPopup();
    else if (id === WidgetTypes.UsTreasurySavings)
      void this.tradeHelperService.openUSTreasuryPopUp(false, false, false);
    else if (asWindow) this.dialog.open(id, { mainTitle: viewList[id].tooltip }, 'browser');
    else this.navigationService.openPage(id, this.symbolFor(id));
  }

  /** Other pages choose one that they can show. */
  private symbolFor(id: ViewId): SymbolKey | undefined {
    // Undefined stands both for pages other than the chart and for a chart without a chosen
    // symbol.
    const symbol = id === WidgetTypes.Chart ? this.symbolPopups.chooseChartSymbol() : null;
    return symbol ? symbolKey(symbol.exchangeCode, symbol.symbolCode) : undefined;
  }

  private searchSymbol(): void {
    if (WidgetTypes.SymbolSearch in this.viewLoaders) {
      void this.componentUtilHelperService.onSymbolSearch(
        this.isMobileDevice,
        undefined,
        { isNewsSearchEnable: true },
        symbol => {
          this.onSymbolSearchSuccess(symbol);
        },
      );
    } else {
      // Searches only inside this component's element, and does nothing if no such field is
      // rendered.
      this.page.querySelector<HTMLElement>('.search input')?.focus();
    }
  }
}
