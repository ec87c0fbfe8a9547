import { Component, computed, inject, signal } from '@angular/core';
import { WidgetTypes } from '@app/config/views/widget-types';
import { Preferences } from '@app/core/preferences/preferences';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { TabBarComponent } from '@app/widget-framework/symbol-pages/tab-bar.component';
import { TranslationKey } from '@app/core/localization/translations';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { AdvancedPortfolioTab } from '../advanced/advanced-portfolio-tabs';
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

interface PortfolioTab {
  /** Addresses name it so, as `directlyNavigateTab`. */
  readonly id: 'holdings' | 'wealth';
  readonly label: TranslationKey;
  /** By which a phone finds it again that comes back from the details of a holding. */
  readonly place: AdvancedPortfolioTab;
}

const { WebHoldings, WebWealthPortfolio } = AdvancedPortfolioTab;
const holdings: PortfolioTab = { id: 'holdings', label: 'HOLDINGS', place: WebHoldings };
const managed: PortfolioTab = { id: 'wealth', label: 'WEALTH', place: WebWealthPortfolio };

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
    WealthGrowthComponent,
    WealthPortfolioHoldingsComponent,
    WealthPortfolioRiskReturnComponent,
  ],
  template: `
    @if (hasManagedProducts()) {
      <app-tab-bar [tabs]="tabs" [activeTab]="activeTab()" (selected)="choose($event)" />
    }
    @if (activeTab() === managed) {
      <app-wealth-portfolio-grid class="list" />
      <app-wealth-portfolio-risk-return class="wide" />
    } @else {
      <app-portfolio-holdings-grid class="list" [widgetId]="WidgetTypes.Portfolio" />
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
  private readonly userEntity = inject(TradeUserDataStore).userEntity;

  protected readonly WidgetTypes = WidgetTypes;
  protected readonly managed = managed;
  protected readonly tabs = [holdings, managed];
  protected readonly hasManagedProducts = computed(() => this.userEntity.live().wealthPortfolioDropDownList.length > 0);
  private readonly chosenTab = signal(this.firstTab());
  protected readonly activeTab = computed(() => (this.hasManagedProducts() ? this.chosenTab() : holdings));

  constructor() {
    super();
    introduce(Preferences.PortfolioTourGuide);
  }

  protected choose(tab: PortfolioTab): void {
    this.chosenTab.set(tab);
    if (this.isMobileDevice) this.navigationService.activeAdvPortfolioTabIndex = tab.place;
  }

  private firstTab(): PortfolioTab {
    const isAsked = this.queryParams['directlyNavigateTab'] === managed.id;
    return isAsked || this.navigationService.activeAdvPortfolioTabIndex === managed.place ? managed : holdings;
  }
}
