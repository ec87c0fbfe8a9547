import { Directionality } from '@angular/cdk/bidi';
import {
  Component,
  DestroyRef,
  ElementRef,
  EventEmitter,
  Injector,
  OnChanges,
  SimpleChanges,
  computed,
  effect,
  inject,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { AgGridAngular } from 'ag-grid-angular';
import {
  CellContextMenuEvent,
  ColDef,
  ColGroupDef,
  Column,
  ColumnState,
  GridApi,
  GridReadyEvent,
  IRowNode,
} from 'ag-grid-community';
import { CentralizedConfigDataService } from '@app/core/navigation/centralized-config-data.service';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { FrameBatch } from '@app/core/live/frame-batch';
import { injectTexts } from '@app/core/localization/inject-texts';
import { LocalizationService } from '@app/core/localization/localization.service';
import { LoggerService } from '@app/core/logging/logger.service';
import { FRAMES } from '@app/core/platform/browser';
import { PageClock } from '@app/stores/market-data/price-helper/page-clock.service';
import { DataStateComponent } from '@app/widget-framework/data-state/data-state.component';
import { HostWidgetDirective } from '../widget/host-widget.directive';
import { creationOptions } from './creation-options';
import { listenToControl } from './control-events';
import { dropColumns } from './drop-columns';
import { fillWidth, fitNumbers } from './fill-width';
import { GridColumn, describedColumn } from './grid-column';
import { ColumnSort, GridInputs, listRowHeight } from './grid-inputs';
import { gridName } from './grid-name';
import { gridModules } from './grid-modules';
import { BaseGrid, GridContext } from './grid-owner';
import { gridTheme } from './grid-theme';
import { GridMenuComponent } from './menu/grid-menu.component';
import { NumberWidths } from './number-widths';
import { pinColumns } from './pin-columns';
import { Texts, prepareColumns, withAllLines } from './prepare-columns';
import { RequestRows, infiniteRows } from './rows/infinite-rows';
import { keepRow } from './rows/keep-row';
import { askForMenuOnLongPress } from './rows/long-press';
import { listenToPans } from './rows/pan-gesture';
import { putInReadingOrder, putStartFirst } from './rows/reading-order';
import { RowCursor } from './rows/row-cursor';
import { groupOf, rowOf } from './rows/row-group';
import { RowGrouping } from './rows/row-grouping';
import { RowIdentity } from './rows/row-identity';
import { RowRefresh } from './rows/row-refresh';
import { RowSwipes } from './rows/row-swipes';
import { withoutSliding } from './without-sliding';

/** Inputs that the control takes only when it is made. */
const FIXED_INPUTS = [
  'enableRtl',
  'frameworkComponents',
  'getRowNodeId',
  'icons',
  'loadingOverlayComponent',
  'localeText',
  'noRowsOverlayComponent',
  'pagination',
  'rowModelType',
] as const;
const COLUMN_INPUTS = [
  'columnDefs',
  'autoGroupColumnDef',
  'defaultColDef',
  'groupIncludeFooter',
  'groupIncludeTotalFooter',
  'showOpenedGroup',
] as const;

/**
 * The grid of every list:
 * `<app-grid [columnDefs]="columns" [rowData]="rows()" [gridOptions]="{ context: { componentParent: this } }" />`.
 */
@Component({
  selector: 'app-grid',
  imports: [AgGridAngular, DataStateComponent, GridMenuComponent],
  templateUrl: './grid.component.html',
  styleUrl: './grid.component.scss',
  host: {
    '[style.height]': 'height',
    '[style.--grid-row-height.px]': 'ownRowHeight',
    '[class.extended-header]': 'extendedHeader',
    '[class.has-swipes]': 'swipperButtonsConfigArray.length',
    '[class.marks-cursor]': 'hasCursor',
  },
})
export class GridComponent<Row = unknown> extends GridInputs<Row> implements OnChanges, BaseGrid {
  readonly injector = inject(Injector);
  private readonly texts = injectTexts();
  private readonly localization = inject(LocalizationService);
  private readonly directionality = inject(Directionality);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly logger = inject(LoggerService);
  private readonly frame = inject(CentralizedConfigDataService);
  private readonly pageClock = inject(PageClock);
  private readonly host = inject(HostWidgetDirective, { optional: true });
  private readonly menu = viewChild.required(GridMenuComponent);

  private readonly device = inject(DeviceInformationService);

  protected readonly isPhone = this.device.isMobileDevice;
  /** A finger has none; a large screen that is zoomed looks like a phone's and has. */
  protected readonly hasCursor = !this.isPhone || !!globalThis.matchMedia?.('(any-hover: hover)').matches;
  readonly internalEventEmitter = new EventEmitter<unknown>();
  readonly grouping = new RowGrouping<Row>();
  readonly identity = new RowIdentity<Row>(() => this.getRowNodeId);
  /** The control's own interface; undefined until the grid is ready. */
  api: GridApi<Row> | undefined;

  protected readonly theme = gridTheme;
  protected readonly modules = gridModules;
  readonly isFilled = signal(false);
  protected readonly hasRows = signal(false);
  /** A new control for another language or direction: it takes texts and sides only when it is made. */
  protected readonly creation = computed(() => {
    this.version();
    this.directionality.valueSignal();
    const texts = this.localization.language;
    return { number: ++this.creations, options: untracked(() => creationOptions(this, texts)) };
  });

  private readonly version = signal(0);
  private creations = 0;
  private readonly refresh = new RowRefresh<Row>(this, inject(FRAMES));
  private readonly swipes = new RowSwipes<Row>(this, this.element, swipe => {
    this.rowSwipped.emit(swipe);
  });
  readonly cursor = new RowCursor<Row>(
    this.element,
    () => this.api,
    this.frame,
    row => this.getFormerRowId?.(row),
    (row, columnId) => this.context().componentParent?.symbolOfCell?.(row, columnId),
  );
  private readonly numbers = new NumberWidths(() => {
    this.onNumbersGrown();
  });
  private resizing: ReturnType<typeof setTimeout> | undefined;
  private rowDataToAdd: readonly Row[] | undefined;
  private sortModelToAdd: readonly ColumnSort[] | null | undefined;
  private columnStateToAdd: readonly ColumnState[] | undefined;

  constructor() {
    super();
    const listening = new AbortController();
    inject(DestroyRef).onDestroy(() => {
      listening.abort();
      this.refresh.stop();
      clearTimeout(this.resizing);
    });
    effect(() => {
      if (this.pageClock.day()) untracked(() => this.api?.refreshCells({ force: true }));
    });
    inject(FrameBatch)
      .flushed.pipe(takeUntilDestroyed())
      .subscribe(changed => {
        if (this.refreshGridWithTimer && this.api) this.refresh.addRows(changed);
      });
    askForMenuOnLongPress(this.element, listening.signal);
    this.cursor.listen(listening.signal);
    effect(() => {
      if (this.frame.symbolOfKeys) untracked(() => this.cursor.follow());
    });
    listenToPans(this.element, listening.signal, event => {
      if (this.swipperButtonsConfigArray.length) this.swipes.follow(event);
    });
  }

  /** The same as `api`: widths, order and visibility of columns are in it. */
  get columnApi(): GridApi<Row> | undefined {
    return this.api;
  }

  get noRowsText(): string | undefined {
    const { localeText = this.gridOptions.localeText } = this;
    return this.emptyText || localeText?.['noRowsToShow'];
  }

  get isRtl(): boolean {
    return this.enableRtl ?? this.directionality.valueSignal() === 'rtl';
  }

  get isInfinite(): boolean {
    return this.rowModelType === 'infinite' || (this.pagination && !!this.requestRows);
  }

  get canRetry(): boolean {
    return this.isInfinite || this.retry.observed;
  }

  get focusedElement(): HTMLElement | null {
    return this.element.querySelector<HTMLElement>('.ag-cell:focus-within');
  }

  ngOnChanges(changes: SimpleChanges<GridInputs<Row>>): void {
    this.context().baseGridComponent = this;
    if (changes.masterDataUpdated) this.internalEventEmitter.emit(this.masterDataUpdated);
    if (changes.columnState && !this.api) this.columnStateToAdd = this.columnState;
    if (COLUMN_INPUTS.some(name => changes[name])) this.setColumnDefs(this.columnDefs);
    if (changes.rowData && this.rowData) this.setRowData(this.rowData);
    if (FIXED_INPUTS.some(name => changes[name]) || (changes.rowHeight && !this.api)) this.makeAnew();
    if (!this.api) return;

    if (changes.rowHeight) this.api.setGridOption('rowHeight', this.scaledRowHeight);
    if (changes.autoWidth) this.updateGridSize();
    if (changes.swipperButtonsConfigArray) {
      this.swipes.removeContainers();
      this.swipes.addContainers();
    }
  }

  setRowData(rows: readonly Row[]): void {
    const { api } = this;
    if (!api) {
      this.rowDataToAdd = rows;
      return;
    }
    const arranged = this.grouping.arrange(rows);
    const element = this.focusedElement;
    this.identity.follow(arranged);
    keepRow(
      { api, element },
      () => {
        api.setGridOption('rowData', arranged);
      },
      row => !!row && arranged.includes(row),
    );
    if (this.getFormerRowId) this.cursor.follow(!!element);
    if (this.groupIncludeTotalFooter) {
      api.setGridOption('pinnedBottomRowData', rows.length ? [this.grouping.total(rows)] : []);
    }
  }

  setColumnDefs(columns: readonly GridColumn<Row>[]): void {
    this.columnDefs = columns;
    const { groupDefaultExpanded } = this.gridOptions;
    this.grouping.configure({
      columns,
      withFooters: this.groupIncludeFooter,
      startsOpen: groupDefaultExpanded === undefined ? this.showOpenedGroup : groupDefaultExpanded !== 0,
    });
    if (!this.api) {
      this.makeAnew();
      return;
    }
    this.api.setGridOption('columnDefs', this.controlColumns());
    if (!this.isInfinite) this.setRowData(this.rows());
  }

  /** Adds rows, at a position if one is given, or removes them. */
  updateRows(rows: readonly Row[], remove = false, addIndex?: number): void {
    const { api } = this;
    if (api && !this.grouping.active && !this.groupIncludeTotalFooter) {
      keepRow(
        { api, element: this.focusedElement },
        () => {
          api.applyTransaction(remove ? { remove: [...rows] } : { add: [...rows], addIndex });
        },
        row => !!row && !(remove && rows.includes(row)),
      );
      return;
    }
    const present = this.rows();
    if (remove) this.setRowData(present.filter(row => !rows.includes(row)));
    else this.setRowData(present.toSpliced(addIndex ?? present.length, 0, ...rows));
  }

  /** Sorts by these columns alone; null sorts by none. */
  setSortModel(model: readonly ColumnSort[] | null): void {
    if (!this.api) {
      this.sortModelToAdd = model;
      return;
    }
    const state = (model ?? []).map((column, sortIndex) => ({ ...column, sortIndex }));
    this.api.applyColumnState({ state, defaultState: { sort: null } });
  }

  /** Redraws the rows of a symbol soon; `key` is their `exgStock`. */
  refreshGrid(key: string): void {
    this.refresh.addKey(key);
  }

  tryAgain(): void {
    if (this.isInfinite) this.api?.purgeInfiniteCache();
    this.retry.emit();
  }

  hasColumnMenu(column: Column): boolean {
    const { menuTabs, suppressHeaderMenuButton } = { ...this.defaultColDef, ...describedColumn(column) };
    return !this.suppressColumnMenu && !suppressHeaderMenuButton && menuTabs?.length !== 0;
  }

  openColumnMenu(column: Column, header: Element): void {
    const { api } = this;
    if (api) this.menu().openForColumn({ api, column, context: this.context() }, this.grouping, header);
  }

  openCellMenu(event: CellContextMenuEvent): void {
    const owner = this.context().componentParent;
    if (owner && !this.gridOptions.suppressContextMenu) this.menu().openForCell(owner, event);
  }

  /** Opens or closes the group that a row stands for. */
  toggleGroup(node: IRowNode<Row>): void {
    const group = groupOf(node);
    if (group?.kind !== 'head' || !this.api) return;
    this.grouping.toggle(group.key);
    this.api.onFilterChanged();
    this.api.redrawRows({ rowNodes: [node] });
  }

  /** The control's columns, in the active language. */
  controlColumns(texts: Texts = this.texts): (ColDef<Row> | ColGroupDef<Row>)[] {
    const { autoGroupColumnDef: groupColumn, grouping, isRtl } = this;
    const canWrap = this.isPhone && !this.isInfinite;
    const finish = (column: ColDef<Row>) => this.numbers.watch(canWrap ? withAllLines(column) : column);
    return prepareColumns(this.columnDefs, { groupColumn, grouping, texts, isRtl, finish });
  }

  /** Asks the owner for blocks of rows; says that one is awaited, or what went wrong with it until another has come. */
  rowSource(): ReturnType<typeof infiniteRows> | undefined {
    const log = (message: string): void => {
      this.logger.logInfo(message, 'GridComponent');
    };
    const answered = (error?: unknown): void => {
      const reason = this.texts.ROWS_NOT_LOADED;
      this.state = error === undefined ? 'there' : { kind: 'refused', reason };
      this.countRows();
    };
    const { requestRows } = this;
    const ask: RequestRows<Row> | undefined =
      requestRows &&
      ((...block) => {
        this.state = 'awaited';
        return requestRows(...block);
      });
    return ask && infiniteRows(ask, log, answered);
  }

  /** Called for every set of rows that comes on screen. */
  onViewportChanged(): void {
    this.swipes.addContainers();
    this.cursor.onRows();
    this.countRows();
    putStartFirst(this.element);
    // Only there rows may say whether they are open.
    if (this.grouping.active) this.element.querySelector('[role=grid]')?.setAttribute('role', 'treegrid');
  }

  /** Rows have come, or the customer has sorted them. */
  onRowsArranged(): void {
    putInReadingOrder(this.element);
  }

  /** Drops the columns for which there is no room, and lets the others grow into what is free. */
  updateGridSize(): void {
    const { api } = this;
    if (!api) return;
    withoutSliding(api, () => {
      const { clientWidth } = this.element;
      if (this.measureTexts()) {
        api.setGridOption('rowHeight', this.scaledRowHeight);
        // The rows of a block that is still on its way would keep their former height.
        if (this.isInfinite) api.purgeInfiniteCache();
      }
      if (clientWidth) dropColumns(api, clientWidth, this.numbers); // none while its page is hidden
      if (this.autoWidth) fillWidth(api, this.numbers, clientWidth);
      else fitNumbers(api, this.numbers);
      if (clientWidth) pinColumns(api, clientWidth, this.isRtl);
    });
    putStartFirst(this.element);
  }

  protected onReady({ api }: GridReadyEvent<Row>): void {
    this.api = api;
    listenToControl(api, this);
    api.setGridAriaProperty('label', gridName(this.host, this.texts));
    const { columnStateToAdd } = this;
    if (columnStateToAdd) {
      withoutSliding(api, () => api.applyColumnState({ state: [...columnStateToAdd], applyOrder: true }));
    }
    if (this.sortModelToAdd !== undefined) this.setSortModel(this.sortModelToAdd);
    if (!this.isInfinite) this.setRowData(this.rowDataToAdd ?? []); // made with none, it would say that there are none
    this.columnStateToAdd = this.sortModelToAdd = this.rowDataToAdd = undefined;
    this.isFilled.set(true);
    api.addEventListener('gridPreDestroyed', () => {
      this.handOver(api);
    });
    this.updateGridSize(); // a grid without rows is told of no first ones
    this.countRows();
    this.afterGridReady.emit(this.isInfinite ? 'infinite' : 'clientSide');
  }

  /** An awaited block counts as a row: what becomes of it is told beside it. */
  private countRows(): void {
    this.hasRows.set(!!this.api?.getDisplayedRowCount());
  }

  /** Where the device writes larger texts, rows are higher too; true when that has changed. */
  private measureTexts(): boolean {
    const { scale } = this.numbers;
    this.numbers.measure(this.element);
    if (this.numbers.scale === scale) return false;
    this.element.style.setProperty('--text-scale', String(this.numbers.scale));
    return true;
  }

  /** As its owner says, but under the finger of a tablet no row is lower than on a phone. */
  get ownRowHeight(): number {
    const rowHeight = this.rowHeight ?? this.gridOptions.rowHeight ?? listRowHeight(this.isPhone);
    return this.device.isTabletDevice ? Math.max(rowHeight, listRowHeight(true)) : rowHeight;
  }

  /** A control that asks for blocks does so at once: were its rows to grow afterwards, it would have to ask again. */
  get firstRowHeight(): number {
    if (this.isInfinite) this.measureTexts();
    return this.scaledRowHeight;
  }

  private get scaledRowHeight(): number {
    return Math.round(this.ownRowHeight * this.numbers.scale);
  }

  /** Once for all that is being written at the moment. */
  private onNumbersGrown(): void {
    clearTimeout(this.resizing);
    this.resizing = setTimeout(() => {
      this.updateGridSize();
    });
  }

  /** Also while a control is on its way that was made of what no longer holds. */
  private makeAnew(): void {
    if (this.creations) this.version.update(version => version + 1);
  }

  /** The next control, in another language, goes on where this one ends. */
  private handOver(api: GridApi<Row>): void {
    this.rowDataToAdd = this.rows();
    this.columnStateToAdd = api.getColumnState();
    this.api = undefined;
    this.isFilled.set(false);
  }

  private rows(): readonly Row[] {
    if (!this.api) return this.rowDataToAdd ?? [];
    const rows: Row[] = [];
    this.api.forEachNode(node => {
      const row = rowOf(node);
      if (row) rows.push(row);
    });
    return rows;
  }

  private context(): GridContext {
    return (this.gridOptions.context ??= {});
  }
}
