import { Component, untracked } from '@angular/core';
import { whileInView } from '@app/widget-framework/widget/while-in-view';
import { AttributionCardComponent } from '../analysis/attribution-card.component';
import { AdvancedPortfolioWidgetBaseDirective } from './advanced-portfolio-widget-base.directive';

/** Which positions the open result of the chosen cash account comes from. */
@Component({
  selector: 'app-unrealized-pnl-attribution-chart',
  imports: [AttributionCardComponent],
  template: `
    <app-attribution-card
      [title]="texts.CURRENT_UNREALIZED_PNL_ATTRIBUTION"
      [entries]="portfolioDataStore.advPortfolioAttributionArray"
      [currency]="selectedCurrency()"
      [decimals]="decimals()"
    />
  `,
  styles: ':host { display: flex; flex-direction: column; }',
})
export class UnrealizedPnlAttributionChartComponent extends AdvancedPortfolioWidgetBaseDirective {
  constructor() {
    super();
    whileInView(() => {
      const selection = { cashAccount: this.selectedCashAcc(), currency: this.selectedCurrency() };
      untracked(() => {
        this.portfolioDataStore.calculateAdvancedAttribution(selection);
      });
    });
  }
}
