import { DepthSide } from '@protocol/codes/market-data';
import { DepthRow } from '@protocol/price/depth-frame';
import { SymbolPair } from '@protocol/price/symbol-key';
import { BaseEntity } from '../quotes/base-entity';
import { StockEntity } from '../quotes/stock-entity';
import { DepthRowEntity } from './depth-row-entity';
import { ValueRange } from './value-range';

const { Bid, Ask } = DepthSide;

export type DepthRowPair = readonly [bid: DepthRowEntity, ask: DepthRowEntity];

/** The book of a symbol as screens show it, updated in place: they hold the table and its rows. */
export class DepthDisplayEntity extends BaseEntity {
  /** Best first. The list itself stays the same. */
  readonly displayPoints: DepthRowPair[] = [];
  /** An answer has come, if only that there are no orders. */
  isReceived = false;
  /** By row: the last quantities received. */
  readonly qtyArray: [bid: number, ask: number][] = [];
  totalBidQty = 0;
  totalAskQty = 0;
  rowCountForAugmentation = -1;
  /** Best bid and offer of the quote, shown above the book of a United States exchange; 0 elsewhere. */
  l1BidQty = 0;
  l1BidValue = 0;
  l1OfferQty = 0;
  l1OfferValue = 0;
  l1bidCssPercentage = 0;
  l1askCssPercentage = 0;

  readonly #quantities = new ValueRange();
  readonly #prices = new ValueRange();
  readonly #findStock: () => StockEntity;

  constructor([exchangeCode, symbolCode]: SymbolPair, rows: number, findStock: () => StockEntity) {
    super();
    this.exchangeCode = exchangeCode;
    this.symbolCode = symbolCode;
    this.#findStock = findStock;
    while (this.displayPoints.length < rows) this.addRow();
    this.rowCountForAugmentation = rows - 1;
  }

  get minValue(): number {
    return this.#quantities.min;
  }

  get maxValue(): number {
    return this.#quantities.max;
  }

  get minPriceValue(): number {
    return this.#prices.min;
  }

  get maxPriceValue(): number {
    return this.#prices.max;
  }

  /** Forgets every row, for a book that begins anew. */
  clear(): void {
    for (const row of this.displayPoints.flat()) row.reset();
  }

  /** Takes a received row. One that lies more than one row below the table has no place in it. */
  processMarketDepthRecord(row: DepthRow): void {
    const { depthID: index, depthQtyRaw, depthValueRaw } = row;
    const side = row.depthType === Number(Bid) ? Bid : Ask;
    if (index < 0) return;
    if (index >= this.displayPoints.length) this.addRow();
    const shown = this.displayPoints[index]?.[side];
    if (!shown) return;
    shown.setValues(row);
    const quantities = (this.qtyArray[index] ??= [0, 0]);
    quantities[side] = depthQtyRaw;
    this.#quantities.widen(depthQtyRaw);
    this.#prices.widen(depthValueRaw);
  }

  /** Ends each side at its first empty row, and sums up and scales what stands above. */
  processMarketDepthReset(): void {
    this.isReceived = true;
    const bids = this.closeSide(Bid);
    const asks = this.closeSide(Ask);
    this.totalBidQty = bids.total;
    this.totalAskQty = asks.total;
    this.displayPoints.length = Math.max(bids.rows, asks.rows);
    this.qtyArray.length = Math.min(this.qtyArray.length, this.displayPoints.length);
    this.rowCountForAugmentation = this.displayPoints.length - 1;
  }

  /** Shows the best bid and offer of the quote above the rows, on the same scale. */
  takeQuote({ bestBidQty, bestBidPrice, bestAskQty, bestAskPrice }: StockEntity): void {
    this.l1BidQty = bestBidQty;
    this.l1BidValue = bestBidPrice;
    this.l1OfferQty = bestAskQty;
    this.l1OfferValue = bestAskPrice;
    const [bid, ask] = this.displayPoints[0] ?? [];
    if (bid) bid.isBidOfferUpdatedFromL1 = bid.depthValueRaw === bestBidPrice && bid.depthQtyRaw === bestBidQty;
    if (ask) ask.isBidOfferUpdatedFromL1 = ask.depthValueRaw === bestAskPrice && ask.depthQtyRaw === bestAskQty;
    this.calculateminMaxValuesForL1Update();
    this.calculateCssPercentageForL1Update();
  }

  calculateminMaxValuesForL1Update(): void {
    for (const quantity of [this.l1BidQty, this.l1OfferQty]) this.#quantities.widen(quantity);
    for (const price of [this.l1BidValue, this.l1OfferValue]) this.#prices.widen(price);
  }

  calculateCssPercentageForL1Update(): void {
    this.l1bidCssPercentage = this.#quantities.barOf(this.l1BidQty);
    this.l1askCssPercentage = this.#quantities.barOf(this.l1OfferQty);
    for (const row of this.displayPoints.flat()) {
      if (row.depthQtyRaw > 0) row.cssPercentage = this.#quantities.barOf(row.depthQtyRaw);
    }
  }

  private closeSide(side: DepthSide): { readonly rows: number; readonly total: number } {
    let total = 0;
    let end = this.displayPoints.length;
    for (const [index, pair] of this.displayPoints.entries()) {
      const row = pair[side];
      if (index < end && row.depthQtyRaw <= 0) end = index;
      if (index >= end) row.reset();
      else {
        total += row.depthQtyRaw;
        row.depthAccumulatedVolume = total;
        row.cssPercentage = this.#quantities.barOf(row.depthQtyRaw);
      }
      row.depthID = index + 1;
    }
    return { rows: end, total };
  }

  private addRow(): void {
    this.displayPoints.push([new DepthRowEntity(Bid, this.#findStock), new DepthRowEntity(Ask, this.#findStock)]);
  }
}
