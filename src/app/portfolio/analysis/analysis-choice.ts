import { Signal, computed, inject } from '@angular/core';
import { SymbolPair, readSymbolKey } from '@protocol/price/symbol-key';
import { livePreference } from '@app/core/preferences/live-preference';
import { PreferenceService } from '@app/core/preferences/preference.service';
import { Preferences } from '@app/core/preferences/preferences';
import { UserState } from '@auth/user-state';

export interface AnalysisChoice {
  /** A code such as "3MO". */
  readonly period: Signal<string>;
  /** The index beside which returns are shown. */
  readonly benchmark: Signal<SymbolPair>;
  readonly keepBenchmark: (index: SymbolPair) => void;
  /** With whose shares the valuation of the holdings is compared. */
  readonly exchange: Signal<string>;
}

/** What the customer wants to see analysed. Each signal changes with its own preference alone. */
export function analysisChoice(): AnalysisChoice {
  const preferenceService = inject(PreferenceService);
  const { portfolioParams } = UserState.getInstance();
  const chosen = livePreference(Preferences.PortfolioPerformanceBenchmarkSymbol);
  const chosenExchange = livePreference(Preferences.PortfolioPerformanceBenchmarkExchange);
  const period = livePreference(Preferences.PortfolioAnalysisPeriod);
  return {
    period: computed(() => period() || (portfolioParams?.defaultPeriod ?? '1YR')),
    benchmark: computed((): SymbolPair => {
      if (chosen() && chosenExchange()) return [chosenExchange(), chosen()];
      return readSymbolKey(portfolioParams?.benchmarkSymbol ?? '') ?? ['', ''];
    }),
    keepBenchmark: ([exchange, symbol]) => {
      preferenceService.setStringPref(Preferences.PortfolioPerformanceBenchmarkExchange, exchange);
      preferenceService.setStringPref(Preferences.PortfolioPerformanceBenchmarkSymbol, symbol);
      preferenceService.savePreferences(true);
    },
    exchange: livePreference(Preferences.PortfolioFinancialRatioDefaultBenchmark),
  };
}
