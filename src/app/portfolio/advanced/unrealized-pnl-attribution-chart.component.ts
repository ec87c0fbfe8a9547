import { Component, input, output, untracked } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { whileInView } from '@app/widget-framework/widget/while-in-view';
import { AttributionCardComponent } from '../analysis/attribution-card.component';
import { AdvancedPortfolioWidgetBaseDirective } from './advanced-portfolio-widget-base.directive';

/** Which positions the open result of the chosen cash account comes from. */
@Component({
  selector: 'app-unrealized-pnl-attribution-chart',
  imports: [AttributionCardComponent, MatButton],
  template: `
    <app-attribution-card
      [title]="isPnL() ? texts.CURRENT_UNREALIZED_PNL_ATTRIBUTION : texts.P_L_ATTRIBUTION"
      [entries]="portfolioDataStore.advPortfolioAttributionArray"
      [currency]="selectedCurrency()"
      [decimals]="decimals()"
    >
      @if (!isPnL()) {
        <button cardTool matButton type="button" (click)="linkClicked.emit()">
          {{ texts.PROF_AND_LOSS_ANALYSIS }}
        </button>
      }
    </app-attribution-card>
  `,
  styles: ':host { display: flex; flex-direction: column; }',
})
export class UnrealizedPnlAttributionChartComponent extends AdvancedPortfolioWidgetBaseDirective {
  /** It stands among the results themselves: elsewhere it leads there. */
  readonly isPnL = input(false);
  readonly linkClicked = output();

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
