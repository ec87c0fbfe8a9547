import { Component, inject } from '@angular/core';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { GridColumn } from '@app/widget-framework/grid/grid-column';
import { GridComponent } from '@app/widget-framework/grid/grid.component';
import { COLUMNS, ROW_HEIGHT } from './columns';
import { entityPage } from './entity-page';

const columns = COLUMNS.map(({ field, title, format }): GridColumn<StockEntity> => ({
  colId: field,
  headerName: title,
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
class ListGridComponent {
  protected readonly columns = columns;
  protected readonly rowHeight = ROW_HEIGHT;
  protected readonly stocks = [...inject(ExchangeDataStore).stocks()];
}

export const startListGrid = entityPage(ListGridComponent, 'app-list-grid');
