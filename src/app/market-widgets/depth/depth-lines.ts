import { DepthSide } from '@protocol/codes/market-data';
import { formatNumber, formatQtyValue } from '@app/core/formatting/number-text';
import { DepthDisplayEntity } from '@app/stores/market-data/depth/depth-display-entity';
import { DepthRowEntity } from '@app/stores/market-data/depth/depth-row-entity';

/** One side of a row, as it is written. */
export interface DepthLine {
  /** Number of orders or market centre; it stands outermost. */
  readonly first: string;
  readonly quantity: string;
  readonly price: string;
  /** Width of the bar in per cent. */
  readonly bar: number;
  /** The best price of the quote comes from this row, or is this row. */
  readonly isBest?: boolean;
}

export interface DepthLook {
  readonly isByPrice: boolean;
  readonly showsMarketCentre: boolean;
  /** The best price of all markets stands above the book of one. */
  readonly isAugmented: boolean;
  /** Of the best price of all markets. */
  readonly decimals: number;
}

export function depthLines(book: DepthDisplayEntity, side: DepthSide, look: DepthLook): readonly DepthLine[] {
  const best = look.isAugmented ? bestOf(book, side) : undefined;
  const rows = book.displayPoints.map(row => row[side]);
  if (!best?.price) return rows.map(row => lineOf(row, look));
  const isBest = ({ depthValueRaw }: DepthRowEntity) => depthValueRaw === best.price;
  const inBook = rows.filter(isBest).reduce((total, { depthQtyRaw }) => total + depthQtyRaw, 0);
  // the book holds all of it already: a line of its own would tell it twice
  if (inBook === best.quantity) return rows.map(row => lineOf(row, look, isBest(row)));
  const others = rows.slice(0, book.rowCountForAugmentation);
  return [bestLine(best, look.decimals), ...others.map(row => lineOf(row, look))];
}

interface BestOffer {
  readonly quantity: number;
  readonly price: number;
  readonly bar: number;
}

function bestOf(book: DepthDisplayEntity, side: DepthSide): BestOffer {
  return side === DepthSide.Bid
    ? { quantity: book.l1BidQty, price: book.l1BidValue, bar: book.l1bidCssPercentage }
    : { quantity: book.l1OfferQty, price: book.l1OfferValue, bar: book.l1askCssPercentage };
}

function bestLine({ quantity, price, bar }: BestOffer, decimals: number): DepthLine {
  return { first: '', quantity: formatQtyValue(quantity), price: formatNumber(price, decimals), bar, isBest: true };
}

function lineOf(row: DepthRowEntity, look: DepthLook, isBest = false): DepthLine {
  return {
    first: firstCell(row, look),
    quantity: row.depthQtyDisplay,
    price: row.depthValueDisplay,
    bar: row.cssPercentage,
    isBest,
  };
}

function firstCell({ depthSplit, depthQtyRaw, mmId, depthID }: DepthRowEntity, look: DepthLook): string {
  const centre = look.showsMarketCentre ? mmId : '';
  if (!look.isByPrice) return centre || (depthQtyRaw > 0 ? String(depthID) : '');
  return [depthSplit < 0 ? '' : String(depthSplit), centre].filter(Boolean).join(' ');
}
