import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { BaseCellRenderer } from './base-cell-renderer';
import { CellParams } from './cell-params';

type Params = CellParams<StockEntity, number>;

/** Longer than two refreshes of a grid are apart. */
const REST_MS = 300;

/**
 * A price that flashes when it changes, for lists in which hundreds of them do at once. It is one element without a
 * template, and its mark fades only when the price has come to rest: a fade costs something in every frame.
 */
export class FlashingPriceCell extends BaseCellRenderer<StockEntity, number> {
  private price = 0;
  private row: StockEntity | undefined;
  private rest: ReturnType<typeof setTimeout> | undefined;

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

  private write({ value, valueFormatted, data }: Params): void {
    this.price = value ?? 0;
    this.row = data;
    this.element.textContent = valueFormatted ?? '';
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
