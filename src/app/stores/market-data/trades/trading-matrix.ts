import { DepthDisplayEntity } from '../depth/depth-display-entity';
import { DepthRowEntity } from '../depth/depth-row-entity';

export enum TradingMatrixEntityType {
  Bid = 1,
  Offer = 2,
}

/** A price at which somebody waits or has traded. */
export interface TradingMatrixRow {
  readonly type: TradingMatrixEntityType;
  readonly price: number;
  /** What waits at this price, or "-". */
  readonly quantity: number | '-';
  /** Missing where nothing waits. */
  readonly depthEntity?: DepthRowEntity;
  /** Traded at this price. */
  readonly volume: number;
}

const { Bid, Offer } = TradingMatrixEntityType;

/** The book and the volume traded at each price on one scale, highest price first. */
export function tradingMatrix(
  { displayPoints }: DepthDisplayEntity,
  volumes: ReadonlyMap<number, number>,
): readonly TradingMatrixRow[] {
  const waiting = displayPoints.flatMap(([bid, ask]) => [toRow(Bid, bid, volumes), toRow(Offer, ask, volumes)].flat());
  const bestAsk = displayPoints[0]?.[1];
  const lowestOffer = bestAsk && bestAsk.depthQtyRaw > 0 ? bestAsk.depthValueRaw : Infinity;
  const prices = new Set(waiting.map(({ price }) => price));
  const traded = [...volumes]
    .filter(([price]) => !prices.has(price))
    .map(([price, volume]) => ({ type: price < lowestOffer ? Bid : Offer, price, quantity: '-' as const, volume }));
  return [...waiting, ...traded].sort((one, other) => other.price - one.price || other.type - one.type);
}

function toRow(
  type: TradingMatrixEntityType,
  row: DepthRowEntity,
  volumes: ReadonlyMap<number, number>,
): readonly TradingMatrixRow[] {
  const { depthValueRaw: price, depthQtyRaw: quantity } = row;
  return quantity > 0 ? [{ type, price, quantity, depthEntity: row, volume: volumes.get(price) ?? 0 }] : [];
}
