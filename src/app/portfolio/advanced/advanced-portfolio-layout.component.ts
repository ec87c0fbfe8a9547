/*
 * Holds the portfolio analysis together: a header service provided here, a bar of tabs, and the
 * screen of the active tab. Which tab opens is decided from the address, then from the tab left
 * last, then falls back to the overview. A click overrides this until the address names another
 * tab. Where the last tab is remembered differs between phones and larger screens, and reading and
 * writing must use the same place.
 */
import { Component, computed, inject, linkedSignal, signal } from '@angular/core';
import { WidgetTypes } from '@app/config/views/widget-types';
import { EntitlementService } from '@app/core/entitlements/entitlement.service';
import { ActiveChildTabs } from '@app/core/preferences/active-child-tabs.service';
import { AccountInquiries } from '@app/stores/trading/accounts/account-inquiries.service';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { DataState } from '@app/widget-framework/data-state/data-state';
import { DataStateComponent } from '@app/widget-framework/data-state/data-state.component';
import { ChoiceFieldComponent } from '@app/widget-framework/shared-controls/choice-field.component';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';
import { SelectFieldComponent } from '@app/widget-framework/shared-controls/select-field.component';
import { TabBarComponent } from '@app/widget-framework/symbol-pages/tab-bar.component';
import { ViewSlotComponent } from '@app/widget-framework/view-slot/view-slot.component';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { AdvPortfolioLayoutWealthPortfolioComponent } from '../managed/adv-portfolio-layout-wealth-portfolio.component';
import { AdvPortfolioHoldingsListComponent } from '../holdings/adv-portfolio-holdings-list.component';
import { PortfolioSummaryComponent } from '../holdings/portfolio-summary.component';
import { decimalOptions } from '../holdings/portfolio-options';
import { AdvPortfolioAllocationChartComponent } from './adv-portfolio-allocation-chart.component';
import {
  AdvancedPortfolioTab,
  AnalysisTab,
  analysisTabs,
  holdings,
  managedProducts,
  overview,
} from './advanced-portfolio-tabs';
import { AnalysisHeader } from './analysis-header.service';
import { AdvPortfolioCollectedDividendsComponent } from './collected-dividends.component';
import { PortfolioPerformanceVsBenchmarkComponent } from './portfolio-performance-vs-benchmark.component';
import { PortfolioStatementComponent } from './portfolio-statement.component';
import { RealizedPnlHistoryComponent } from './realized-pnl-history.component';
import { AdvPortfolioTradeChartComponent } from './trade-chart.component';
import { TreasuryPositionsComponent } from './treasury-positions.component';
import { UnrealizedPnlAttributionChartComponent } from './unrealized-pnl-attribution-chart.component';

/**
 * The key under which the last tab is both stored and read; the two must agree.
 */
const VIEW = WidgetTypes.AdvancedPortfolio;

/** The portfolio analysis: one header above tabs that all show what it has chosen. */
@Component({
  selector: 'app-advanced-portfolio-layout',
  imports: [
    AdvPortfolioAllocationChartComponent,
    AdvPortfolioCollectedDividendsComponent,
    AdvPortfolioHoldingsListComponent,
    AdvPortfolioLayoutWealthPortfolioComponent,
    AdvPortfolioTradeChartComponent,
    ChoiceFieldComponent,
    DataStateComponent,
    IconButtonComponent,
    PortfolioPerformanceVsBenchmarkComponent,
    PortfolioStatementComponent,
    PortfolioSummaryComponent,
    RealizedPnlHistoryComponent,
    SelectFieldComponent,
    TabBarComponent,
    TreasuryPositionsComponent,
    UnrealizedPnlAttributionChartComponent,
    ViewSlotComponent,
  ],
  templateUrl: './advanced-portfolio-layout.component.html',
  styleUrl: './advanced-portfolio-layout.component.scss',
  providers: [AnalysisHeader],
  host: { '[class.is-phone]': 'isMobileDevice' },
})
export class AdvancedPortfolioLayoutComponent extends BaseWidgetComponent {
  private readonly activeChildTabs = inject(ActiveChildTabs);
  private readonly entitlementService = inject(EntitlementService);
  private readonly userEntity = inject(TradeUserDataStore).userEntity;
  /**
   * Provided by this component, so each analysis has its own header, shared with the widgets
   * inside its tabs.
   */
  protected readonly header = inject(AnalysisHeader);

  protected readonly Tab = AdvancedPortfolioTab;
  protected readonly orderList = WidgetTypes.OrderList;
  /**
   * Tabs the user is not entitled to are removed here, once. firstTab and findTab search this
   * list, so neither an address nor a stored number can open a removed tab.
   */
  protected readonly tabs = analysisTabs.filter(
    ({ entitlement }) => !entitlement || this.entitlementService.isEntitled(entitlement),
  );
  private readonly askedTab = computed(() => this.queryParams['directlyNavigateTab'] as string | undefined);
  /**
   * Can be set by a click, yet is computed anew when the asked address changes, which a plain
   * signal would not do.
   */
  protected readonly activeTab = linkedSignal({
    source: this.askedTab,
    computation: address => this.firstTab(address),
  });
  /**
   * The managed products have no entry in the bar, so the holdings are marked in their place.
   */
  protected readonly tabInBar = computed(() => (this.activeTab() === managedProducts ? holdings : this.activeTab()));
  /** The two lists of the tab, for who has managed portfolios. */
  protected readonly holdingLists = computed(() => {
    // Goes by the tab in the bar, so the choice stays visible while the managed products are open
    // and leads back to the holdings. Without managed portfolios the list is empty, as there is
    // nothing to choose between.
    const hasBoth = this.tabInBar() === holdings && this.userEntity.live().wealthPortfolioDropDownList.length > 0;
    const lists = hasBoth ? [holdings, managedProducts] : [];
    return lists.map(({ id: value, label }) => ({ value, viewValue: this.texts[label] }));
  });
  /** Phones show the filters when they are asked for. */
  protected readonly displayFilter = signal(!this.isMobileDevice);

  protected readonly inquiries = inject(AccountInquiries);
  /** What a list that was refused would have told is missing in all tabs. */
  protected readonly missing = computed((): DataState | undefined => {
    // The state is either a plain word or an object with a kind. Anything but a refusal gives
    // undefined and so no message here.
    const state = this.inquiries.heldState();
    if (typeof state !== 'object' || state.kind !== 'refused') return undefined;
    // Keeps the refused state and puts its reason into a sentence saying that the holdings are
    // incomplete.
    return { ...state, reason: this.texts.HOLDINGS_INCOMPLETE.replace('|REASON|', state.reason) };
  });

  /**
   * Relies on the header putting the entry for all accounts first: the first one is renamed
   * whatever its value is.
   */
  protected readonly accounts = computed(() =>
    this.header.cashAccountList().map(({ value }, index) => ({
      value,
      viewValue: index === 0 ? this.texts.ALL_ACCOUNTS : value,
    })),
  );
  protected readonly currencies = computed(() => this.userEntity.live().currencyOptions);
  protected readonly decimalPlacesList = decimalOptions(this.texts);

  constructor() {
    super();
    // An index that is not null means that a tab was left earlier in this session, so the header
    // takes up its former choice. This comes before publish, which would otherwise announce the
    // header as it was before resuming.
    if (this.navigationService.activeAdvPortfolioTabIndex !== null) this.header.resume();
    this.header.publish();
  }

  onClick(id: AdvancedPortfolioTab): void {
    const tab = this.findTab(id);
    // An id that is unknown, or whose tab was filtered out, changes nothing and is not remembered.
    if (!tab) return;
    this.activeTab.set(tab);
    // The counterpart of firstTab, which reads the index of the navigation service on phones and
    // activeChildTabs elsewhere.
    if (this.isMobileDevice) this.navigationService.activeAdvPortfolioTabIndex = id;
    else this.activeChildTabs.set(VIEW, id);
  }

  protected toggleFilter(): void {
    this.displayFilter.update(isShown => !isShown);
    this.header.publish(undefined, true);
  }

  /** The tab that the address names, or that was left last. On larger screens the overview comes before the holdings. */
  private firstTab(address?: string): AnalysisTab {
    // Managed products are added because they are missing from the tabs of the bar but have an
    // address of their own. An empty or unknown address finds nothing and goes on to the
    // remembered tab.
    const asked = address && [...this.tabs, managedProducts].find(tab => tab.address === address);
    if (asked) return asked;
    // With null, when nothing was left before, no id matches and the overview opens. The
    // overview's own id 0 is still found, since findTab compares strictly.
    if (this.isMobileDevice) return this.findTab(this.navigationService.activeAdvPortfolioTabIndex) ?? overview;
    const kept = this.enableFaceLift ? this.findTab(this.activeChildTabs.get(VIEW)) : undefined;
    // A remembered 5 opens the trades again, but a remembered 3, the holdings, opens the overview.
    // The managed products, 9, are not excepted and open again.
    return kept && kept.id !== AdvancedPortfolioTab.WebHoldings ? kept : overview;
  }

  private findTab(id: unknown): AnalysisTab | undefined {
    // The id may come from storage and is of unknown type. The strict comparison matches numbers
    // alone: 5 finds a tab, "5" does not.
    return [...this.tabs, managedProducts].find(tab => tab.id === id);
  }
}
