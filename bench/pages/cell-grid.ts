import { Component } from '@angular/core';
import { GridDisplayMode } from '@app/constants/grids';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { GridColumn } from '@app/widget-framework/grid/grid-column';
import { GridComponent } from '@app/widget-framework/grid/grid.component';
import { applicationPage } from './application-page';
import { ListGridComponent } from './list-grid';

const cells: GridColumn<StockEntity>[] = [
  { field: 'symbolCode', cellRenderer: 'watchlistSymbol', cellRendererParams: { mode: GridDisplayMode.ClassicMode } },
  { field: 'lastTradePrice', cellRenderer: 'price', cellRendererParams: { showsTick: true } },
  { field: 'change', type: 'numberFormatterWithcustomTextColors' },
  { field: 'perChange', type: 'numberFormatterWithcustomTextColors', sort: 'desc' },
  { colId: 'day', cellRenderer: 'range' },
  { field: 'bestBidPrice', type: 'numberFormatter' },
  { field: 'bestAskPrice', type: 'numberFormatter' },
];

/** The same list with the cells that name a symbol and let its price flash. */
@Component({
  selector: 'app-cell-grid',
  imports: [GridComponent],
  template: `<app-grid height="100vh" [rowHeight]="rowHeight" [columnDefs]="columns" [rowData]="stocks" />`,
})
class CellGridComponent extends ListGridComponent {
  protected override readonly columns = cells.map(column => ({ ...column, flex: 1 }));
}

export const startCellGrid = applicationPage(CellGridComponent, 'app-cell-grid');
