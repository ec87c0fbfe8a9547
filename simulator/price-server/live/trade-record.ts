import type { Market, Trade } from '../../market/market';

/** The fields of a trade in the order of the live frames. */
export function tradeFields(trade: Trade, market: Market): Readonly<Record<string, unknown>> {
  const instrument = market.instruments.get(trade.key);
  return {
    exchangeCode: instrument?.exchangeCode,
    symbolCode: instrument?.symbolCode,
    tradeSequence: trade.sequence,
    lastTradedTime: new Date(trade.time).toISOString().slice(11, 19).replaceAll(':', ''),
    lastTradePrice: trade.price,
    lastQty: trade.quantity,
    turnOver: trade.turnover,
    typeString: trade.side,
    splits: trade.splits,
  };
}

/** An entry of a list of trades; the client takes the decimals from the symbol. */
export function tradeRecord(trade: Trade, market: Market): Readonly<Record<string, unknown>> {
  return { ...tradeFields(trade, market), decimalPlaces: -1, isSnapshotFrame: true };
}
