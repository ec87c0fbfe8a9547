import { Component } from '@angular/core';
import { GridColumn } from '@app/widget-framework/grid/grid-column';
import { GridComponent } from '@app/widget-framework/grid/grid.component';
import { sampleColumns } from '../sample-columns';
import { SAMPLE_STOCKS, SampleStock } from '../sample-stocks';
import { SayPipe } from '../say.pipe';

@Component({
  selector: 'app-grid-groups-section',
  imports: [GridComponent, SayPipe],
  template: `
    <h2>{{ 'Grid: groups with footers and a total' | say: 'الجدول: مجموعات مع مجاميع' }}</h2>
    <app-grid
      height="260px"
      [rowHeight]="25"
      [columnDefs]="columns"
      [rowData]="stocks"
      [autoGroupColumnDef]="groupColumn"
      [groupIncludeFooter]="true"
      [groupIncludeTotalFooter]="true"
    />
  `,
})
export class GridGroupsSectionComponent {
  protected readonly columns: GridColumn<SampleStock>[] = [
    { field: 'sector', rowGroup: true },
    ...sampleColumns.filter(({ field }) => field !== 'symbol'),
  ];
  protected readonly groupColumn: GridColumn<SampleStock> = {
    lanKey: 'SYMBOL',
    field: 'symbol',
    width: 170,
    pinned: true,
  };
  protected readonly stocks = SAMPLE_STOCKS;
}
