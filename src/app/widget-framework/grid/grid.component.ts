import { Component, EventEmitter, Input, OnChanges, Output, SimpleChanges, Type, signal } from '@angular/core';
import { AgGridAngular } from 'ag-grid-angular';
import {
  AllCommunityModule,
  BodyScrollEvent,
  CellContextMenuEvent,
  ColDef,
  DomLayoutType,
  GetRowIdParams,
  GridApi,
  GridOptions,
  GridReadyEvent,
  IRowNode,
  RowClickedEvent,
  RowModelType,
  SortDirection,
} from 'ag-grid-community';
import { GridColumn } from './grid-column';
import { BaseGrid, GridContext } from './grid-owner';
import { gridTheme } from './grid-theme';
import { RowSwipe, SwipeButton } from './swipe-button';

export interface ColumnSort {
  readonly colId: string;
  readonly sort: SortDirection;
}

export type RequestRows<Row> = (
  startRow: number,
  endRow: number,
  sortModel: readonly ColumnSort[],
  filterModel: unknown,
) => Promise<{ readonly data: readonly Row[]; readonly lastRow: number }>;

/** The grid of every list: `<app-grid [columnDefs]="columns" [rowData]="rows()" [gridOptions]="{ context: { componentParent: this } }" />`. */
@Component({
  selector: 'app-grid',
  imports: [AgGridAngular],
  template: `
    @if (options(); as options) {
      <ag-grid-angular
        style="height: 100%"
        [gridOptions]="options"
        [theme]="theme"
        [modules]="modules"
        (gridReady)="onReady($event)"
        (rowClicked)="rowClicked.emit($event)"
        (cellContextMenu)="cellRightClicked.emit($event)"
        (bodyScroll)="bodyScroll.emit($event)"
        (sortChanged)="sortChanged.emit(sortModel())"
      />
    }
  `,
  styles: ':host { display: block; position: relative; height: 100% }',
  host: { '[style.height]': 'height' },
})
export class GridComponent<Row = unknown> implements OnChanges, BaseGrid {
  /** The owner's own options; `context.componentParent` is the owner itself. */
  @Input() gridOptions: GridOptions<Row> = {};
  @Input() columnDefs: readonly GridColumn<Row>[] = [];
  @Input() rowData: readonly Row[] | null | undefined;
  @Input() defaultColDef: ColDef<Row> | undefined;
  /** Pixels. */
  @Input() rowHeight: number | undefined;
  /** Pixels. */
  @Input() headerRowHeight: number | undefined;
  /** A CSS length. */
  @Input() height: string | undefined;
  @Input() extendedHeader = false;
  /** Follows the language when it is not given. */
  @Input() enableRtl: boolean | undefined;
  /** Cells, headers and overlays that columns name by a text. */
  @Input() frameworkComponents: Readonly<Record<string, Type<unknown>>> = {};
  @Input() icons: GridOptions<Row>['icons'];
  @Input() loadingOverlayComponent: Type<unknown> | undefined;
  @Input() noRowsOverlayComponent: Type<unknown> | undefined;
  /** The column that shows groups; columns with `rowGroup` say what is grouped, those with `aggFunc` are added up. */
  @Input() autoGroupColumnDef: GridColumn<Row> | undefined;
  @Input() groupDisplayType: string | undefined;
  @Input() groupIncludeFooter = false;
  @Input() groupIncludeTotalFooter = false;
  @Input() domLayout: DomLayoutType | undefined;
  @Input() animateRows: boolean | undefined;
  @Input() rowModelType: RowModelType = 'clientSide';
  @Input() pagination = false;
  @Input() paginationPageSize: number | undefined;
  @Input() cacheBlockSize: number | undefined;
  /** Gives the rows of the infinite model, block by block. */
  @Input() requestRows: RequestRows<Row> | undefined;
  /** The identity of a row; without it each row object is a row of its own. */
  @Input() getRowNodeId: ((row: Row) => string) | undefined;
  @Input() isRowSelectable: ((node: IRowNode<Row>) => boolean) | undefined;
  @Input() suppressDragLeaveHidesColumns = true;
  @Input() suppressColumnMenu = false;
  @Input() localeText: Readonly<Record<string, string>> | undefined;
  @Input() masterDataUpdated: unknown;
  /** Rows that are live entities redraw by themselves while this is on. */
  @Input() refreshGridWithTimer = true;
  /** Milliseconds between two refreshes of changed rows. */
  @Input() viewUpdateInterval = 250;
  @Input() swipperButtonsConfigArray: readonly SwipeButton[] = [];
  /** Columns fill the width of the grid. */
  @Input() autoWidth = false;
  @Input() enableSorting = true;
  @Input() showOpenedGroup = true;
  /** Rows are on their way: grey bars where there are none yet, a line at the top where there are. */
  @Input() loading = false;
  /** What went wrong and why, as a text for the user. */
  @Input() failure = '';

  @Output() readonly afterGridReady = new EventEmitter<unknown>();
  @Output() readonly rowClicked = new EventEmitter<RowClickedEvent<Row>>();
  @Output() readonly sortChanged = new EventEmitter<ColumnSort[]>();
  @Output() readonly cellRightClicked = new EventEmitter<CellContextMenuEvent<Row>>();
  @Output() readonly bodyScroll = new EventEmitter<BodyScrollEvent<Row>>();
  @Output() readonly rowSwipped = new EventEmitter<RowSwipe<Row>>();
  /** "Try again" was pressed after a failure. */
  @Output() readonly retry = new EventEmitter<void>();

  /** The control's own interface; undefined until the grid is ready. */
  api: GridApi<Row> | undefined;

  protected readonly theme = gridTheme;
  protected readonly modules = [AllCommunityModule];
  protected readonly options = signal<GridOptions<Row> | undefined>(undefined);

  private rowDataToAdd: readonly Row[] | undefined;
  private sortModelToAdd: readonly ColumnSort[] | null | undefined;

  /** The same as `api`: widths, order and visibility of columns are in it. */
  get columnApi(): GridApi<Row> | undefined {
    return this.api;
  }

  ngOnChanges(changes: SimpleChanges<GridComponent<Row>>): void {
    const context: GridContext = (this.gridOptions.context ??= {});
    context.baseGridComponent = this;
    if (!this.options()) this.options.set(this.controlOptions());
    if (changes.columnDefs) this.setColumnDefs(this.columnDefs);
    if (changes.rowData && this.rowData) this.setRowData(this.rowData);
  }

  setRowData(rows: readonly Row[]): void {
    if (this.api) this.api.setGridOption('rowData', [...rows]);
    else this.rowDataToAdd = rows;
  }

  setColumnDefs(columns: readonly GridColumn<Row>[]): void {
    this.api?.setGridOption('columnDefs', [...columns]);
  }

  /** Adds rows, at a position if one is given, or removes them. */
  updateRows(rows: readonly Row[], remove = false, addIndex?: number): void {
    this.api?.applyTransaction(remove ? { remove: [...rows] } : { add: [...rows], addIndex });
  }

  /** Sorts by these columns alone; null sorts by none. */
  setSortModel(model: readonly ColumnSort[] | null): void {
    if (this.api) this.api.applyColumnState({ state: [...(model ?? [])], defaultState: { sort: null } });
    else this.sortModelToAdd = model;
  }

  /** Redraws the rows of a symbol soon; `key` is their `exgStock`. */
  refreshGrid(_key: string): void {
    this.api?.refreshCells();
  }

  protected onReady({ api }: GridReadyEvent<Row>): void {
    this.api = api;
    if (this.sortModelToAdd !== undefined) this.setSortModel(this.sortModelToAdd);
    if (this.rowDataToAdd) this.setRowData(this.rowDataToAdd);
    this.afterGridReady.emit();
  }

  protected sortModel(): ColumnSort[] {
    return (this.api?.getColumnState() ?? [])
      .filter(({ sort }) => sort)
      .map(({ colId, sort }) => ({ colId, sort: sort ?? null }));
  }

  private controlOptions(): GridOptions<Row> {
    const identify = this.getRowNodeId;
    return {
      ...this.gridOptions,
      columnDefs: [...this.columnDefs],
      defaultColDef: this.defaultColDef,
      rowHeight: this.rowHeight,
      enableRtl: this.enableRtl,
      components: this.frameworkComponents,
      ...(identify && { getRowId: ({ data }: GetRowIdParams<Row>) => identify(data) }),
    };
  }
}
