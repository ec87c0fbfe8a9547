/*
 * Draws two range bars for an index, one for 52 weeks and one for today, each with its bounds as a
 * tooltip. Both are computed from the live quote, so they follow the prices without any
 * subscription here.
 */
import { Component, computed, input } from '@angular/core';
import { SliderMode } from '@app/constants/controls';
import { injectTexts } from '@app/core/localization/inject-texts';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { RangeBarComponent } from '@app/widget-framework/range-slider/range-bar.component';
import { calculatePercentage } from '@app/widget-framework/range-slider/range-values';

/** Where an index stands within its year and its day. */
@Component({
  selector: 'app-index-ranges',
  imports: [RangeBarComponent],
  template: `
    @for (range of ranges(); track range.title) {
      <span>{{ range.title }}</span>
      <span [title]="range.bounds">
        <app-range-bar [open]="range.openPercentage" [last]="range.closePercentage" />
      </span>
    }
  `,
  host: { class: 'spans' },
})
export class IndexRangesComponent {
  readonly index = input.required<StockEntity>();

  protected readonly texts = injectTexts();

  protected readonly ranges = computed(() => {
    const { low52, high52, lowPrice, highPrice, openPrice: openVal, lastTradePrice: refVal } = this.index().live();
    const { FIFTY_TWO_WEEK, TODAY } = this.texts;
    // Open and last price are the same for both bars; only the bounds differ. The title also
    // serves as the track key of the loop, so the two titles must not be equal.
    const place = (title: string, lowVal: number, highVal: number) => {
      const mode = SliderMode.RangeSliderMode;
      const values = calculatePercentage({ mode, lowVal, highVal, openVal, refVal, decimalPlaces: 2 });
      return { ...values, title, bounds: `${values.dispalyLowVal} – ${values.displayHighVal}` };
    };
    return [place(FIFTY_TWO_WEEK, low52, high52), place(TODAY, lowPrice, highPrice)];
  });
}
