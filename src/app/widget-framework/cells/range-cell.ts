/*
 * Draws a range bar straight into the DOM, keeping its three elements for the life of the cell.
 * Both the first draw and the refreshes end in `draw`, which places the values of the row and then
 * changes classes, offsets and widths on the same elements.
 */
import { placeInRange, withinBar } from '../range-slider/range-values';
import { BaseCellRenderer } from './base-cell-renderer';
import { CellParams, RangeFields } from './cell-params';

type Row = Readonly<Record<string, number>>;

const dayRange: RangeFields = {
  lowVal: 'lowPrice',
  highVal: 'highPrice',
  refVal: 'lastTradePrice',
  openVal: 'openPrice',
};

/**
 * Where the last price lies within its day, drawn without a template as `PriceCell` is. `cellRendererParams` may name
 * other fields of the row: `{ fields: { lowVal: 'low52', highVal: 'high52' } }`.
 */
export class RangeCell extends BaseCellRenderer<Row> {
  private readonly bar = document.createElement('span');
  private readonly way = document.createElement('i');
  private readonly last = document.createElement('i');

  protected override _init(params: CellParams<Row>): void {
    super._init(params);
    this.element.className = 'range-cell';
    this.last.className = 'last';
    this.element.append(this.bar);
    this.draw(params);
  }

  protected override _refresh(params: CellParams<Row>): boolean {
    this.draw(params);
    return true;
  }

  private draw({ data: row = {}, fields }: CellParams<Row>): void {
    const { lowVal, highVal, refVal, openVal } = { ...dayRange, ...fields };
    const place = placeInRange({
      lowVal: row[lowVal],
      highVal: row[highVal],
      refVal: row[refVal],
      openVal: row[openVal],
    });
    this.bar.className = place.sliderInactive ? 'range is-inactive' : 'range';
    // An inactive range empties the bar, but the fields keep both inner elements for the next
    // active draw.
    if (place.sliderInactive) {
      this.bar.replaceChildren();
      return;
    }
    const [open, last] = [withinBar(place.openPercentage), withinBar(place.closePercentage)];
    // With an open of 40 and a last of 65 the way is a `rise` from 40%, 25% wide; a last of 30
    // makes it a `fall` from 30%, 10% wide.
    this.way.className = last < open ? 'fall' : 'rise';
    this.way.style.insetInlineStart = `${Math.min(open, last)}%`;
    this.way.style.width = `${Math.abs(last - open)}%`;
    this.last.style.insetInlineStart = `${last}%`;
    // The bar is empty on the first active draw and after an inactive one; otherwise its children
    // are already in place.
    if (!this.bar.firstChild) this.bar.append(this.way, this.last);
  }
}
