/*
 * Shows a heading and below it one card for each product the parent binds, tracked by exgStock.
 * With two or more products the cards are told to be half cards; one alone gets displayHalfCard
 * false.
 */
import { Component, input } from '@angular/core';
import { injectTexts } from '@app/core/localization/inject-texts';
import { StoreWatchListEntity } from '@app/stores/store-lists/store-watch-list-entity';
import { StoreItemCardComponent } from './store-item-card.component';

/** The products that the institution puts forward. */
@Component({
  selector: 'app-store-overview-promoted-tickers',
  imports: [StoreItemCardComponent],
  template: `
    <h2 class="widget-title">{{ texts.FEATURED_TICKERS }}</h2>
    <div class="cards">
      @for (product of promotedTickersList(); track product.exgStock) {
        <app-store-item-card [stockEntity]="product" [displayHalfCard]="promotedTickersList().length > 1" />
      }
    </div>
  `,
  styleUrl: './card-row.scss',
})
export class StoreOverviewPromotedTickersComponent {
  /**
   * An empty list leaves the heading above no cards.
   */
  readonly promotedTickersList = input.required<readonly StoreWatchListEntity[]>();

  protected readonly texts = injectTexts();
}
