import { Component, linkedSignal } from '@angular/core';
import { conditionalClasses, formatNumberFilter } from '@app/core/formatting/number-display';
import { NO_NUMBER, NumberInput } from '@app/core/formatting/number-text';
import { IconComponent } from '../icon/icon.component';
import { StockCellRenderer, StockReference } from './stock-cell-renderer';

interface Move {
  readonly price: number;
  readonly flash: string;
}

/** A price that flashes when it changes. With `showsTick` it carries the direction of the day. */
@Component({
  selector: 'app-price-cell-renderer',
  imports: [IconComponent],
  template: `
    <span class="price-cell num" [class]="lastMove().flash">
      {{ text }}
      @if (params.showsTick) {
        <app-icon class="icon--tick" [name]="tick" />
      }
    </span>
  `,
})
export class PriceCellRendererComponent extends StockCellRenderer<
  StockReference & { readonly change?: number },
  NumberInput
> {
  protected readonly lastMove = linkedSignal<number, Move>({
    source: () => Number(this.value),
    computation: (price, previous) => ({ price, flash: previous ? flashOf(price, previous.value) : '' }),
  });

  protected get text(): string {
    const { params, row, value } = this;
    if (!row) return '';
    if (params.colDef?.valueFormatter) return params.formatValue?.(value) ?? '';
    return formatNumberFilter(value, this.decimalPlaces, NO_NUMBER); // 0 is a price that has not come yet
  }

  protected get tick(): string {
    const { change } = this.row ?? {};
    return conditionalClasses(change, 'uni-arrow-up-b green-text', 'uni-arrow-down-b red-text', 'uni-equal blue-text');
  }
}

/** The first price is no move. A class that is there already would not flash again: two take turns. */
function flashOf(price: number, former: Move): string {
  if (!former.price) return '';
  const flash = conditionalClasses(price - former.price, 'flash-up', 'flash-down');
  return former.flash === flash ? `${flash} flash-again` : flash;
}
