/*
 * Prepares the ranges that the template sets the prices of a stock against. They are computed from
 * the live values of the entity, so a new low or high gives a new list.
 */
import { Component, computed, input } from '@angular/core';
import { SliderMode } from '@app/constants/controls';
import { FormatNumberFilterPipe, PercentTextPipe } from '@app/core/formatting/number-pipes';
import { injectTexts } from '@app/core/localization/inject-texts';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { FactComponent } from '../../fact/fact.component';
import { RangeSliderComponent } from '../../range-slider/range-slider.component';

/** Where the prices and the volume of a symbol stand, against its day, its year and its averages. */
@Component({
  selector: 'app-symbol-summary',
  imports: [FactComponent, FormatNumberFilterPipe, PercentTextPipe, RangeSliderComponent],
  templateUrl: './symbol-summary.component.html',
  styles: ':host { display: grid; gap: var(--sp-3); padding: var(--sp-2) var(--sp-3); }',
})
export class SymbolSummaryComponent {
  readonly stockObj = input.required<StockEntity>();
  /**
   * On by default; when off, the list of ranges holds the day alone.
   */
  readonly show52WkRangeSlider = input(true);

  protected readonly texts = injectTexts();
  /**
   * Held as a member because a template can not reach an imported enum.
   */
  protected readonly SliderMode = SliderMode;
  /**
   * The day comes first, and the year follows only if it is wanted. Values the stock does not have
   * yet are passed on as they are.
   */
  protected readonly ranges = computed(() => {
    const { lowPrice, highPrice, low52, high52 } = this.stockObj().live();
    const { texts } = this;
    const day = { title: texts.DAY_RANGE, low: lowPrice, high: highPrice };
    const year = { title: texts.FIFTY_TWO_WK_RANGE, low: low52, high: high52 };
    return this.show52WkRangeSlider() ? [day, year] : [day];
  });
}
