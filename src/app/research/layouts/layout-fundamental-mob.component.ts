import { Component } from '@angular/core';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { CardGridComponent } from '../card-grid.component';
import { CorporateActionsCardComponent } from '../corporate-actions/corporate-actions-card.component';
import { EarningsProgressComponent } from '../fundamentals/earnings-progress.component';
import { FinancialStatementsComponent } from '../fundamentals/financial-statements.component';
import { RatiosMedianComponent } from '../fundamentals/ratios-median.component';

/** The fundamentals of a company on phones. */
@Component({
  selector: 'app-layout-fundermental-mob',
  imports: [
    CardGridComponent,
    CorporateActionsCardComponent,
    EarningsProgressComponent,
    FinancialStatementsComponent,
    RatiosMedianComponent,
  ],
  template: `
    <app-card-grid>
      <app-fd-ratios-median />
      <app-fd-earnings-progress />
      <app-fd-corporate-actions />
      <app-fd-financial-statements />
    </app-card-grid>
  `,
})
export class LayoutFundamentalMobComponent extends BaseWidgetComponent {}
