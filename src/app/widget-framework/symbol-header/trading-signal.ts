import { Signal, computed, effect, inject } from '@angular/core';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { SymbolPair, isSameSymbol } from '@protocol/price/symbol-key';
import { TimeIntervals } from '@app/config/time-intervals';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { SignalDataStore } from '@app/stores/market-data/signals/signal-data-store';
import { SymbolSignalsEntity } from '@app/stores/market-data/signals/symbol-signals-entity';

/**
 * Whether indicators speak for or against a share. They are asked for once the customer has stayed with it for a moment:
 * who looks through many symbols doesn't wait for their signals.
 */
export function tradingSignal(stock: () => StockEntity | undefined): Signal<boolean> {
  const store = inject(SignalDataStore);
  const share = computed(
    (): SymbolPair | undefined => {
      const { assetClass, exchangeCode = '', symbolCode = '' } = stock()?.live() ?? {};
      return assetClass === Number(AssetClassTypes.Equity) ? [exchangeCode, symbolCode] : undefined;
    },
    { equal: isSameSymbol },
  );
  effect(onCleanup => {
    const pair = share();
    const timer = setTimeout(() => {
      if (pair) store.stocks.get(pair);
    }, TimeIntervals.OneSecond);
    onCleanup(() => {
      clearTimeout(timer);
    });
  });
  return computed(() => {
    const pair = share();
    return !!pair && store.stocks.stateOf(pair) === 'there' && hasSignals(store.stocks.find(pair)?.live());
  });
}

function hasSignals(signals: SymbolSignalsEntity | undefined): boolean {
  if (!signals) return false;
  const { recentDailyBullishSignals, recentDailyBearishSignals } = signals;
  const { recentHourlyBullishSignals, recentHourlyBearishSignals } = signals;
  const lists = [recentDailyBullishSignals, recentDailyBearishSignals];
  return [...lists, recentHourlyBullishSignals, recentHourlyBearishSignals].some(({ length }) => length > 0);
}
