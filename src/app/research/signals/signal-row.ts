import { Signal, computed, inject } from '@angular/core';
import { SignalsRecord } from '@protocol/services/signals';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';

/** A signal as lists and tiles show it: names and decimals are those of its symbol. */
export interface SignalRow extends SignalsRecord {
  readonly stockEntity: StockEntity;
  readonly shownEntities: readonly StockEntity[];
}

export function signalRow(signal: SignalsRecord, stock: StockEntity): SignalRow {
  return { ...signal, stockEntity: stock, shownEntities: [stock] };
}

/** The same signal at the price of the moment; return and risk are negative once their level is passed. */
export function atLastPrice(signal: SignalsRecord, stock: StockEntity): SignalRow {
  const price = stock.live().lastTradePrice;
  if (!(price > 0)) return signalRow(signal, stock);
  const { direction, target, stoploss } = signal;
  const gain = (from: number, to: number) => ((to - from) / price) * Math.sign(direction) * 100;
  const levels = { return: gain(price, target), risk: gain(stoploss, price) };
  return signalRow({ ...signal, ...levels, 'market-price': price }, stock);
}

/** The same for a tile. To be called in a field initialiser. */
export function followSignal(signal: () => SignalsRecord): Signal<SignalRow> {
  const exchangeDataStore = inject(ExchangeDataStore);
  return computed(() => {
    const { exchange, symbol } = signal();
    return atLastPrice(signal(), exchangeDataStore.getOrAddStock([exchange, symbol]));
  });
}

/** Between stop loss and target; beyond them a signal has come to its end. */
export function isOpen({ direction, target, stoploss, 'market-price': price }: SignalsRecord): boolean {
  return (target - price) * direction > 0 && (price - stoploss) * direction > 0;
}
