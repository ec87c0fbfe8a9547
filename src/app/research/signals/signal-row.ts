import { SignalsRecord } from '@protocol/services/signals';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';

/** A signal as lists and tiles show it: names and decimals are those of its symbol. */
export interface SignalRow extends SignalsRecord {
  readonly stockEntity: StockEntity;
  readonly shownEntities: readonly StockEntity[];
}

export function signalRow(signal: SignalsRecord, stock: StockEntity): SignalRow {
  return { ...signal, stockEntity: stock, shownEntities: [stock] };
}

/** The same signal at the price of the moment, from which return and risk count. */
export function atLastPrice(signal: SignalsRecord, stock: StockEntity): SignalRow {
  const price = stock.live().lastTradePrice;
  if (!(price > 0)) return signalRow(signal, stock);
  const distance = (to: number) => (Math.abs(to - price) / price) * 100;
  const { target, stoploss } = signal;
  return signalRow({ ...signal, 'market-price': price, return: distance(target), risk: distance(stoploss) }, stock);
}

/** Between stop loss and target; beyond them a signal has come to its end. */
export function isOpen({ direction, target, stoploss, 'market-price': price }: SignalsRecord): boolean {
  return (target - price) * direction > 0 && (price - stoploss) * direction > 0;
}
