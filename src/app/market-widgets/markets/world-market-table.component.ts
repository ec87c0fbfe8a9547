/*
 * Shows the rows it is given in a grid and follows their symbols, with a set of columns that
 * depends on the device and on `hasVolumes`. The order of the rows is held outside: the parent
 * hears of a new one through `sorted` and passes it back as `sort`, from where it gets into the
 * column definitions. A click on a row opens the stock profile.
 */
import { Component, computed, inject, input, output } from '@angular/core';
import { symbolPair } from '@protocol/price/symbol-key';
import { WidgetTypes } from '@app/config/views/widget-types';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { ColumnSort } from '@app/widget-framework/grid/grid-inputs';
import { GridComponent } from '@app/widget-framework/grid/grid.component';
import { SymbolPopups } from '@app/widget-framework/symbol-popups/symbol-popups.service';
import { followSymbols } from '@app/widget-framework/widget/follow-symbol';
import { gmsList } from './world-market-columns';

/** Some of the world's markets, live; each row leads to its symbol. */
@Component({
  selector: 'app-world-market-table',
  imports: [GridComponent],
  template: `
    <app-grid
      [height]="isPart() ? 'auto' : '100%'"
      [style.min-height]="isPart() ? partHeight() : null"
      [domLayout]="isPart() ? 'autoHeight' : undefined"
      [enableSorting]="isSortable()"
      [columnDefs]="columns()"
      [rowData]="rows()"
      [rowHeight]="rowHeight"
      [headerRowHeight]="headerHeight"
      [gridOptions]="gridOptions"
      [state]="rows().length ? 'there' : 'none'"
      (rowClicked)="navigateToDetailPage($event.data)"
      (sortChanged)="sorted.emit($event[0])"
    />
  `,
  styles: ':host { display: block; min-width: 0; }',
})
export class WorldMarketTableComponent {
  readonly rows = input.required<readonly StockEntity[]>();
  readonly sort = input<ColumnSort>();
  readonly isSortable = input(true);
  /**
   * Without effect on a phone, where the narrow set is taken before this is asked.
   */
  readonly hasVolumes = input(false);
  /** One of several on a page: it is as high as its rows. */
  readonly isPart = input(false);
  /**
   * Gives the first entry of the grid's list, so undefined when that list is empty.
   */
  readonly sorted = output<ColumnSort | undefined>();

  private readonly isPhone = inject(DeviceInformationService).isMobileDevice;
  private readonly symbolPopups = inject(SymbolPopups);
  protected readonly gridOptions = { context: { componentParent: {} } };
  protected readonly headerHeight = 26;
  /**
   * `partHeight` reckons with this: three rows give 26 + 3 * 40 + 2 = 148px, no rows 28px.
   */
  protected readonly rowHeight = 40;
  /** Until the rows are there; large texts make them higher. */
  protected readonly partHeight = computed(() => `${this.headerHeight + this.rows().length * this.rowHeight + 2}px`);
  protected readonly columns = computed(() => {
    const { columnDefsCryptoFull, columnDefsLight, columnDefsMobile } = gmsList;
    const sort = this.sort();
    const columns = this.isPhone ? columnDefsMobile : this.hasVolumes() ? columnDefsCryptoFull : columnDefsLight;
    // Each column is copied, since the sets in `gmsList` are shared and must not keep the order of
    // one table. The columns that aren't sorted get null, and with no `sort` given that is all of
    // them.
    return columns.map(column => ({ ...column, sort: column.colId === sort?.colId ? sort?.sort : null }));
  });

  constructor() {
    // Passed as a function because `rows` is a required input: reading it right here, in the
    // constructor, would throw.
    followSymbols(() => this.rows().map(symbolPair));
  }

  protected navigateToDetailPage(stock: StockEntity | undefined): void {
    if (stock) this.symbolPopups.openView(WidgetTypes.StockProfile, stock);
  }
}
