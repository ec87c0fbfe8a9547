import { Component, linkedSignal } from '@angular/core';
import { conditionalClasses, formatNumberFilter } from '@app/core/formatting/number-display';
import { NumberInput } from '@app/core/formatting/number-text';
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
    @for (move of [lastMove()]; track move) {
      <span class="price-cell num" [class]="move.flash">
        {{ text }}
        @if (params.showsTick) {
          <app-icon class="icon--tick" [name]="tick" />
        }
      </span>
    }
  `,
})
export class PriceCellRendererComponent extends StockCellRenderer<
  StockReference & { readonly change?: number },
  NumberInput
> {
  /** A new one for each change, so that its element is new and the flash starts again. */
  protected readonly lastMove = linkedSignal<number, Move>({
    source: () => Number(this.value),
    computation: (price, previous) => {
      const former = previous?.value.price ?? 0;
      const flash = former && conditionalClasses(price - former, 'flash-up', 'flash-down');
      return { price, flash: flash || '' };
    },
  });

  protected get text(): string {
    return this.row ? formatNumberFilter(this.value, this.decimalPlaces) : '';
  }

  protected get tick(): string {
    const { change } = this.row ?? {};
    return conditionalClasses(change, 'uni-arrow-up-b green-text', 'uni-arrow-down-b red-text', 'uni-equal blue-text');
  }
}
