import { Directive, inject } from '@angular/core';
import { UserSettings } from '@app/config/user-settings';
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
    const decimals = this.stock?.decimalPlaces ?? -1;
    return decimals < 0 ? UserSettings.marketData.defaultDecimalPlaces : decimals;
  }
}
