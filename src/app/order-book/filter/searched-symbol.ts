import { computed, inject, signal } from '@angular/core';
import { SymbolReference } from '@app/core/events/notification-payloads';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';

interface SymbolTerms {
  readonly selectedExchangeCode: string;
  readonly selectedSymbolCode: string;
}

/** The symbol by which a list is searched, if there is one: that of the page is no choice of the customer's. */
export class SearchedSymbol {
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly symbol = signal<SymbolReference | undefined>(undefined);

  readonly stock = computed(() => {
    const symbol = this.symbol();
    return symbol && this.exchangeDataStore.getOrAddStock([symbol.exchangeCode, symbol.symbolCode]);
  });
  /** Empty texts stand for all symbols. */
  readonly terms = computed((): SymbolTerms => {
    const { exchangeCode: selectedExchangeCode = '', symbolCode: selectedSymbolCode = '' } = this.symbol() ?? {};
    return { selectedExchangeCode, selectedSymbolCode };
  });

  /** Begins with the symbol of an earlier search. */
  constructor(earlier?: SymbolTerms) {
    const { selectedExchangeCode: exchangeCode = '', selectedSymbolCode: symbolCode = '' } = earlier ?? {};
    if (exchangeCode && symbolCode) this.choose({ exchangeCode, symbolCode });
  }

  /** An exchange that was chosen without a symbol stays. */
  narrow<Terms extends SymbolTerms>(terms: Terms): Terms {
    return this.symbol() ? { ...terms, ...this.terms() } : { ...terms, selectedSymbolCode: '' };
  }

  choose(symbol: SymbolReference | undefined): void {
    this.symbol.set(symbol);
  }
}
