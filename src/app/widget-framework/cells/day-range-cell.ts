/*
 * Draws a bar for the day's range, with a strip from the opening price to the last one and a mark
 * at the last. The elements are made once per cell; each refresh only moves and recolours them,
 * which keeps frequent ticks cheap. Both the first drawing and the later ones go through `draw`.
 */
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { withinBar } from '../range-slider/range-bar.component';
import { BaseCellRenderer } from './base-cell-renderer';
import { CellParams } from './cell-params';

type Params = CellParams<StockEntity, number>;

/** Where the last price lies within its day, drawn without a template as `FlashingPriceCell` is. */
export class DayRangeCell extends BaseCellRenderer<StockEntity, number> {
  private readonly bar = document.createElement('span');
  private readonly way = document.createElement('i');
  private readonly last = document.createElement('i');

  protected override _init(params: Params): void {
    super._init(params);
    this.element.className = 'range-cell';
    this.last.className = 'last';
    this.element.append(this.bar);
    this.draw(params.data);
  }

  protected override _refresh({ data }: Params): boolean {
    this.draw(data);
    return true;
  }

  private draw(stock: StockEntity | undefined): void {
    const { lowPrice = 0, highPrice = 0, lastTradePrice = 0, openPrice = 0 } = stock ?? {};
    // Also keeps the divisor below from being zero: a day with a single price, or no row at all,
    // gets the inactive bar without strip or mark.
    const isKnown = highPrice > lowPrice;
    this.bar.className = isKnown ? 'range' : 'range is-inactive';
    if (!isKnown) {
      this.bar.replaceChildren();
      return;
    }
    // With a low of 10 and a high of 20, an opening price of 12 comes to 20 per cent and a last
    // price of 17 to 70.
    const positionOf = (price: number) => withinBar((100 * (price - lowPrice)) / (highPrice - lowPrice));
    const [open, last] = [positionOf(openPrice), positionOf(lastTradePrice)];
    this.way.className = last < open ? 'fall' : 'rise';
    // Starts at the lower of the two, since a width can't be negative: a fall from 70 to 20 covers
    // the same stretch as a rise from 20 to 70.
    this.way.style.insetInlineStart = `${Math.min(open, last)}%`;
    this.way.style.width = `${Math.abs(last - open)}%`;
    this.last.style.insetInlineStart = `${last}%`;
    // Put back only after an inactive spell or at the first drawing; otherwise they are in place
    // already.
    if (!this.bar.firstChild) this.bar.append(this.way, this.last);
  }
}
