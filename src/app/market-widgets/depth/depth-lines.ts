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
  const best = look.isAugmented ? bestLine(book, side, look.decimals) : undefined;
  const rows = best ? book.displayPoints.slice(0, book.rowCountForAugmentation) : book.displayPoints;
  const lines = rows.map(row => lineOf(row[side], look));
  return best ? [best, ...lines] : lines;
}

function bestLine(book: DepthDisplayEntity, side: DepthSide, decimals: number): DepthLine | undefined {
  const [quantity, price, bar] =
    side === DepthSide.Bid
      ? [book.l1BidQty, book.l1BidValue, book.l1bidCssPercentage]
      : [book.l1OfferQty, book.l1OfferValue, book.l1askCssPercentage];
  if (!price) return undefined;
  return { first: '', quantity: formatQtyValue(quantity), price: formatNumber(price, decimals), bar, isBest: true };
}

function lineOf(row: DepthRowEntity, look: DepthLook): DepthLine {
  return {
    first: firstCell(row, look),
    quantity: row.depthQtyDisplay,
    price: row.depthValueDisplay,
    bar: row.cssPercentage,
    isBest: look.isAugmented && row.isBidOfferUpdatedFromL1,
  };
}

function firstCell({ depthSplit, depthQtyRaw, mmId, depthID }: DepthRowEntity, look: DepthLook): string {
  const centre = look.showsMarketCentre ? mmId : '';
  if (!look.isByPrice) return centre || (depthQtyRaw > 0 ? String(depthID) : '');
  return [depthSplit < 0 ? '' : String(depthSplit), centre].filter(Boolean).join(' ');
}
