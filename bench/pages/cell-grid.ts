import { Component } from '@angular/core';
import { GridDisplayMode } from '@app/constants/grids';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { change, changeInPercent, price } from '@app/widget-framework/grid/columns';
import { GridColumn } from '@app/widget-framework/grid/grid-column';
import { GridComponent } from '@app/widget-framework/grid/grid.component';
import { applicationPage } from './application-page';
import { ListGridComponent } from './list-grid';

const cells: GridColumn<StockEntity>[] = [
  { field: 'symbolCode', cellRenderer: 'watchlistSymbol', cellRendererParams: { mode: GridDisplayMode.ClassicMode } },
  price('lastTradePrice', 'LAST', { cellRenderer: 'price', cellRendererParams: { showsTick: true } }),
  change('change', 'CHANGE'),
  changeInPercent('perChange', 'CHG_PER', { sort: 'desc' }),
  { colId: 'day', cellRenderer: 'range' },
  price('bestBidPrice', 'BID'),
  price('bestAskPrice', 'ASK'),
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
