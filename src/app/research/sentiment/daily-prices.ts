/*
 * Loads a year of daily candles for a symbol and keeps a load state beside them. Both signals fall
 * back to their start value when the symbol changes, and the subscription then fills them. A retry
 * only raises a counter, which the state and the loading callback read.
 */
import { Signal, inject, linkedSignal, signal, untracked } from '@angular/core';
import { ChartPeriod } from '@protocol/codes/market-data';
import { SymbolPair } from '@protocol/price/symbol-key';
import { ChartTimeWindowMode } from '@app/constants/charts';
import { Candle } from '@app/stores/market-data/charts/candle';
import { ChartDataStore } from '@app/stores/market-data/charts/chart-data-store';
import { stateOfCandles } from '@app/stores/market-data/charts/chart-series';
import { DataState } from '@app/widget-framework/data-state/data-state';
import { whileInView } from '@app/widget-framework/widget/while-in-view';

interface DailyPrices {
  readonly candles: Signal<readonly Candle[]>;
  readonly state: Signal<DataState>;
  readonly retry: () => void;
}

/** The days of the last year of a symbol, asked for once there is one. To be called in a field initialiser. */
export function followDailyPrices(symbol: Signal<SymbolPair | undefined>): DailyPrices {
  const chartDataStore = inject(ChartDataStore);
  const attempt = signal(0);
  // Emptied with the symbol, so the candles of one company don't stand under another; a retry
  // leaves them in place.
  const candles = linkedSignal<unknown, readonly Candle[]>({ source: symbol, computation: () => [] });
  const state = linkedSignal<unknown, DataState>({
    source: () => [symbol(), attempt()],
    computation: () => 'awaited',
  });
  whileInView(release => {
    // Read for the dependency alone, the number itself being unused.
    attempt();
    const pair = symbol();
    if (!pair) return;
    // Untracked, so that signals read inside the store don't become dependencies of this callback.
    const request = untracked(() =>
      chartDataStore
        .getChartData(pair, ChartPeriod.OneYear, ChartPeriod.OneDay, ChartTimeWindowMode.TimeWindow)
        .subscribe(answer => {
          candles.set(answer);
          state.set(stateOfCandles(answer));
        }),
    );
    // Ends a request that is still open, so a late answer can't overwrite the signals of a newer
    // symbol.
    release(() => {
      request.unsubscribe();
    });
  });
  return {
    candles,
    state,
    retry: () => {
      attempt.update(count => count + 1);
    },
  };
}
