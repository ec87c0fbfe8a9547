/*
 * Lays out the first screen of the store and decides which of its cards are shown. The kinds held
 * by StoreMenu select the summary cards, and the featured products of StoreWatchListDataStore
 * decide whether the promoted row appears. Nothing is stored here: the template reads computed
 * values, which follow both stores as they change. Featured products are requested when the view
 * appears, and while their list is empty the promoted row is left out altogether.
 */
import { Component, computed, inject } from '@angular/core';
import { StoreProfileType } from '@protocol/codes/instruments';
import { InvestmentKind } from '@app/constants/investment-store';
import { StoreWatchListDataStore } from '@app/stores/store-lists/store-watch-list-data-store';
import { StoreMenu } from '@app/stores/trading/trade-helper/store-menu.service';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { OwnRiskClassComponent } from '../cards/own-risk-class.component';
import { StoreMyWatchlistsComponent } from '../cards/store-my-watchlists.component';
import { StoreOverviewPromotedTickersComponent } from '../cards/store-overview-promoted-tickers.component';
import { StoreFaqComponent } from '../page/store-faq.component';
import { StoreOverviewComparisonComponent } from './store-overview-comparison.component';
import { StoreOverviewInvestmentOpportunitiesComponent } from './store-overview-investment-opportunities.component';
import { StoreOverviewLandingComponent } from './store-overview-landing.component';
import { StoreOverviewSummaryComponent } from './store-overview-summary.component';
import { StoreSearchFilterComponent } from './store-search-filter.component';

/**
 * The order here is the order of the summary cards on the screen, because filtering and mapping
 * keep it. Its length also counts: hasRoom takes a shorter visible list as the sign that a kind is
 * not sold, so an entry added here changes when the short FAQ card appears.
 */
const summaries = [
  { kind: InvestmentKind.ETF, key: StoreProfileType.exchangeTradedFunds },
  { kind: InvestmentKind.STRATEGY, key: StoreProfileType.investmentStrategy },
  { kind: InvestmentKind.FUNDS, key: StoreProfileType.mutualFunds },
] as const;

/** The first page of the investment store: what there is, and how to find what suits. */
@Component({
  selector: 'app-store-overview',
  imports: [
    OwnRiskClassComponent,
    StoreFaqComponent,
    StoreMyWatchlistsComponent,
    StoreOverviewComparisonComponent,
    StoreOverviewInvestmentOpportunitiesComponent,
    StoreOverviewLandingComponent,
    StoreOverviewPromotedTickersComponent,
    StoreOverviewSummaryComponent,
    StoreSearchFilterComponent,
  ],
  template: `
    <div class="beside">
      <section class="welcome" [class.store-landing-card]="!isMobileDevice">
        <app-store-overview-landing />
        <app-own-risk-class />
        <app-store-search-filter widgetId="storeSearch" />
      </section>
      @if (enableStoreFacelift) {
        <app-store-overview-investment-opportunities />
      }
    </div>
    <div class="beside">
      @for (key of visibleTclList(); track key) {
        <app-store-overview-summary [key]="key" />
      }
      @if (hasRoom()) {
        <app-store-faq widgetId="storeAnswers" [fullView]="false" />
      }
    </div>
    @if (featured().length) {
      <app-store-overview-promoted-tickers [promotedTickersList]="featured()" />
    }
    <app-store-my-watchlists />
    <app-store-overview-comparison widgetId="storeComparison" />
  `,
  styleUrl: './store-overview.component.scss',
})
export class StoreOverviewComponent extends BaseWidgetComponent {
  private readonly storeMenu = inject(StoreMenu);
  private readonly storeWatchListDataStore = inject(StoreWatchListDataStore);
  protected readonly featured = this.storeWatchListDataStore.featured;

  /**
   * Pairs each sold kind with the key its summary card takes. If the menu holds ETF and FUNDS, the
   * result is exchangeTradedFunds, then mutualFunds; that is 2 of 3, so the FAQ card may fill the
   * gap. A sold kind without an entry in summaries, such as FIXED_INCOME, gets no card.
   */
  protected readonly visibleTclList = computed(() =>
    summaries.filter(({ kind }) => this.storeMenu.kinds().has(kind)).map(({ key }) => key),
  );

  /** Where few kinds are sold and no product is put forward, beginners find answers. */
  protected readonly hasRoom = computed(
    () => this.visibleTclList().length !== summaries.length && !this.storeWatchListDataStore.featuredKeys.length,
  );

  protected override onViewAppear(): void {
    this.storeWatchListDataStore.requestFeaturedProducts();
  }
}
