import { Component, signal } from '@angular/core';
import { ColumnState } from 'ag-grid-community';
import { GridColumn } from '@app/widget-framework/grid/grid-column';
import { ContextMenuItem, GridOwner, MenuEntry } from '@app/widget-framework/grid/grid-owner';
import { GridComponent } from '@app/widget-framework/grid/grid.component';
import { SAMPLE_STOCKS, SampleStock } from '../sample-stocks';
import { sampleColumns } from '../sample-columns';
import { SayPipe } from '../say.pipe';

const KEPT_COLUMNS = 'gallery-columns';

@Component({
  selector: 'app-grid-section',
  imports: [GridComponent, SayPipe],
  template: `
    <h2>{{ 'Grid: menus of cells and columns, columns that are kept' | say: 'الجدول: قوائم الخلايا والأعمدة' }}</h2>
    <app-grid
      height="171px"
      [rowHeight]="25"
      [columnDefs]="columns"
      [rowData]="stocks"
      [gridOptions]="options"
      [columnState]="kept"
      (columnStateChange)="keep($event)"
    />
    <p role="status">{{ chosen() }}</p>
  `,
})
export class GridSectionComponent implements GridOwner {
  protected readonly columns: GridColumn<SampleStock>[] = sampleColumns;
  protected readonly stocks = SAMPLE_STOCKS;
  protected readonly options = {
    context: { componentParent: this },
    rowSelection: { mode: 'singleRow', checkboxes: false, enableClickSelection: true } as const,
  };
  protected readonly kept = JSON.parse(localStorage.getItem(KEPT_COLUMNS) ?? 'null') as ColumnState[] | undefined;
  protected readonly chosen = signal('');

  contextMenu(): ContextMenuItem[] {
    return [
      { id: 'trade', lanKey: 'TRADE', iconClass: 'uni-trade green-text', callBackFn: 'choose' },
      { id: 'profile', lanKey: 'STOCK_PROFILE', iconClass: 'uni-stock-profile', callBackFn: 'choose', disabled: true },
      { lanKey: 'WATCHLIST', iconClass: 'uni-watchlist', subMenu: 'watchlists' },
    ];
  }

  watchlists(): MenuEntry[] {
    return ['Banks', 'Energy'].map(name => ({
      name,
      action: () => {
        this.chosen.set(name);
      },
    }));
  }

  choose({ id }: ContextMenuItem, { symbol }: SampleStock): void {
    this.chosen.set(`${id}: ${symbol}`);
  }

  protected keep(state: ColumnState[]): void {
    localStorage.setItem(KEPT_COLUMNS, JSON.stringify(state));
  }
}
