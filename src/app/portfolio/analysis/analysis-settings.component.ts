/*
 * Lets the customer choose the analysis period, the benchmark index and the exchange for
 * comparison. A choice is written to the preferences and comes back through the signals of
 * analysisChoice, so no copy of it is held here. The indices on offer are the main ones plus the
 * one chosen, and their names follow the live stock data.
 */
import { Component, computed, inject } from '@angular/core';
import { SymbolKey, SymbolPair, readSymbolKey, symbolKey } from '@protocol/price/symbol-key';
import { injectTexts } from '@app/core/localization/inject-texts';
import { PreferenceService } from '@app/core/preferences/preference.service';
import { Preferences } from '@app/core/preferences/preferences';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { isKnownText } from '@app/stores/market-data/quotes/unset-values';
import { SelectFieldComponent } from '@app/widget-framework/shared-controls/select-field.component';
import { followSymbols } from '@app/widget-framework/widget/follow-symbol';
import { analysisChoice } from './analysis-choice';
import { analysisPeriods } from './analysis-periods';
import { BenchmarkExchanges } from './benchmark-exchanges.service';

/** Over which period the portfolio is analysed, and beside what. Each choice holds at once. */
@Component({
  selector: 'app-analysis-settings',
  imports: [SelectFieldComponent],
  template: `
    <app-select-field
      [label]="texts.PERIOD"
      [options]="periods"
      [value]="choice.period()"
      (valueChange)="keepPeriod($event)"
    />
    <app-select-field
      [label]="texts.BENCHMARK"
      [options]="indices()"
      [value]="index()"
      (valueChange)="keepIndex($event)"
    />
    @if (exchanges.length > 1) {
      <app-select-field
        [label]="texts.BENCHMARK_EXCHANGE"
        [options]="exchanges"
        [value]="choice.exchange()"
        (valueChange)="keepExchange($event)"
      />
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      gap: var(--sp-3);
      padding: var(--sp-3) var(--sp-4) var(--sp-4);
    }
  `,
})
export class AnalysisSettingsComponent {
  private readonly preferenceService = inject(PreferenceService);
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly priceHelperService = inject(PriceHelperService);
  /**
   * Read once when the component is created. With fewer than two exchanges there is nothing to
   * choose, and the template leaves the select out.
   */
  protected readonly exchanges = inject(BenchmarkExchanges).options();
  protected readonly choice = analysisChoice();
  protected readonly texts = injectTexts();

  /**
   * Needs texts, so it must stay below that field.
   */
  protected readonly periods = analysisPeriods.map(([value, label]) => ({ value, viewValue: this.texts[label] }));
  /**
   * An option has a single value, so the pair is joined into a key here; pairOf takes it apart
   * again.
   */
  protected readonly index = computed(() => symbolKey(...this.choice.benchmark()));
  /** The main index of each market; the one that holds may be another. */
  private readonly offered = computed(() => {
    const main = this.priceHelperService.getMainIndicesList().map(({ exgStock }) => exgStock);
    // The chosen index goes first, so that the select has an option for its value even if no
    // market lists it as its main one. The set drops the repetition: with B chosen and A and B as
    // main indices, the list is B, A.
    return [...new Set([this.index(), ...main])];
  });
  /**
   * Names are looked up inside the computed, so a label can change from the bare code to the
   * description once that arrives.
   */
  protected readonly indices = computed(() =>
    this.offered().map(value => ({ value, viewValue: this.nameOf(pairOf(value)) })),
  );

  constructor() {
    // Works from the same list as the select, so the chosen index is included even when it is not
    // a main one.
    followSymbols(() => this.offered().map(pairOf), { feeds: () => [] });
  }

  protected keepPeriod(period: string): void {
    this.keep({ [Preferences.PortfolioAnalysisPeriod]: period });
  }

  /**
   * A benchmark takes two preferences, exchange and symbol. keepBenchmark sets both before it
   * saves, so this does not go through keep.
   */
  protected keepIndex(index: SymbolKey): void {
    this.choice.keepBenchmark(pairOf(index));
  }

  protected keepExchange(exchange: string): void {
    this.keep({ [Preferences.PortfolioFinancialRatioDefaultBenchmark]: exchange });
  }

  /**
   * An index without a known description is shown by its code alone.
   */
  private nameOf(index: SymbolPair): string {
    const { shortDesc } = this.exchangeDataStore.getOrAddStock(index).live();
    const code = this.priceHelperService.getDisplaySymbolExchangeCode(...index);
    return isKnownText(shortDesc) ? `${shortDesc} (${code})` : code;
  }

  /**
   * Sets the values first and saves once after the loop, however many there are.
   */
  private keep(values: Readonly<Record<string, string>>): void {
    for (const [key, value] of Object.entries(values)) this.preferenceService.setStringPref(key, value);
    this.preferenceService.savePreferences(true);
  }
}

/**
 * A key that cannot be read becomes a pair of empty texts, so callers can spread the result
 * without checking for null.
 */
function pairOf(index: SymbolKey): SymbolPair {
  return readSymbolKey(index) ?? ['', ''];
}
