import { Component, inject } from '@angular/core';
import { GridOptions } from 'ag-grid-community';
import { GridDisplayMode } from '@app/constants/grids';
import { ChartDataStore } from '@app/stores/market-data/charts/chart-data-store';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { GridOwner } from '@app/widget-framework/grid/grid-owner';
import { WatchlistSettingsService } from '@app/widget-framework/cells/symbols/watchlist-settings.service';
import { change, price } from '@app/widget-framework/grid/columns';
import { GridColumn } from '@app/widget-framework/grid/grid-column';
import { GridComponent } from '@app/widget-framework/grid/grid.component';
import { SayPipe } from '../say.pipe';
import { SampleCharts, SampleMarket, SampleWatchlists } from './sample-market';

/** Rows of watchlists, whose cells follow the market without the grid. */
@Component({
  selector: 'app-quote-cells-section',
  imports: [GridComponent, SayPipe],
  providers: [
    SampleMarket,
    { provide: ChartDataStore, useClass: SampleCharts },
    { provide: WatchlistSettingsService, useClass: SampleWatchlists },
  ],
  template: `
    <h2>{{ 'Grid cells: two lines, live' | say: 'خلايا الجداول: سطران، حية' }}</h2>
    <app-grid height="246px" [rowHeight]="44" [columnDefs]="tall" [rowData]="market.quotes" [gridOptions]="flagged" />
    <h2>{{ 'Grid cells: one line, live' | say: 'خلايا الجداول: سطر واحد، حية' }}</h2>
    <app-grid height="151px" [rowHeight]="25" [columnDefs]="low" [rowData]="market.quotes" [gridOptions]="named" />
  `,
  styles: 'app-grid + h2 { margin-top: var(--sp-4) }',
})
export class QuoteCellsSectionComponent {
  protected readonly market = inject(SampleMarket);
  protected readonly flagged = ownedBy({ outletId: 'flags' });
  protected readonly named = ownedBy({ outletId: 'names' });

  protected readonly tall: GridColumn<StockEntity>[] = [
    {
      field: 'dispCode',
      lanKey: 'SYMBOL',
      width: 190,
      cellRenderer: 'watchlistSymbol',
      cellRendererParams: { mode: GridDisplayMode.LazyMode },
    },
    price('lastTradePrice', 'LAST', {
      width: 92,
      cellClass: 'num strong',
      cellRenderer: 'price',
      cellRendererParams: { showsTick: true },
    }),
    change('change', 'CHANGE', { width: 80, cellRenderer: 'changeLines' }),
    { colId: 'day', lanKey: 'DAY_RANGE', width: 110, cellRenderer: 'range' },
    {
      colId: 'year',
      lanKey: 'FIFTY_TWO_WK_RANGE',
      width: 110,
      cellRenderer: 'range',
      cellRendererParams: { fields: { lowVal: 'low52', highVal: 'high52' } },
    },
    { colId: 'chart', lanKey: 'CHART', width: 90, cellRenderer: 'chart' },
  ];

  protected readonly low: GridColumn<StockEntity>[] = [
    { colId: 'check', width: 34, maxWidth: 34, cellRenderer: 'check' },
    {
      field: 'dispCode',
      lanKey: 'COMPANY',
      width: 190,
      cellRenderer: 'watchlistSymbol',
      cellRendererParams: { mode: GridDisplayMode.ClassicMode },
    },
    price('lastTradePrice', 'LAST', { width: 76, cellRenderer: 'price' }),
    change('change', 'CHANGE', { width: 72, cellRenderer: 'change' }),
    { colId: 'day', lanKey: 'DAY_RANGE', width: 110, cellRenderer: 'range' },
  ];
}

function ownedBy(componentParent: GridOwner): GridOptions {
  return {
    context: { componentParent },
    rowSelection: { mode: 'multiRow', checkboxes: false, headerCheckbox: false },
  };
}
