import { Component, signal } from '@angular/core';
import { DataState } from '@app/widget-framework/data-state/data-state';
import { GridComponent } from '@app/widget-framework/grid/grid.component';
import { RequestRows } from '@app/widget-framework/grid/rows/infinite-rows';
import { GridSwipeType, RowSwipe, SwipeButton } from '@app/widget-framework/grid/rows/swipe-button';
import { sampleColumns } from '../sample-columns';
import { SAMPLE_STOCKS, SampleStock } from '../sample-stocks';
import { SayPipe } from '../say.pipe';

const LIST_LENGTH = 1000;

@Component({
  selector: 'app-grid-states-section',
  imports: [GridComponent, SayPipe],
  template: `
    <h2>{{ 'Grid: empty, loading, failed, by blocks, with swipes' | say: 'الجدول: حالات التحميل والفراغ والخطأ' }}</h2>
    <div class="states">
      <app-grid class="empty" [columnDefs]="columns" [rowData]="[]" />
      <app-grid class="loading" [columnDefs]="columns" [rowData]="[]" state="awaited" />
      <app-grid class="failed" [columnDefs]="columns" [rowData]="[]" [state]="state()" (retry)="state.set('none')" />
      <app-grid class="late" [columnDefs]="columns" [rowData]="stocks" state="awaited" />
      <app-grid
        class="blocks"
        rowModelType="infinite"
        [columnDefs]="columns"
        [cacheBlockSize]="50"
        [requestRows]="requestRows"
      />
      <app-grid
        class="swipes"
        [rowHeight]="40"
        [columnDefs]="columns"
        [rowData]="stocks"
        [swipperButtonsConfigArray]="buttons"
        (rowSwipped)="say($event)"
      />
    </div>
    <p role="status">{{ swiped() }}</p>
  `,
  styles: `
    .states {
      display: grid;
      grid-template-columns: repeat(3, minmax(0, 1fr));
      gap: var(--sp-3);
    }
    app-grid {
      height: 180px;
      border: 1px solid var(--line-1);
    }
  `,
})
export class GridStatesSectionComponent {
  protected readonly columns = sampleColumns;
  protected readonly stocks = SAMPLE_STOCKS;
  protected readonly state = signal<DataState>('failed');
  protected readonly buttons: SwipeButton[] = [
    { buttonKey: 'B', swipeType: GridSwipeType.RightSwipe, buttonText: 'B', buttonClass: 'btn-primary-green' },
    { buttonKey: 'S', swipeType: GridSwipeType.RightSwipe, buttonText: 'S', buttonClass: 'btn-primary-red' },
    {
      buttonKey: 'DELETE',
      swipeType: GridSwipeType.LeftSwipe,
      buttonIcon: 'fa fa-trash',
      buttonLabel: 'Delete',
      buttonClass: 'btn-primary-red',
    },
  ];
  protected readonly swiped = signal('');

  /** The third block is refused once. */
  private refusals = 1;
  protected readonly requestRows: RequestRows<SampleStock> = (start, end) => {
    if (start >= 100 && this.refusals-- > 0) return Promise.reject(new Error('The sample server refuses this block'));
    const [sample] = SAMPLE_STOCKS;
    const row = (_: unknown, index: number) => ({ ...sample, symbol: `S${start + index}`, volume: start + index });
    return Promise.resolve({ data: Array.from({ length: end - start }, row) as SampleStock[], lastRow: LIST_LENGTH });
  };

  protected say({ clickedButton, rowNode }: RowSwipe<SampleStock>): void {
    this.swiped.set(`${clickedButton}: ${rowNode?.data?.symbol ?? ''}`);
  }
}
