/*
 * Shows one page of products in the shared grid and reports what the customer does with it. The
 * grid does not sort the rows; it asks this component, as its owner, for the present order and
 * hands a new one to sortRows. That order is only emitted: the parent keeps it, loads the rows in
 * the new order and passes both back as inputs. Rows with a stock object are also followed by
 * symbol while they are shown.
 */
import { Component, computed, inject, input, output, viewChild } from '@angular/core';
import { CellContextMenuEvent } from 'ag-grid-community';
import { SymbolPair } from '@protocol/price/symbol-key';
import { StoreWatchlistTypes } from '@app/constants/investment-store';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { StoreWatchListEntity } from '@app/stores/store-lists/store-watch-list-entity';
import { DataState } from '@app/widget-framework/data-state/data-state';
import { OwnerOptions } from '@app/widget-framework/grid/grid-inputs';
import { GridOwner } from '@app/widget-framework/grid/grid-owner';
import { GridComponent } from '@app/widget-framework/grid/grid.component';
import { GridMenuComponent } from '@app/widget-framework/grid/menu/grid-menu.component';
import { followSymbols } from '@app/widget-framework/widget/follow-symbol';
import { ProductActions } from '../actions/product-actions';
import { SortedBy, sortedBy } from './sorted-by';
import { columnsOf } from './store-watchlist-columns';

/** A page of products as a table, which the server sorts. */
@Component({
  selector: 'app-store-watchlist-grid',
  imports: [GridComponent, GridMenuComponent],
  template: `
    <app-grid
      [columnDefs]="columns()"
      [enableSorting]="false"
      [getRowNodeId]="keyOf"
      [gridOptions]="gridOptions"
      [rowData]="rowData()"
      [rowHeight]="isPhone ? 40 : 29"
      [state]="state()"
      [suppressColumnMenu]="true"
      (cellRightClicked)="openMenu($event)"
      (retry)="retry.emit()"
      (rowClicked)="$event.data && actions.openProfile($event.data)"
    />
    <app-grid-menu />
  `,
  styles: ':host { position: relative; display: block; height: 100%; }',
})
export class StoreWatchlistGridComponent implements GridOwner {
  readonly type = input(StoreWatchlistTypes.watchlist);
  /** It is followed before it has come, as the table is loaded when it is first looked at. */
  readonly rowData = input<readonly StoreWatchListEntity[]>([]);
  readonly state = input<DataState>('there');
  readonly sort = input.required<SortedBy>();
  readonly sortChange = output<SortedBy>();
  readonly retry = output();

  protected readonly actions = inject(ProductActions);
  private readonly device = inject(DeviceInformationService);
  protected readonly isPhone = this.device.isMobileDevice;
  private readonly menu = viewChild.required(GridMenuComponent);

  readonly isServerSideSortingEnabled = true;
  protected readonly columns = computed(() => columnsOf(this.type()));
  /**
   * Through this context the cells and headings of the grid reach the component, and with it the
   * sort members below.
   */
  protected readonly gridOptions: OwnerOptions<StoreWatchListEntity> = { context: { componentParent: this } };
  protected readonly keyOf = ({ exgStock }: StoreWatchListEntity) => exgStock;

  constructor() {
    // Only rows that carry a stockObject are followed. As the list is computed from the rows,
    // another page brings other symbols.
    const etfs = computed(() => this.rowData().filter(({ stockObject }) => stockObject));
    followSymbols(() => etfs().map(({ exchange, symbol }): SymbolPair => [exchange, symbol]));
  }

  get sortColumn(): string {
    // The server's columns begin with an underscore and the fields of the grid do not: "_return1Y"
    // becomes "return1Y". sortRows puts it back.
    return this.sort().column.replace(/^_/, '');
  }

  get sortOrder(): string {
    return this.sort().isAscending ? 'ASC' : 'DES';
  }

  /** Another column begins with its usual order. */
  sortRows(field: string, order: 'ASC' | 'DES'): void {
    // The requested order counts only for the column that is already sorted. From "_return1Y", a
    // click on symbolDesc emits "_symbolDesc" ascending whatever order was asked for; a further
    // click with "DES" emits it descending.
    const isSame = field === this.sortColumn;
    // The heading goes along because the page's list of orders may lack this column and then needs
    // a text for it.
    const label = this.columns().find(column => column.field === field)?.lanKey;
    const sort = sortedBy(`_${field}`);
    this.sortChange.emit({ ...sort, isAscending: isSame ? order === 'ASC' : sort.isAscending, label });
  }

  protected openMenu({ data: product, event }: CellContextMenuEvent<StoreWatchListEntity>): void {
    // A cell can be clicked in a row that has no data, and then there is nothing to offer.
    if (!product) return;
    // Touch devices get a sheet. Elsewhere the menu opens at the pointer, so it needs a real mouse
    // event.
    if (this.device.isTouchDevice) void this.actions.openSheet(product);
    else if (event instanceof MouseEvent) this.menu().openAt(this.actions.entriesFor(product), event);
  }
}
