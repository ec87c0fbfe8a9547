import { Component } from '@angular/core';
import { WidgetTypes } from '@app/config/views/widget-types';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { AccountSummaryWidgetComponent } from '../account/account-summary-widget.component';
import { HoldingsRatioComponent } from '../analysis/holdings-ratio.component';
import { PerformanceRatioComponent } from '../analysis/performance-ratio.component';
import { PnlAttributionComponent } from '../analysis/pnl-attribution.component';
import { PortfolioAllocationWidgetComponent } from '../analysis/portfolio-allocation-widget.component';
import { PortfolioPerformanceChartComponent } from '../analysis/portfolio-performance-chart.component';
import { TransactionSummaryComponent } from '../analysis/transaction-summary.component';
import { PortfolioHoldingsGridComponent } from '../holdings/portfolio-holdings-grid.component';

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
    TransactionSummaryComponent,
  ],
  template: `
    <app-portfolio-holdings-grid class="list" [widgetId]="WidgetTypes.Portfolio" />
    <div class="cards">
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
})
export class PortfolioPageComponent extends BaseWidgetComponent {
  protected readonly WidgetTypes = WidgetTypes;
}
