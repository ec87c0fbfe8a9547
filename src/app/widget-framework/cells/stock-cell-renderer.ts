import { Directive, inject } from '@angular/core';
import { knownDecimals } from '@app/core/formatting/number-text';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { BaseCellRendererComponent } from './base-cell-renderer.component';

export interface StockReference {
  readonly exchangeCode: string;
  readonly symbolCode: string;
}

/** A cell of a row that names a symbol, for what the symbol's own entity says. */
@Directive()
export abstract class StockCellRenderer<
  Row extends StockReference = StockReference,
  Value = unknown,
> extends BaseCellRendererComponent<Row, Value> {
  private readonly exchangeDataStore = inject(ExchangeDataStore);

  protected get stock(): StockEntity | undefined {
    const { row } = this;
    return row && this.exchangeDataStore.getOrAddStock([row.exchangeCode, row.symbolCode]).live();
  }

  /** The default until the reference data of the symbol has arrived. */
  protected get decimalPlaces(): number {
    return knownDecimals(this.stock?.decimalPlaces);
  }
}
