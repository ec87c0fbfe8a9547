import { TimeAndSalesEntity } from '@app/stores/market-data/trades/time-and-sales-entity';

/** Which trades a list of many symbols shows. A bound that is missing, null or 0 is off. */
export interface TradeFilter {
  readonly tradeValueAbove?: number | null;
  readonly tradeValueBelow?: number | null;
  readonly tradeQuantityAbove?: number | null;
  readonly tradeQuantityBelow?: number | null;
  readonly buyOrders: boolean;
  readonly sellOrders: boolean;
  /** Marks trades of the same symbol that follow each other. */
  readonly successiveTransactions: boolean;
}

export const everyTrade: TradeFilter = { buyOrders: true, sellOrders: true, successiveTransactions: false };

export function hidesTrades({ buyOrders, sellOrders, successiveTransactions: _, ...bounds }: TradeFilter): boolean {
  return !buyOrders || !sellOrders || Object.values(bounds).some(Boolean);
}

export function passes({ turnOver, lastQty, typeString }: TimeAndSalesEntity, filter: TradeFilter): boolean {
  const { buyOrders, sellOrders } = filter;
  return (
    isWithin(turnOver, filter.tradeValueAbove, filter.tradeValueBelow) &&
    isWithin(lastQty, filter.tradeQuantityAbove, filter.tradeQuantityBelow) &&
    (buyOrders ? sellOrders || typeString === 'BUY' : sellOrders && typeString === 'SELL')
  );
}

function isWithin(value: number, above?: number | null, below?: number | null): boolean {
  return (!above || value > above) && (!below || value < below);
}

/**
 * Marks the trades that have one of the same symbol beside them. The newest comes first; `earlier` is the one that
 * stands after them and has its mark already.
 */
export function markSuccessive(trades: readonly TimeAndSalesEntity[], earlier?: TimeAndSalesEntity): void {
  for (const [index, trade] of trades.entries()) {
    const neighbours = [trades[index - 1], trades[index + 1] ?? earlier];
    trade.isSuccessiveTransaction = neighbours.some(neighbour => isOfSameSymbol(neighbour, trade));
  }
  if (earlier && isOfSameSymbol(trades.at(-1), earlier)) earlier.isSuccessiveTransaction = true;
}

function isOfSameSymbol(one: TimeAndSalesEntity | undefined, other: TimeAndSalesEntity): boolean {
  return one?.symbolCode === other.symbolCode && one.exchangeCode === other.exchangeCode;
}
