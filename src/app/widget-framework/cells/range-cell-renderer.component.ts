/*
 * Draws where a price lies between a low and a high, through an Angular template. The computed
 * placement reads four fields of the row, named by the defaults or by the column's parameters, and
 * passes their values to `placeInRange`. Its result decides between an inactive span and the bar
 * with its two percentages.
 */
import { Component, computed } from '@angular/core';
import { RangeBarComponent } from '../range-slider/range-bar.component';
import { placeInRange } from '../range-slider/range-values';
import { BaseCellRendererComponent } from './base-cell-renderer.component';
import { RangeFields } from './cell-params';

const dayRange: RangeFields = {
  lowVal: 'lowPrice',
  highVal: 'highPrice',
  refVal: 'lastTradePrice',
  openVal: 'openPrice',
};

/**
 * Where the last price lies within its day. `cellRendererParams` may name other fields of the row:
 * `{ fields: { lowVal: 'low52', highVal: 'high52' } }`.
 */
@Component({
  selector: 'app-range-cell-renderer',
  imports: [RangeBarComponent],
  template: `
    @let shown = range();
    @if (shown.sliderInactive) {
      <span class="range is-inactive"></span>
    } @else {
      <app-range-bar [open]="shown.openPercentage" [last]="shown.closePercentage" />
    }
  `,
  styles: ':host { display: grid; align-items: center; height: 100% }',
})
export class RangeCellRendererComponent extends BaseCellRendererComponent<Readonly<Record<string, number>>> {
  protected readonly range = computed(() => {
    // Names from the column are laid over the defaults one by one: with `{ lowVal: 'low52' }`
    // alone, the high is still read from `highPrice`.
    const { lowVal, highVal, refVal, openVal } = { ...dayRange, ...this.params.fields };
    const row = this.row ?? {};
    return placeInRange({ lowVal: row[lowVal], highVal: row[highVal], refVal: row[refVal], openVal: row[openVal] });
  });
}
