/*
 * Shows the `longDesc` of the stock whose exchange is the cell's value and whose symbol comes from
 * the row.
 */
import { Component, inject } from '@angular/core';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { BaseCellRendererComponent } from './base-cell-renderer.component';

/** The full name of a symbol, in the column that holds its exchange. */
@Component({ selector: 'app-symbol-description-cell-renderer', template: `{{ text }}` })
export class SymbolLongDescriptionCellRendererComponent extends BaseCellRendererComponent<
  { readonly symbolCode: string },
  string
> {
  private readonly exchangeDataStore = inject(ExchangeDataStore);

  protected get text(): string {
    const { row, value } = this;
    // The key needs both parts, so without a row or an exchange no stock is requested and the cell
    // stays empty.
    return row && value ? this.exchangeDataStore.getOrAddStock([value, row.symbolCode]).live().longDesc : '';
  }
}
