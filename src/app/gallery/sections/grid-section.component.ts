import { Directionality } from '@angular/cdk/bidi';
import { Component, computed, inject } from '@angular/core';
import { gridTheme } from '@app/widget-framework/grid/grid-theme';
import { AgGridAngular } from 'ag-grid-angular';
import { AllCommunityModule, ColDef, GridReadyEvent } from 'ag-grid-community';
import { SAMPLE_STOCKS, SampleStock, money, signed, tone, whole } from '../sample-stocks';
import { SayPipe } from '../say.pipe';

@Component({
  selector: 'app-grid-section',
  imports: [AgGridAngular, SayPipe],
  template: `
    <h2>{{ 'Grid: ag-grid with the grid theme' | say: 'الجدول' }}</h2>
    @for (direction of [directionality.valueSignal()]; track direction) {
      <ag-grid-angular
        style="height: 171px"
        [theme]="theme"
        [modules]="modules"
        [rowHeight]="25"
        [rowData]="stocks"
        [columnDefs]="columns()"
        [enableRtl]="direction === 'rtl'"
        [rowSelection]="{ mode: 'singleRow', checkboxes: false, enableClickSelection: true }"
        (gridReady)="selectFirst($event)"
      />
    }
  `,
})
export class GridSectionComponent {
  protected readonly directionality = inject(Directionality);

  protected readonly theme = gridTheme;
  protected readonly modules = [AllCommunityModule];
  protected readonly stocks = [...SAMPLE_STOCKS];
  protected readonly columns = computed(() => columnsOf(this.directionality.valueSignal() === 'rtl'));

  protected selectFirst({ api }: GridReadyEvent<SampleStock>): void {
    api.getDisplayedRowAtIndex(0)?.setSelected(true);
  }
}

function columnsOf(arabic: boolean): ColDef<SampleStock>[] {
  const number = { cellClass: 'num', headerClass: 'num' };
  const change: ColDef<SampleStock> = {
    headerClass: 'num',
    cellClass: ({ value }) => `num ${tone(value as number)}`,
    valueFormatter: ({ value }) => signed(value as number),
  };
  return [
    { field: 'symbol', headerName: arabic ? 'الرمز' : 'Symbol', width: 90, cellClass: 'strong' },
    { field: arabic ? 'ar' : 'en', headerName: arabic ? 'الشركة' : 'Company', flex: 1 },
    {
      colId: 'status',
      headerName: arabic ? 'الحالة' : 'Status',
      width: 100,
      cellClass: 'status',
      cellStyle: { backgroundColor: 'var(--st-filled-bg)', color: 'var(--st-filled-fg)' },
      valueGetter: () => (arabic ? 'منفذ' : 'Filled'),
    },
    {
      field: 'last',
      headerName: arabic ? 'آخر سعر' : 'Last',
      width: 90,
      ...number,
      valueFormatter: ({ value }) => money(value as number),
    },
    { field: 'change', headerName: arabic ? 'التغير' : 'Change', width: 90, ...change },
    {
      colId: 'percent',
      headerName: arabic ? 'التغير %' : 'Change %',
      width: 90,
      ...change,
      valueGetter: ({ data }) => (data ? (100 * data.change) / (data.last - data.change) : 0),
    },
    {
      field: 'volume',
      headerName: arabic ? 'الكمية' : 'Volume',
      width: 110,
      sort: 'desc',
      ...number,
      valueFormatter: ({ value }) => whole(value as number),
    },
  ];
}
