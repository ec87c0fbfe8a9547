/*
 * Shows one watchlist as a grid or as tiles and turns what the customer does there into changes of
 * the list or of its look. Signals carry the state: the list, the picking of rows and the ordering
 * of rows decide the columns, and effects that run after rendering bring the grid's selection and
 * scroll position in line. Picking and ordering exclude each other, since both change what a touch
 * on a row means. The grid is absent while tiles are shown, so its api is looked up at each use
 * and may be undefined.
 */
import { Component, afterRenderEffect, computed, inject, signal, viewChild } from '@angular/core';
import { symbolKey } from '@protocol/price/symbol-key';
import { CellContextMenuEvent, IRowNode, RowClickedEvent, SelectionChangedEvent } from 'ag-grid-community';
import { WidgetTypes } from '@app/config/views/widget-types';
import { GridDisplayMode } from '@app/constants/grids';
import { InstrumentTypeKey } from '@app/constants/instruments';
import { WatchlistSettingsOptions } from '@app/constants/watchlist-settings-options';
import { ALL_BONDS, WatchlistColumn, WatchlistKind } from '@app/constants/watchlists';
import { Layers } from '@app/core/navigation/layers.service';
import { Preferences } from '@app/core/preferences/preferences';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { WatchedBonds } from '@app/stores/store-lists/watched-bonds';
import { SymbolSearch } from '@app/widget-framework/component-util/symbol-search.service';
import { DataStateComponent } from '@app/widget-framework/data-state/data-state.component';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';
import { SelectFieldComponent } from '@app/widget-framework/shared-controls/select-field.component';
import { DataState } from '@app/widget-framework/data-state/data-state';
import { givesWay } from '@app/widget-framework/grid/drop-columns';
import { GridColumn } from '@app/widget-framework/grid/grid-column';
import { ColumnSort } from '@app/widget-framework/grid/grid-inputs';
import { ColumnDragEvent, ContextMenuItem } from '@app/widget-framework/grid/grid-owner';
import { GridComponent } from '@app/widget-framework/grid/grid.component';
import { WidgetSymbolSearchComponent } from '@app/widget-framework/symbol-search-field/widget-symbol-search.component';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';
import { AreaBar } from '@app/widget-framework/workspace/area-bar';
import { swipeButtons } from '../actions/swipe-buttons';
import { watchlistColumns } from '../look/watchlist-columns';
import { sameColumns, columnsAsSeen } from '../look/shown-columns';
import { isUprightPhone } from '../look/upright-phone';
import { TileWallComponent } from '../tiles/tile-wall.component';
import { FilterFieldComponent } from './filter-field.component';
import { ListChoiceComponent } from './list-choice.component';
import { ListTabsComponent } from './list-tabs.component';
import { RowPicking } from './row-picking';
import { WatchlistComponent } from './watchlist.component';

const ROW_HEIGHT = 25;
const TWO_LINES_HEIGHT = 51;
/** Under a finger. */
const PHONE_ROW_HEIGHT = 42;
/** Stored by the settings of the watchlists. */
const TABS = '1';
const BONDS: readonly InstrumentTypeKey[] = [InstrumentTypeKey.FixedIncome, InstrumentTypeKey.MoneyMarket];

/**
 * The overrides must follow the spread, or the classic definition could hide the column again or
 * give it a header text.
 */
const checkColumn: GridColumn<StockEntity> = {
  ...watchlistColumns.classic.columnDefs.checkbox,
  hide: false,
  headerName: '',
  cellRenderer: 'check',
};
/**
 * Returns a changed copy for the symbol column and the same object for the others, so the
 * definitions handed in stay without a handle.
 */
const withHandle = (column: GridColumn<StockEntity>): GridColumn<StockEntity> =>
  column.id === String(WatchlistColumn.Symbol) ? { ...column, rowDrag: true } : column;

/** A watchlist as the workstation shows it. */
@Component({
  selector: 'app-watchlist-page',
  imports: [
    DataStateComponent,
    SelectFieldComponent,
    TileWallComponent,
    FilterFieldComponent,
    GridComponent,
    IconButtonComponent,
    ListChoiceComponent,
    ListTabsComponent,
    WIDGET_FRAME,
    WidgetSymbolSearchComponent,
  ],
  templateUrl: './watchlist-page.component.html',
  styles: `
    :host {
      container-type: inline-size;
    }
    /* beside its tab a list without search and filters has nothing to offer */
    widget-header:not(:has(> :not(.grow))) {
      display: none;
    }
    .tile-sort {
      flex: none;
      width: 120px;
    }
    /* the preferences have them too */
    @container (max-width: 520px) {
      .gives-way {
        display: none;
      }
    }
  `,
})
export class WatchlistPageComponent extends WatchlistComponent {
  static readonly areaBar: AreaBar = {
    functions: [{ name: 'WatchlistSettings', icon: 'uni-preferences', label: 'WATCHLIST_PREFERENCES' }],
  };
  static readonly gridColumnDefinitions = watchlistColumns;

  private readonly symbolSearch = inject(SymbolSearch);
  private readonly watchedBonds = inject(WatchedBonds);

  /**
   * Has the same form as the key that markShownSymbol passes to getRowNode, for example GLF~1. If
   * one of the two changes, the row of the shown symbol is no longer found.
   */
  protected readonly rowKey = ({ exgStock }: StockEntity): string => exgStock;
  /**
   * Several rows can be selected on touch devices because RowPicking uses the grid's selection.
   * Selection by click is off, as onRowClicked and markShownSymbol set it themselves and a click
   * would otherwise interfere.
   */
  protected readonly gridOptions = {
    context: { componentParent: this },
    rowDragManaged: true,
    rowSelection: {
      mode: this.isTouchDevice ? ('multiRow' as const) : ('singleRow' as const),
      checkboxes: false,
      headerCheckbox: false,
      enableClickSelection: false,
    },
    onSelectionChanged: ({ api }: SelectionChangedEvent<StockEntity>) => {
      // This runs for the mark of the shown symbol too, so the count tells the number of picked
      // rows just while picking is on.
      this.picking.count.set(api.getSelectedNodes().length);
    },
  };
  /** What may be searched for: lists of bonds take bonds, the others everything, as from the menu of a row. */
  protected readonly searchedTypes = computed(() => {
    const isForBonds = !!this.list()?.isForBonds;
    return Object.values(InstrumentTypeKey).filter(type => !isForBonds || BONDS.includes(type));
  });
  protected readonly searchedExchanges = computed(() => {
    const { searchableExchangeList, fixedIncomeExchangeList } = this.userState;
    const isForBonds = !!this.list()?.isForBonds;
    return searchableExchangeList.filter(code => !isForBonds || fixedIncomeExchangeList.includes(code));
  });

  protected readonly isOwnList = computed(() => this.list()?.type === WatchlistKind.Custom);
  /**
   * Picking goes before ordering: with both on, the check column appears and the handles do not.
   * The equality keeps the former array when sameColumns finds no difference, so dependents such
   * as the effect for added columns do not run again for nothing.
   */
  protected readonly columns = computed(
    () => {
      const list = this.list();
      const columns = list ? columnsAsSeen(list, isUprightPhone(this.deviceInformationService)) : [];
      if (this.picking.isOn()) return [checkColumn, ...columns];
      return this.showRowDragSaveBtn() ? columns.map(withHandle) : columns;
    },
    { equal: sameColumns },
  );
  protected readonly emptyText = computed(() =>
    this.isOwnList() ? this.texts.WATCHLIST_IS_EMPTY : this.texts.NO_DATA_AVAILABLE,
  );

  /**
   * No swipe buttons while picking, when a touch on a row is meant to tick it.
   */
  protected readonly swipperButtonConfig = computed(() =>
    this.isMobileDevice && !this.picking.isOn() ? swipeButtons(this.isOwnList(), this.texts) : [],
  );

  /** The list whose rows the customer is putting into another order. */
  private readonly orderedList = signal<string | undefined>(undefined);
  /**
   * Holds an id instead of a flag, so handles belong to one list: with "2" being ordered, a switch
   * to "1" hides them without any reset.
   */
  protected readonly showRowDragSaveBtn = computed(() => this.orderedList() === this.selectedWatchList);
  protected readonly modes = GridDisplayMode;
  protected readonly tileSorts = computed(() =>
    WatchlistSettingsOptions.sortTypes.map(({ id, lanKey }) => ({ value: id, viewValue: this.texts[lanKey] })),
  );
  protected readonly shownKey = computed(() => (this.exgStock ? symbolKey(...this.exgStock) : ''));
  /** Not there while the list is seen as tiles. */
  private readonly grid = viewChild<GridComponent<StockEntity>>(GridComponent);
  /**
   * Both arguments are looked up late. The selected list changes during the life of this object,
   * and a return from tiles brings another grid with another api.
   */
  protected readonly picking = new RowPicking(
    computed(() => this.selectedWatchList),
    () => this.grid()?.api,
  );
  /** Not while rows are being put in order: a finger rests on each before it moves. */
  protected readonly canPick = computed(
    () =>
      this.isTouchDevice && this.isOwnList() && this.viewMode() !== GridDisplayMode.Tiles && !this.showRowDragSaveBtn(),
  );
  /**
   * A count instead of a flag, because a grid is made anew after each visit to the tiles and the
   * effect that marks the symbol has to run for each of them.
   */
  private readonly gridsMade = signal(0);
  /**
   * Key of the symbol marked last; as long as it stays the same, the grid is not scrolled to it
   * again.
   */
  private markedSymbol = '';
  private former: { readonly list: string; readonly ids: ReadonlySet<unknown> } | undefined;

  constructor() {
    super();
    this.settingsIcon = this.isMobileDevice || !this.enableFaceLift; // in the header of these frames
    // The first two reads serve as dependencies and their values are dropped. Without them a new
    // grid or new rows would stay unmarked until the symbol changed. Marking waits for the
    // rendering, as the row must be in the grid before it can be found.
    afterRenderEffect(() => {
      this.gridsMade();
      this.rowData();
      // Marking clears the rest of the selection and would wipe out the picked rows. The end of
      // picking changes isOn, which runs this again and restores the mark.
      if (!this.picking.isOn()) this.markShownSymbol();
    });
    inject(Layers).follow(this.picking.isOn, () => {
      this.picking.stop();
    });
    // Kept apart from the marking, so that new prices or rows do not lead to another comparison of
    // columns.
    afterRenderEffect(() => {
      this.showAddedColumns(this.selectedWatchList, this.columns());
    });
  }

  /**
   * Phones get 42 in each mode. Tablets get 42 too, except in LazyMode, where the two lines need
   * 51. Elsewhere it is 51 in LazyMode and 25 otherwise.
   */
  protected get rowHeight(): number {
    const hasTwoLines = this.viewMode() === GridDisplayMode.LazyMode;
    if (this.isMobileDevice || (this.isTabletDevice && !hasTwoLines)) return PHONE_ROW_HEIGHT;
    return hasTwoLines ? TWO_LINES_HEIGHT : ROW_HEIGHT;
  }

  /** Phones show the lists side by side instead of in a menu. */
  protected get enableMobileTabView(): boolean {
    // Called for its dependency alone: a changed preference has to make readers of this getter
    // look again.
    this.preferencesService.revision();
    return this.isMobileDevice && this.preferencesService.getPrefAsString(Preferences.MobileWlDisplayMode) === TABS;
  }

  /** Until the exchanges of the customer are known, no list can say what it holds. */
  protected get rowsState(): DataState {
    if (this.userState.exchangeList.length === 0) return 'awaited';
    return this.selectedWatchList === ALL_BONDS ? this.watchedBonds.lists.stateOf('all') : 'there';
  }

  /** Only the list of all bonds can fail. */
  protected askAgain(): void {
    this.watchedBonds.lists.get('all');
  }

  protected onGridReady(): void {
    this.gridsMade.update(count => count + 1);
  }

  /** A finger that rests on a row. */
  override contextMenu(event: CellContextMenuEvent): readonly ContextMenuItem[] {
    // A second long press must not start picking again, since start clears the selection and the
    // rows picked so far would be lost.
    if (this.canPick() && !this.picking.isOn()) this.picking.start(event.node as IRowNode<StockEntity>);
    return super.contextMenu(event);
  }

  protected removePicked(): void {
    // Read the rows before stopping: picked() answers with an empty array as soon as picking is
    // off, and nothing would be removed.
    const rows = this.picking.picked();
    this.picking.stop();
    this.removeSymbol(...rows);
  }

  protected onRowClicked({ data, node }: RowClickedEvent<StockEntity>): void {
    if (!data) return;
    // While picking, a tap ticks or unticks the row and the symbol on screen stays as it is.
    if (this.picking.isOn()) {
      node.setSelected(!node.isSelected());
      return;
    }
    // Set before the symbol changes, so that markShownSymbol takes it for a known one and does not
    // scroll the grid under the pointer.
    this.markedSymbol = data.exgStock; // is in view
    this.openRow(data);
  }

  protected openRow(row: StockEntity): void {
    this.choose(row);
    if (this.isTouchDevice) this.openRowView(WidgetTypes.DetailQuote, row); // there is no second widget that would follow
  }

  protected onSortChanged(sort: readonly ColumnSort[]): void {
    const list = this.list();
    // A real sort ends the ordering of rows. An empty one must not, because enableRowDragMenu
    // itself clears the sort just before it turns the handles on.
    if (sort.length) this.orderedList.set(undefined);
    if (list) this.looks.keepSort(list, sort);
  }

  /** Areas have a button for it in their bar, windows in their frame. */
  protected get canMaximise(): boolean {
    const isPage = this.isSingleWidget || !this.enableFaceLift;
    return isPage && !this.isMobileDevice && !this.hideMaximize && !this.dialogPlace.dialogRef;
  }

  maximiseWatchlist(): void {
    this.maximiseWidget({ isGridContainer: true });
  }

  /** Areas have a button for it in their bar. */
  override toggleSettings(): void {
    this.listWindows.openPreferences(this.outletId);
  }

  protected onSearchSymbol(): void {
    // Both are read once, at the opening, so the search keeps the limits of the list from which it
    // was started.
    const [exchangeList, relevantTCL] = [this.searchedExchanges(), this.searchedTypes()];
    const filters = { exchangeList, relevantTCL, hideAddToWLIcon: true };
    if (this.isMobileDevice) void this.symbolSearch.openOnPhone(filters, this.uniqueId);
    else {
      void this.symbolSearch.openDialog(undefined, filters, symbol => {
        this.onSymbolSearchSuccess(symbol);
      });
    }
  }

  /** Gives rows a handle to be dragged by. That needs the customer's own order, so no other sort. */
  enableRowDragMenu(): void {
    const list = this.list();
    if (!list) return;
    this.looks.keepSort(list, []);
    // Picking has to end here, as its check column would otherwise take precedence over the
    // handles in columns.
    this.picking.stop();
    this.orderedList.set(list.id);
  }

  protected onClickRowDragSave(): void {
    const rows: StockEntity[] = [];
    const api = this.grid()?.api;
    // Collects the rows in the order on screen. Rows that a filter hides are not among them, so
    // keepOrder receives just a part of the list.
    api?.forEachNodeAfterFilterAndSort(({ data }) => data && rows.push(data));
    const list = this.list();
    if (list) this.looks.keepOrder(list, rows);
    this.orderedList.set(undefined);
    const moved = api?.getFocusedCell(); // the button goes
    if (moved) api?.setFocusedCell(moved.rowIndex, moved.column);
  }

  /** The customer has moved a column or changed its width. */
  dragStopped({ api }: ColumnDragEvent): void {
    const list = this.list();
    // the other ways to see a list have columns of their own
    if (this.isMobileDevice || this.viewMode() !== GridDisplayMode.ClassicMode) return;
    // Hidden columns are left out unless givesWay accepts them. Without that exception, moving a
    // column in a narrow grid would also drop those from the kept set.
    const columns = api
      .getAllGridColumns()
      .filter(column => column.isVisible() || givesWay(column))
      .map(column => ({ id: column.getColId(), width: column.getActualWidth() }));
    if (list) this.looks.keepColumns(list, columns);
  }

  /** Columns that the customer has just added may stand beyond the edge. */
  private showAddedColumns(list: string, columns: readonly GridColumn<StockEntity>[]): void {
    const { former } = this;
    // Replaced at once, which is why the former value was taken first. Ids a, b followed by a, b,
    // c, d in the same list give d, the last new one. After a switch of lists, or on the first
    // run, nothing counts as added.
    this.former = { list, ids: new Set(columns.map(({ id }) => id)) };
    const added = former?.list === list ? columns.findLast(({ id }) => !former.ids.has(id)) : undefined;
    if (added?.id) this.grid()?.api?.ensureColumnVisible(String(added.id));
  }

  /** The row of the symbol that this list and all that is linked with it show; a new one is brought into view. */
  private markShownSymbol(): void {
    const api = this.grid()?.api;
    const key = this.shownKey();
    const node = api?.getRowNode(key);
    // The second argument clears other selected rows, which matters on touch devices, where
    // several can be selected.
    if (node) node.setSelected(true, true);
    else api?.deselectAll();
    // Scrolls for a new key alone; otherwise each change of the rows would pull the customer back
    // from where he has scrolled.
    if (node && key !== this.markedSymbol) api?.ensureNodeVisible(node);
    // Forgotten when the row is missing, so that the symbol is brought into view once it turns up
    // again.
    this.markedSymbol = node ? key : '';
  }
}
