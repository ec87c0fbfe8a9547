/*
 * Shows the stocks of the data store in the application's grid component. The shared column list
 * becomes grid columns that read a field of the entity and format it only for display. The
 * component takes its stocks once when it is created, then sets their symbols on a price hold for
 * snapshots.
 */
import { Component, inject } from '@angular/core';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { PriceHold } from '@app/core/price/price-hold';
import { PriceService } from '@app/core/price/price.service';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { GridColumn } from '@app/widget-framework/grid/grid-column';
import { GridComponent } from '@app/widget-framework/grid/grid.component';
import { COLUMNS, ROW_HEIGHT } from './columns';
import { applicationPage } from './application-page';

const columns = COLUMNS.map(({ field, title, format }): GridColumn<StockEntity> => ({
  colId: field,
  headerName: title,
  // The grid gets the raw value here and its text from the formatter, so sorting compares numbers:
  // 10 ranks above 9, which as text it would not.
  valueGetter: ({ data }) => data && (Reflect.get(data, field) as unknown),
  valueFormatter: ({ value }) => format(value),
  flex: 1,
  ...(field === 'perChange' && { sort: 'desc' }),
}));

/** The application's entities in the grid that all its lists use, sorted by what moves. */
@Component({
  selector: 'app-list-grid',
  imports: [GridComponent],
  template: `<app-grid height="100vh" [rowHeight]="rowHeight" [columnDefs]="columns" [rowData]="stocks" />`,
})
export class ListGridComponent {
  protected readonly columns: GridColumn<StockEntity>[] = columns;
  protected readonly rowHeight = ROW_HEIGHT;
  /**
   * A copy of the list: a stock that enters the store later gets no row.
   */
  protected readonly stocks = [...inject(ExchangeDataStore).stocks()];

  constructor() {
    // Field initialisers run before this body, so the symbols are those of the rows.
    const symbols = this.stocks.map(({ exchangeCode, symbolCode }) => [exchangeCode, symbolCode] as const);
    new PriceHold(inject(PriceService)).set(PriceMessageTypes.SnapshotSymbol, symbols);
  }
}

export const startListGrid = applicationPage(ListGridComponent, 'app-list-grid');
