import { conditionalClasses } from '@app/core/formatting/number-display';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { priceText } from '@app/widget-framework/texts/cell-texts';
import { iconElement } from '../icon/icon-element';
import { BaseCellRenderer } from './base-cell-renderer';
import { CellParams } from './cell-params';

type Params = CellParams<StockEntity, number>;

/** Longer than two refreshes of a grid are apart. */
const REST_MS = 300;

/**
 * A price that flashes when it changes; with `showsTick` it carries the direction of the day. In busy lists hundreds of
 * them change at once: it is one element without a template, and its mark fades only when the price has come to rest.
 */
export class PriceCell extends BaseCellRenderer<StockEntity, number> {
  private price = 0;
  private row: StockEntity | undefined;
  private tick = '';
  private rest: ReturnType<typeof setTimeout> | undefined;
  private readonly text = this.element.appendChild(document.createTextNode(''));

  destroy(): void {
    clearTimeout(this.rest);
  }

  protected override _init(params: Params): void {
    super._init(params);
    this.mark('');
    this.write(params);
  }

  protected override _refresh(params: Params): boolean {
    const { price, row } = this;
    this.write(params);
    if (row !== this.row) this.mark('');
    else if (price && price !== this.price) this.flash(this.price > price ? 'up' : 'down');
    return true;
  }

  private write(params: Params): void {
    const { value, valueFormatted, data } = params;
    this.price = value ?? 0;
    this.row = data;
    this.text.data = valueFormatted ?? priceText(value, data);
    if (params.showsTick) this.showTick(data);
  }

  private showTick(quote: StockEntity | undefined): void {
    const tick = conditionalClasses(
      quote?.change,
      'uni-arrow-up-b green-text',
      'uni-arrow-down-b red-text',
      'uni-equal blue-text',
      quote?.decimalPlaces,
    );
    if (tick === this.tick) return;
    this.tick = tick;
    this.element.replaceChildren(this.text, ' ', iconElement(document, `${tick} icon--tick`));
  }

  private flash(direction: 'up' | 'down'): void {
    this.mark(`moved-${direction}`);
    this.rest = setTimeout(() => {
      this.mark(`settled-${direction}`);
    }, REST_MS);
  }

  private mark(name: string): void {
    clearTimeout(this.rest);
    const className = `price-cell num ${name}`;
    if (this.element.className !== className) this.element.className = className;
  }
}
