/*
 * Shows the customer's holdings under up to three tabs, with cards of analysis and a transaction
 * summary below that stay whichever tab is open. What the customer has and is entitled to decides
 * which tabs exist, while the address, a remembered tab or a click decides which of them is
 * wanted. The two are kept apart: the wanted tab is stored as it is, and only activeTab checks it
 * against the tabs on offer. The template draws from activeTab alone, so a wanted tab that isn't
 * on offer never reaches it.
 */
import { Component, computed, inject, linkedSignal } from '@angular/core';
import { Entitlements } from '@protocol/codes/accounts';
import { WidgetTypes } from '@app/config/views/widget-types';
import { EntitlementService } from '@app/core/entitlements/entitlement.service';
import { Preferences } from '@app/core/preferences/preferences';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { TabBarComponent } from '@app/widget-framework/symbol-pages/tab-bar.component';
import { ViewSlotComponent } from '@app/widget-framework/view-slot/view-slot.component';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { AnalysisTab, builtPortfolios, holdings, managedProducts } from '../advanced/advanced-portfolio-tabs';
import { AccountSummaryWidgetComponent } from '../account/account-summary-widget.component';
import { HoldingsRatioComponent } from '../analysis/holdings-ratio.component';
import { PerformanceRatioComponent } from '../analysis/performance-ratio.component';
import { PnlAttributionComponent } from '../analysis/pnl-attribution.component';
import { PortfolioAllocationWidgetComponent } from '../analysis/portfolio-allocation-widget.component';
import { PortfolioPerformanceChartComponent } from '../analysis/portfolio-performance-chart.component';
import { TransactionSummaryComponent } from '../analysis/transaction-summary.component';
import { WealthGrowthComponent } from '../analysis/wealth-growth.component';
import { PortfolioHoldingsGridComponent } from '../holdings/portfolio-holdings-grid.component';
import { WealthPortfolioHoldingsComponent } from '../managed/wealth-portfolio-holdings.component';
import { WealthPortfolioRiskReturnComponent } from '../managed/wealth-portfolio-risk-return.component';
import { introduce } from './first-visit';

/** What the customer holds, and below it how it has come about and how it does. */
@Component({
  selector: 'app-portfolio-page',
  imports: [
    AccountSummaryWidgetComponent,
    HoldingsRatioComponent,
    PerformanceRatioComponent,
    PnlAttributionComponent,
    PortfolioAllocationWidgetComponent,
    PortfolioHoldingsGridComponent,
    PortfolioPerformanceChartComponent,
    TabBarComponent,
    TransactionSummaryComponent,
    ViewSlotComponent,
    WealthGrowthComponent,
    WealthPortfolioHoldingsComponent,
    WealthPortfolioRiskReturnComponent,
  ],
  template: `
    @if (tabs().length > 1) {
      <app-tab-bar [tabs]="tabs()" [activeTab]="activeTab()" (selected)="choose($event)" />
    }
    @if (activeTab() === builtPortfolios) {
      <app-view-slot view="builtPortfolios" />
    } @else if (activeTab() === managed) {
      <app-wealth-portfolio-grid class="list" />
      <app-wealth-portfolio-risk-return class="wide" />
    } @else {
      <app-portfolio-holdings-grid class="list" [widgetId]="listId" />
    }
    <div class="cards">
      @if (activeTab() === managed) {
        <app-store-wealth-portfolio-wealth-growth />
      }
      <app-account-summary-widget [isChartOnlyMode]="true" />
      <app-portfolio-allocation-widget />
      <app-pnl-attribution />
      <app-portfolio-performance-chart />
      <app-performance-ratio />
      <app-holdings-ratio />
    </div>
    <app-transaction-summary />
  `,
  styleUrl: './portfolio-page.component.scss',
  host: { '[class.is-phone]': 'isMobileDevice' },
})
export class PortfolioPageComponent extends BaseWidgetComponent {
  private readonly entitlementService = inject(EntitlementService);
  private readonly userEntity = inject(TradeUserDataStore).userEntity;

  protected readonly listId = WidgetTypes.Portfolio;
  /**
   * The template sees only members of the class, so the imported tabs are repeated here. It
   * compares them with activeTab by identity, hence they must be the same objects that tabs()
   * lists; a copy would match no branch and the plain list of holdings would appear.
   */
  protected readonly builtPortfolios = builtPortfolios;
  protected readonly managed = managedProducts;
  /**
   * Holdings comes first and is there for everybody, so the list is never empty. With no managed
   * portfolios and no entitlement to the builder it has one entry, and the template leaves out the
   * tab bar.
   */
  protected readonly tabs = computed(() => {
    const { wealthPortfolioDropDownList } = this.userEntity.live();
    const hasBuilder = this.entitlementService.isEntitled(Entitlements.PORTFOLIO_BUILDER);
    return [
      holdings,
      ...(wealthPortfolioDropDownList.length ? [managedProducts] : []),
      ...(hasBuilder ? [builtPortfolios] : []),
    ];
  });
  private readonly askedTab = computed(() => this.queryParams['directlyNavigateTab'] as string | undefined);
  /**
   * A click overwrites this until the address asks for something else; then firstTab decides anew.
   * The same address again changes nothing, so the click stands.
   */
  private readonly chosenTab = linkedSignal({ source: this.askedTab, computation: address => this.firstTab(address) });
  /**
   * Someone without the builder who follows an address to builtPortfolios gets holdings, since
   * tabs() doesn't contain it. The wish stays in chosenTab, and is fulfilled if a later tabs()
   * does contain it.
   */
  protected readonly activeTab = computed(() => this.tabs().find(tab => tab === this.chosenTab()) ?? holdings);

  constructor() {
    super();
    // Needs the injection context of the constructor, as introduce calls inject.
    introduce(Preferences.PortfolioTourGuide);
  }

  protected choose(tab: AnalysisTab): void {
    this.chosenTab.set(tab);
    // The service keeps the id for firstTab, which a new instance of this page runs again.
    // Elsewhere than on phones a click leaves no trace there.
    if (this.isMobileDevice) this.navigationService.activeAdvPortfolioTabIndex = tab.id;
  }

  /** The one that the address names; a phone comes back from the details of a holding to the tab that it has left. */
  private firstTab(address: string | undefined): AnalysisTab {
    const { activeAdvPortfolioTabIndex: left } = this.navigationService;
    const tabs = [managedProducts, builtPortfolios];
    // The address wins over the remembered id, and an address that fits neither tab falls through
    // to that id. Holdings isn't searched for because it is what remains.
    return tabs.find(tab => tab.address === address) ?? tabs.find(({ id }) => id === left) ?? holdings;
  }
}
