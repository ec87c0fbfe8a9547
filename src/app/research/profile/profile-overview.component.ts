import { Component, computed, inject } from '@angular/core';
import { WidgetTypes } from '@app/config/views/widget-types';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { ViewSlotComponent } from '@app/widget-framework/view-slot/view-slot.component';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { CardGridComponent } from '../card-grid.component';
import { OpenRtaPanelComponent } from '../company-reports/open-rta-panel.component';
import { CorporateActionsCardComponent } from '../corporate-actions/corporate-actions-card.component';
import { FinancialStatementsComponent } from '../fundamentals/financial-statements.component';
import { KeyStatisticsComponent } from '../fundamentals/key-statistics.component';

/** The first tab of a profile: its quote, its chart, and the most important of the other tabs. */
@Component({
  selector: 'app-profile-overview',
  imports: [
    CardGridComponent,
    CorporateActionsCardComponent,
    FinancialStatementsComponent,
    KeyStatisticsComponent,
    OpenRtaPanelComponent,
    ViewSlotComponent,
  ],
  templateUrl: './profile-overview.component.html',
  styleUrl: './profile-overview.component.scss',
})
export class ProfileOverviewComponent extends BaseWidgetComponent {
  private readonly priceHelperService = inject(PriceHelperService);

  protected readonly quoteView = WidgetTypes.DetailQuote;
  protected readonly quote = computed(() => ({ exgStock: this.exgStock }));
  protected readonly chart = computed(() => ({ exgStock: this.exgStock, chartID: 'profile-overview-chart' }));
  protected readonly isUsShare = computed(() => this.priceHelperService.isUSStock(this.exgStock?.[0] ?? ''));
}
