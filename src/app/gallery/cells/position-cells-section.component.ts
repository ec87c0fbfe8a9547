import { Component, inject } from '@angular/core';
import { GridDisplayMode } from '@app/constants/grids';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { quantity } from '@app/widget-framework/grid/columns';
import { GridColumn } from '@app/widget-framework/grid/grid-column';
import { GridComponent } from '@app/widget-framework/grid/grid.component';
import { SAMPLE_STOCKS } from '../sample-stocks';
import { SayPipe } from '../say.pipe';
import { SampleMarket } from './sample-market';

interface SamplePosition {
  readonly sector: string;
  readonly dispCode: string;
  readonly qty: number;
  readonly stockObject: StockEntity | undefined;
}

@Component({
  selector: 'app-position-cells-section',
  imports: [GridComponent, SayPipe],
  providers: [SampleMarket],
  template: `
    <h2>{{ 'Grid cells: positions in groups' | say: 'خلايا الجداول: المراكز في مجموعات' }}</h2>
    <app-grid
      height="201px"
      [rowHeight]="25"
      [columnDefs]="columns"
      [rowData]="positions"
      [autoGroupColumnDef]="groupColumn"
    />
  `,
})
export class PositionCellsSectionComponent {
  private readonly market = inject(SampleMarket);

  protected readonly positions = SAMPLE_STOCKS.map(({ symbol, sector }, index): SamplePosition => ({
    sector,
    dispCode: symbol,
    qty: 100 * (index + 1),
    stockObject: this.market.quotes[index],
  }));
  protected readonly groupColumn: GridColumn<SamplePosition> = {
    lanKey: 'SYMBOL',
    field: 'dispCode',
    width: 200,
    cellRendererParams: { mode: GridDisplayMode.PortfolioAssetClass, innerRenderer: 'watchlistSymbol' },
  };
  protected readonly columns: GridColumn<SamplePosition>[] = [
    { field: 'sector', rowGroup: true },
    quantity('qty', 'QUANTITY', { width: 90, aggFunc: 'sum' }),
  ];
}
