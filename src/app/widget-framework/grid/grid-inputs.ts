import { Directive, EventEmitter, Input, Output, Type, signal } from '@angular/core';
import {
  BodyScrollEvent,
  CellContextMenuEvent,
  ColDef,
  ColumnState,
  DomLayoutType,
  GridOptions,
  IRowNode,
  RowClickedEvent,
  RowModelType,
  SortDirection,
} from 'ag-grid-community';
import { DataState } from '../data-state/data-state';
import { GridColumn } from './grid-column';
import { GridContext } from './grid-owner';
import { RequestRows } from './rows/infinite-rows';
import { RowSwipe, SwipeButton } from './rows/swipe-button';

export interface ColumnSort {
  readonly colId: string;
  readonly sort: SortDirection;
}

/** The control's options with the context that headers, cells and menus rely on. */
export type OwnerOptions<Row> = Omit<GridOptions<Row>, 'context'> & { context?: GridContext };

/** Of orders, holdings and the like: a finger needs more room. */
export function listRowHeight(isPhone: boolean): number {
  return isPhone ? 40 : 26;
}

/** What owners bind to a grid. All of it is optional. */
@Directive()
export abstract class GridInputs<Row> {
  /** The owner's own options; `context.componentParent` is the owner itself. */
  @Input() gridOptions: OwnerOptions<Row> = {};
  @Input() columnDefs: readonly GridColumn<Row>[] = [];
  @Input() rowData: readonly Row[] | null | undefined;
  @Input() defaultColDef: ColDef<Row> | undefined;
  /** Pixels; without it the `listRowHeight`. */
  @Input() rowHeight: number | undefined;
  /** Pixels. */
  @Input() headerRowHeight: number | undefined;
  /** A CSS length; without it the grid fills its place. */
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
  /** Groups stand in one column of their own, whatever is asked for. */
  @Input() groupDisplayType: string | undefined;
  @Input() groupIncludeFooter = false;
  @Input() groupIncludeTotalFooter = false;
  @Input() domLayout: DomLayoutType | undefined;
  @Input() animateRows = false;
  @Input() rowModelType: RowModelType = 'clientSide';
  /** Rows come block by block from `requestRows`. */
  @Input() pagination = false;
  @Input() paginationPageSize: number | undefined;
  /** Rows in a block. */
  @Input() cacheBlockSize: number | undefined;
  @Input() requestRows: RequestRows<Row> | undefined;
  /** The identity of a row; without it each row object is a row of its own. */
  @Input() getRowNodeId: ((row: Row) => string) | undefined;
  /** Identity of the row whose place this one has taken: who was there goes on here. */
  @Input() getFormerRowId: ((row: Row) => string | undefined) | undefined;
  @Input() isRowSelectable: ((node: IRowNode<Row>) => boolean) | undefined;
  @Input() suppressDragLeaveHidesColumns = true;
  @Input() suppressColumnMenu = false;
  @Input() localeText: Readonly<Record<string, string>> | undefined;
  /** Each change raises `internalEventEmitter`. */
  @Input() masterDataUpdated: unknown;
  /** Rows that are live entities redraw by themselves while this is on. */
  @Input() refreshGridWithTimer = true;
  /** Milliseconds between two refreshes of changed rows. */
  @Input() viewUpdateInterval = 250;
  @Input() swipperButtonsConfigArray: readonly SwipeButton[] = [];
  /** Columns grow to fill the grid; none gets narrower than it is described. */
  @Input() autoWidth = true;
  @Input() enableSorting = true;
  /** Groups start open, unless `groupDefaultExpanded` says otherwise. */
  @Input() showOpenedGroup = true;
  /** Widths, order, pins and sorting as the user left them, to be kept and given back. */
  @Input() columnState: readonly ColumnState[] | undefined;

  /** What has become of the rows that the owner has asked for. Older ones stay meanwhile. */
  @Input() get state(): DataState {
    return this.stateOfRows();
  }
  set state(state: DataState) {
    this.stateOfRows.set(state);
  }

  /** What an empty grid says. */
  @Input() get emptyText(): string {
    return this.textWithoutRows();
  }
  set emptyText(text: string) {
    this.textWithoutRows.set(text);
  }

  @Output() readonly afterGridReady = new EventEmitter<RowModelType>();
  @Output() readonly rowClicked = new EventEmitter<RowClickedEvent<Row>>();
  @Output() readonly sortChanged = new EventEmitter<ColumnSort[]>();
  @Output() readonly cellRightClicked = new EventEmitter<CellContextMenuEvent<Row>>();
  @Output() readonly bodyScroll = new EventEmitter<BodyScrollEvent<Row>>();
  @Output() readonly rowSwipped = new EventEmitter<RowSwipe<Row>>();
  @Output() readonly columnStateChange = new EventEmitter<ColumnState[]>();
  /** "Try again" was pressed. It is offered to those who listen. */
  @Output() readonly retry = new EventEmitter<void>();

  private readonly stateOfRows = signal<DataState>('there');
  private readonly textWithoutRows = signal('');
}
