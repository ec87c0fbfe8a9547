/*
 * Looks up the stock for the current exchange and symbol pair in the exchange data store and hands
 * it to the symbol summary.
 */
import { Component, computed, inject } from '@angular/core';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { SymbolSummaryComponent } from '@app/widget-framework/workspace/summary/symbol-summary.component';

/** Where the symbol of the page stands. */
@Component({
  selector: 'app-sample-summary',
  imports: [SymbolSummaryComponent],
  template: `
    @if (stock(); as stockObj) {
      <app-symbol-summary [stockObj]="stockObj" />
    }
  `,
})
export class SampleSummaryComponent extends BaseWidgetComponent {
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  /**
   * Without a pair the value is falsy and the template draws nothing. On the summary route
   * prepareSymbol has filled the entry before this component exists.
   */
  protected readonly stock = computed(() => this.exgStock && this.exchangeDataStore.getOrAddStock(this.exgStock));
}
