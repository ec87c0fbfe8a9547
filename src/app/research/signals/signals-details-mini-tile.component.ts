/*
 * Writes the stop loss, the last price and the target of a signal beside a bar that runs from the
 * first to the third. The bar gets two places: the market price of the record as it was handed in,
 * and the one of the row that followSignal makes of it.
 */
import { Component, computed, input } from '@angular/core';
import { SignalsRecord } from '@protocol/services/signals';
import { injectTexts } from '@app/core/localization/inject-texts';
import { priceText } from '@app/widget-framework/texts/cell-texts';
import { RangeBarComponent } from '@app/widget-framework/range-slider/range-bar.component';
import { followSignal } from './signal-row';

/** How far the price has come from the stop loss to the target of a signal. */
@Component({
  selector: 'app-signals-details-mini-tile',
  imports: [RangeBarComponent],
  template: `
    <div class="range-row">
      @for (end of ends(); track end.name) {
        <span>
          {{ end.name }} <b class="num">{{ end.price }}</b>
        </span>
      }
      <app-range-bar [open]="place(signalDetails()['market-price'])" [last]="place(row()['market-price'])" />
    </div>
  `,
  styles: `
    .range-row > span {
      color: var(--text-3);
      font-size: var(--fs-small);
      line-height: 14px;
    }
    b {
      color: var(--text-1);
    }
  `,
})
export class SignalsDetailsMiniTileComponent {
  readonly signalDetails = input.required<SignalsRecord>();

  protected readonly texts = injectTexts();
  protected readonly row = followSignal(this.signalDetails);
  protected readonly ends = computed(() => {
    const row = this.row();
    const { LAST, STOP_LOSS, TARGET } = this.texts;
    return [
      { name: STOP_LOSS, price: priceText(row.stoploss, row) },
      { name: LAST, price: priceText(row['market-price'], row) },
      { name: TARGET, price: priceText(row.target, row) },
    ];
  });

  /** In per cent of the way; the one of a bearish signal leads down. */
  protected place(price: number): number {
    // The bounds come from the input for both places, so they share one scale. From 90 to 110 a
    // price of 95 stands at 25; for a bearish signal from 110 to 90, a price of 105 gives -5 /
    // -20, which is 25 too. A price beyond the bounds gives less than 0 or more than 100.
    const { stoploss, target } = this.signalDetails();
    return ((price - stoploss) / (target - stoploss)) * 100;
  }
}
