/*
 * Passes the attribution held in the portfolio store on to the attribution card, together with the
 * currency and decimals in which amounts are shown. Its own part is to have the store calculate
 * the list when the widget comes into view and when the filters change.
 */
import { Component, inject, untracked } from '@angular/core';
import { injectTexts } from '@app/core/localization/inject-texts';
import { PortfolioDataStore } from '@app/stores/trading/portfolio/portfolio-data-store';
import { whileInView } from '@app/widget-framework/widget/while-in-view';
import { shownAmounts } from '../shares/shown-amounts';
import { AttributionCardComponent } from './attribution-card.component';

/** Which positions the gain or loss of the portfolio comes from. */
@Component({
  selector: 'app-pnl-attribution',
  imports: [AttributionCardComponent],
  template: `
    <app-attribution-card
      [title]="texts.P_L_ATTRIBUTION"
      [entries]="portfolioDataStore.portfolioAttributionArray"
      [currency]="amounts.currency()"
      [decimals]="amounts.decimals()"
      [leftOut]="portfolioDataStore.currenciesLeftOut"
    />
  `,
  styles: ':host { display: flex; flex-direction: column; }',
})
export class PnlAttributionComponent {
  protected readonly portfolioDataStore = inject(PortfolioDataStore);
  protected readonly amounts = shownAmounts();
  protected readonly texts = injectTexts();

  constructor() {
    // The two filters are read only to be tracked, which is why their values are thrown away.
    whileInView(() => {
      // Prices and holdings bring the list up to date themselves
      void [this.portfolioDataStore.selectedPortfolioInFilter, this.portfolioDataStore.selectedCurrencyInFilter];
      // Whatever signals the store reads while calculating stay out of the tracking. Otherwise a
      // change in its figures could start the calculation again from here.
      untracked(() => {
        this.portfolioDataStore.calculateAttribution();
      });
    });
  }
}
