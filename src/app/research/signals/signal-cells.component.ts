/*
 * Draws the two-line cells of the signal list on phones. The first renderer prints a pair of texts
 * that the column has already prepared, while the second takes the price as its value and works
 * out the direction from the whole row.
 */
import { Component } from '@angular/core';
import { injectTexts } from '@app/core/localization/inject-texts';
import { BaseCellRendererComponent } from '@app/widget-framework/cells/base-cell-renderer.component';
import { priceText } from '@app/widget-framework/texts/cell-texts';
import { SignalRow } from './signal-row';
import { directionOf } from './signal-vocabulary';

/**
 * The value getter of a column that uses the first renderer has to return this shape; without a
 * value both lines stay empty.
 */
interface TwoLines {
  readonly text: string;
  readonly description: string;
}

/** Two lines of a signal on phones. */
@Component({
  selector: 'app-default-signal-mobile-cell-renderer',
  template: `
    <div class="two-lines">
      <span class="strong cut">{{ value?.text }}</span>
      <span class="muted cut">{{ value?.description }}</span>
    </div>
  `,
})
export class DefaultSignalMobileCellRendererComponent extends BaseCellRendererComponent<SignalRow, TwoLines> {}

/** The price of a signal on phones, and below it where the signal leads. */
@Component({
  selector: 'app-price-direction-signal-mobile-cell-renderer',
  template: `
    @if (row; as row) {
      @let direction = directionOf(row);
      <div class="two-lines two-lines--end">
        <span class="num strong">{{ priceText(value, row) }}</span>
        <span [class]="direction.colour">{{ texts[direction.text] }}</span>
      </div>
    }
  `,
})
export class PriceDirectionSignalMobileCellRendererComponent extends BaseCellRendererComponent<SignalRow, number> {
  protected readonly texts = injectTexts();
  /**
   * Held as a field because the template cannot reach an imported function. Its `text` is a key
   * into `texts`, not the word itself.
   */
  protected readonly directionOf = directionOf;
  protected readonly priceText = priceText;
}
