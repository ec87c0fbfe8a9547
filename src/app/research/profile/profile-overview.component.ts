/*
 * Prepares what the overview tab of a profile needs: the views for its slots, the inputs they
 * take, and two flags that tell what kind of instrument the symbol is. The inputs come straight
 * from the symbol of the widget. The flags come from the followed stock, and the second builds on
 * the first.
 */
import { Component, computed, inject } from '@angular/core';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { WidgetTypes } from '@app/config/views/widget-types';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { ViewSlotComponent } from '@app/widget-framework/view-slot/view-slot.component';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { followSymbol } from '@app/widget-framework/widget/follow-symbol';
import { CardGridComponent } from '../card-grid.component';
import { OpenRtaPanelComponent } from '../company-reports/open-rta-panel.component';
import { CorporateEventsComponent } from '../company/corporate-events.component';
import { CorporateActionsCardComponent } from '../corporate-actions/corporate-actions-card.component';
import { FinancialStatementsComponent } from '../fundamentals/financial-statements.component';
import { KeyStatisticsComponent } from '../fundamentals/key-statistics.component';
import { UsKeyRatiosComponent } from '../ratios/us-key-ratios.component';
import { UsOverviewScoresComponent } from '../scores/us-overview-scores.component';
import { UsNewsSentimentSummaryComponent } from '../sentiment/us-news-sentiment-summary.component';

/** The first tab of a profile: its quote, its chart, and the most important of the other tabs. */
@Component({
  selector: 'app-profile-overview',
  imports: [
    CardGridComponent,
    CorporateActionsCardComponent,
    CorporateEventsComponent,
    FinancialStatementsComponent,
    KeyStatisticsComponent,
    OpenRtaPanelComponent,
    UsKeyRatiosComponent,
    UsNewsSentimentSummaryComponent,
    UsOverviewScoresComponent,
    ViewSlotComponent,
  ],
  templateUrl: './profile-overview.component.html',
  styleUrl: './profile-overview.component.scss',
})
export class ProfileOverviewComponent extends BaseWidgetComponent {
  private readonly priceHelperService = inject(PriceHelperService);

  protected readonly quoteView = WidgetTypes.DetailQuote;
  protected readonly newsView = WidgetTypes.News;
  protected readonly quote = computed(() => ({ exgStock: this.exgStock }));
  /**
   * Same shape as the inputs of the chart that stands beside the trades, but with an id of its
   * own.
   */
  protected readonly chart = computed(() => ({
    exgStock: this.exgStock,
    chartID: 'profile-overview-chart',
    canMaximise: true,
  }));
  /**
   * Asks for no feeds: here the stock serves just to tell its asset class and its exchange.
   */
  private readonly stock = followSymbol({ feeds: () => [] });
  /**
   * False as long as there is no stock, since undefined equals no number. The comparison is
   * strict, hence the code is turned into a number first.
   */
  protected readonly isShare = computed(() => this.stock()?.live().assetClass === Number(AssetClassTypes.Equity));
  /**
   * Without a stock isShare is false already, so the service is not asked about a missing
   * exchange.
   */
  protected readonly isUsShare = computed(
    () => this.isShare() && this.priceHelperService.isUSStock(this.stock()?.exchangeCode ?? ''),
  );
}
