import { Component, computed, signal } from '@angular/core';
import { InputFieldType } from '@app/constants/grids';
import { price } from '@app/widget-framework/grid/columns';
import { GridColumn } from '@app/widget-framework/grid/grid-column';
import { GridOwner } from '@app/widget-framework/grid/grid-owner';
import { GridComponent } from '@app/widget-framework/grid/grid.component';
import { SAMPLE_STOCKS, SampleStock } from '../sample-stocks';
import { SayPipe } from '../say.pipe';

/** Plays the back end: it sorts and searches, and the grid shows its answers. */
@Component({
  selector: 'app-grid-search-section',
  imports: [GridComponent, SayPipe],
  template: `
    <h2>{{ 'Grid: the back end sorts and searches' | say: 'الجدول: الفرز والبحث لدى الخادم' }}</h2>
    <app-grid
      height="220px"
      [rowHeight]="25"
      [headerRowHeight]="56"
      [columnDefs]="columns"
      [rowData]="rows()"
      [gridOptions]="options"
    />
  `,
})
export class GridSearchSectionComponent implements GridOwner {
  readonly isServerSideSortingEnabled = true;

  protected readonly columns: GridColumn<SampleStock>[] = [
    { field: 'symbol', lanKey: 'SYMBOL', width: 130, searchField: InputFieldType.TextBox },
    {
      field: 'sector',
      lanKey: 'SECTOR',
      width: 150,
      searchField: InputFieldType.Autocomplete,
      searchEntries: [...new Set(SAMPLE_STOCKS.map(({ sector }) => sector))].map(label => ({ label })),
    },
    { colId: 'date', lanKey: 'TIME', width: 170, searchField: InputFieldType.Date },
    price('last', 'LAST', { width: 100 }),
  ];
  protected readonly options = { context: { componentParent: this } };
  private readonly sort = signal({ field: 'last', order: 'DES' });
  private readonly searches = signal<Readonly<Record<string, string>>>({});

  protected readonly rows = computed(() => {
    const { field, order } = this.sort();
    const valueOf = (stock: SampleStock, name: string) => stock[name as keyof SampleStock];
    const searches = Object.entries(this.searches());
    return SAMPLE_STOCKS.filter(stock =>
      searches.every(([name, text]) => String(valueOf(stock, name)).toLowerCase().includes(text.toLowerCase())),
    ).sort((one, other) => (valueOf(one, field) < valueOf(other, field) ? -1 : 1) * (order === 'ASC' ? 1 : -1));
  });

  get sortColumn(): string {
    return this.sort().field;
  }

  get sortOrder(): string {
    return this.sort().order;
  }

  sortRows(field: string, order: string): void {
    this.sort.set({ field, order });
  }

  searchColumn(field: string, value: string | Date): void {
    if (typeof value === 'string') this.searches.update(searches => ({ ...searches, [field]: value }));
  }
}
