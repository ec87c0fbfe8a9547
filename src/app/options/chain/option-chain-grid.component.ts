import { Component, computed, effect, inject, input, output, signal, viewChild } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { CellClickedEvent } from 'ag-grid-community';
import { debounceTime } from 'rxjs';
import { SymbolPair } from '@protocol/price/symbol-key';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { OptionChainRowEntity } from '@app/stores/market-data/quotes/option-chain-row-entity';
import { GridComponent } from '@app/widget-framework/grid/grid.component';
import { followSymbols } from '@app/widget-framework/widget/follow-symbol';
import { OptionChainState } from './option-chain-state';
import { columnsOf } from './chain-columns';
import { sliceForNearMoney } from './near-money';
import { rowsOf, strikeOf } from './strategy-rows';

/** Rows that are scrolled past are not asked for. */
const REST_MS = 150;
/** Before the table has told which rows are in view. */
const FIRST_ROWS = { first: 0, last: 24 };

/** One cell of a table, as the screen around it needs it. */
export interface ClickedCell {
  readonly row: OptionChainRowEntity;
  readonly column: string;
}

/** The strikes of one root symbol, as the chosen strategy needs them. Only contracts in view are live. */
@Component({
  selector: 'app-option-chain-grid',
  imports: [GridComponent],
  template: `
    <app-grid
      height="100%"
      [autoWidth]="true"
      [columnDefs]="columns()"
      [enableSorting]="false"
      [gridOptions]="gridOptions"
      [rowData]="rows()"
      [rowHeight]="rowHeight"
      [suppressColumnMenu]="true"
      (afterGridReady)="onReady()"
    />
  `,
  styles: ':host { display: block; min-height: 0; }',
})
export class OptionChainGridComponent {
  readonly state = input.required<OptionChainState>();
  readonly rowData = input.required<readonly OptionChainRowEntity[]>();
  readonly cellClicked = output<ClickedCell>();

  protected readonly rowHeight = inject(DeviceInformationService).isMobileDevice ? 40 : 25;
  protected readonly gridOptions = {
    onCellClicked: ({ column, data: row }: CellClickedEvent<OptionChainRowEntity>) => {
      if (row) this.cellClicked.emit({ row, column: column.getColId() });
    },
  };
  private readonly grid = viewChild<GridComponent<OptionChainRowEntity>>(GridComponent);
  private readonly range = signal(FIRST_ROWS);

  protected readonly columns = computed(() => {
    const { price, selectedStrategy, visibleColumns } = this.state();
    return columnsOf(selectedStrategy(), visibleColumns(), price);
  });
  private readonly strategyRows = computed(() => rowsOf(this.state().selectedStrategy(), this.rowData()));
  protected readonly rows = computed(() => {
    const { cutPrice, selectedStrike } = this.state();
    return sliceForNearMoney(this.strategyRows(), strikeOf, cutPrice(), selectedStrike());
  });
  private readonly restingRange = toSignal(toObservable(this.range).pipe(debounceTime(REST_MS)), {
    initialValue: FIRST_ROWS,
  });
  private readonly contracts = computed((): readonly SymbolPair[] => {
    const { first, last } = this.restingRange();
    const inView = this.rows().slice(first, last + 1);
    return inView.flatMap(({ callObject, putObject }) =>
      [callObject, putObject].filter(({ symbolCode }) => symbolCode).map(contract => pairOf(contract)),
    );
  });
  /** Strikes that the price has passed: with each one cells change their colour. */
  private readonly passed = computed(() => {
    const price = this.state().price() ?? 0;
    return this.rows().filter(row => strikeOf(row) < price).length;
  });

  constructor() {
    followSymbols(() => this.contracts());
    effect(() => {
      this.passed();
      this.grid()?.api?.refreshCells({ force: true });
    });
  }

  protected onReady(): void {
    this.grid()?.api?.addEventListener('viewportChanged', ({ firstRow: first, lastRow: last }) => {
      if (last >= first) this.range.set({ first, last });
    });
  }
}

function pairOf({ exchangeCode, symbolCode }: { exchangeCode: string; symbolCode: string }): SymbolPair {
  return [exchangeCode, symbolCode];
}
