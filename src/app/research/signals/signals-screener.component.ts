/*
 * Lists the signals in a grid that fetches its rows in blocks through the store, or shows a data
 * state while there is no covered market. The query, the column state and the opened row live in
 * the store, which outlasts this component, so a list that is built anew can return to where it
 * was. A new query makes the grid ask again.
 */
import { Component, effect, inject, untracked, viewChild } from '@angular/core';
import { RowClickedEvent } from 'ag-grid-community';
import { DataStateComponent } from '@app/widget-framework/data-state/data-state.component';
import { retryWithLine } from '@app/widget-framework/data-state/retry-with-line';
import { OwnerOptions } from '@app/widget-framework/grid/grid-inputs';
import { GridComponent } from '@app/widget-framework/grid/grid.component';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';
import {
  DefaultSignalMobileCellRendererComponent,
  PriceDirectionSignalMobileCellRendererComponent,
} from './signal-cells.component';
import { mobileSignalColumns, signalColumns } from './signal-columns';
import { SignalRow } from './signal-row';
import { SIGNALS_PER_BLOCK, SignalsScreenerDataStore } from './signals-screener-data-store';

/** The trading signals of the customer's markets; the service sorts them and gives them block by block. */
@Component({
  selector: 'app-signals-screener',
  imports: [DataStateComponent, GridComponent, WIDGET_FRAME],
  template: `
    <widget-holder>
      <widget-body>
        @if (store.applicableExchanges().length) {
          <app-grid
            rowModelType="infinite"
            [columnDefs]="columns"
            [columnState]="store.columnState"
            [cacheBlockSize]="blockSize"
            [requestRows]="store.requestRows"
            [getRowNodeId]="keyOf"
            [gridOptions]="gridOptions"
            [frameworkComponents]="cells"
            [rowHeight]="isMobileDevice ? 48 : 26"
            [suppressColumnMenu]="true"
            [emptyText]="texts.NO_SIGNALS_FOUND"
            (afterGridReady)="returnToPlace()"
            (columnStateChange)="store.columnState = $event"
            (rowClicked)="openDetails($event)"
          />
        } @else {
          <app-data-state
            [state]="store.state()"
            [message]="texts.NO_SIGNAL_MARKETS"
            (retry)="store.loadInitialData()"
          />
        }
      </widget-body>
    </widget-holder>
  `,
})
export class SignalsScreenerComponent extends BaseWidgetComponent {
  protected readonly store = inject(SignalsScreenerDataStore);
  private readonly grid = viewChild<GridComponent<SignalRow>>(GridComponent);

  protected readonly columns = this.isMobileDevice ? mobileSignalColumns : signalColumns;
  protected readonly blockSize = SIGNALS_PER_BLOCK;
  protected readonly cells = {
    signalLines: DefaultSignalMobileCellRendererComponent,
    signalPrice: PriceDirectionSignalMobileCellRendererComponent,
  };
  protected readonly gridOptions: OwnerOptions<SignalRow> = { context: { componentParent: this } };
  /**
   * The id of the signal names its row, so the grid can tell rows apart without regard to their
   * index.
   */
  protected readonly keyOf = ({ _id }: SignalRow) => _id;

  constructor() {
    super();
    // An effect also runs once at the start, when nothing has changed. With the query remembered
    // here that first run does nothing, and the grid doesn't ask twice. Queries are compared by
    // identity, so a change has to set a new object.
    let shown = this.store.filterQuery();
    effect(() => {
      const query = this.store.filterQuery();
      // Untracked, so that the effect depends on the query alone and not on the grid appearing or
      // on what tryAgain reads.
      if (query !== shown) untracked(() => this.grid()?.tryAgain());
      shown = query;
    });
    retryWithLine(
      () => (this.hasFailed() ? 'failed' : 'there'),
      () => {
        // There is a grid only with covered markets. Without one it is the search for the markets
        // that has to be repeated.
        if (this.grid()) this.grid()?.tryAgain();
        else void this.store.loadInitialData();
      },
    );
  }

  protected override onInit(): void {
    // Once the markets are known this returns without touching the store, so the filter of a
    // former visit stays.
    void this.store.loadInitialData();
  }

  /** A phone has kept the list with its place. */
  protected override onViewAppear(): void {
    // An api at this point means that the grid still stands where it was. The noted row is
    // dropped, or a grid built later would jump to it.
    if (this.grid()?.api) this.store.openedRow = undefined;
  }

  /** The way back from a signal leads to where it stands. */
  protected returnToPlace(): void {
    const { openedRow } = this.store;
    const api = this.grid()?.api;
    const [column] = api?.getAllDisplayedColumns() ?? [];
    // Used up before the checks, so that the jump happens once at most.
    this.store.openedRow = undefined;
    if (openedRow === undefined || !api || !column) return;
    // The new grid has not loaded that far yet, and it can't scroll to an index beyond its row
    // count. For row 120 the count becomes 170; false says that this is not the final number,
    // which the answers settle.
    api.setRowCount(openedRow + SIGNALS_PER_BLOCK, false);
    api.ensureIndexVisible(openedRow, 'middle');
    api.setFocusedCell(openedRow, column);
  }

  protected openDetails({ data: signal, rowIndex }: RowClickedEvent<SignalRow>): void {
    if (!signal) return; // its block is on its way
    this.store.openedRow = rowIndex ?? undefined;
    const { _id: id, exchange: EXG, symbol: SYM } = signal;
    void this.navigationService.navigateToChildView('signalDetails', { EXG, SYM, id });
  }

  private hasFailed(): boolean {
    // The grid's own state comes first, as it knows about the blocks; the store's state tells only
    // about the markets. A refusal comes as an object and counts as a failure too.
    const state = this.grid()?.state ?? this.store.state();
    return state === 'failed' || (typeof state === 'object' && state.kind === 'refused');
  }
}
