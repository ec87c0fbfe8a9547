/*
 * Shows the strikes of one table as grid rows and turns a cell into a chosen contract or strategy.
 * Rows pass from the input through the strategy and then the cut around the price; the rows in
 * view, once scrolling rests, decide which contracts are followed. Clicks, the context menu and
 * the touch sheet share one check of the cell, and orders leave through rowSelected. The grid must
 * have reported itself ready before its viewport is listened to or scrolled.
 */
import {
  Component,
  afterRenderEffect,
  computed,
  effect,
  inject,
  input,
  output,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { CellClickedEvent, CellContextMenuEvent } from 'ag-grid-community';
import { debounceTime } from 'rxjs';
import { SymbolPair, symbolPair } from '@protocol/price/symbol-key';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { OptionChainRowEntity } from '@app/stores/market-data/quotes/option-chain-row-entity';
import { symbolName } from '@app/stores/market-data/quotes/symbol-name';
import { isKnownText } from '@app/stores/market-data/quotes/unset-values';
import { contractsIn } from '@app/stores/trading/options/strategy-legs';
import { ContextMenuItem, GridOwner, MenuEntry } from '@app/widget-framework/grid/grid-owner';
import { GridComponent } from '@app/widget-framework/grid/grid.component';
import { cellMenuEntries } from '@app/widget-framework/grid/menu/menu-entries';
import { OptionsSheet } from '@app/widget-framework/options-sheet/options-sheet.service';
import { followSymbols } from '@app/widget-framework/widget/follow-symbol';
import { columnsOf } from './chain-columns';
import { strategyOfCell } from './chosen-option';
import { ChosenItem, ChosenRow, ContractMenu, optionChainListMobile } from './contract-menu';
import { sliceForNearMoney } from './near-money';
import { OptionChainState } from './option-chain-state';
import { rowsOf, strikeOf } from './strategy-rows';

/** Rows that are scrolled past are not asked for. */
const REST_MS = 150;
/** Another expiry brings all its prices at once, and nobody waits for them. */
const DRAWING_MS = 80;
/** Before the table has told which rows are in view. */
const FIRST_ROWS = { first: 0, last: 24 };

/**
 * The two fields that a click and a context menu event have in common, so chosenBy can serve both.
 */
type CellEvent = Pick<CellClickedEvent<OptionChainRowEntity>, 'column' | 'data'>;

/** The strikes of one root symbol, as the chosen strategy needs them. Only contracts in view are live. */
@Component({
  selector: 'app-option-chain-grid',
  imports: [GridComponent],
  template: `
    <app-grid
      [columnDefs]="columns()"
      [enableSorting]="false"
      [gridOptions]="gridOptions"
      [rowData]="rows()"
      [rowHeight]="rowHeight"
      [suppressColumnMenu]="true"
      [viewUpdateInterval]="drawingMs"
      (afterGridReady)="onReady()"
    />
  `,
  styles: ':host { display: block; min-height: 0; }',
})
export class OptionChainGridComponent implements GridOwner {
  readonly state = input.required<OptionChainState>();
  readonly rowData = input.required<readonly OptionChainRowEntity[]>();
  readonly menuItems = input(optionChainListMobile);
  /** An order for what stands in the row. */
  readonly rowSelected = output<ChosenRow>();

  private readonly contractMenu = inject(ContractMenu);
  private readonly device = inject(DeviceInformationService);
  private readonly optionsSheet = inject(OptionsSheet);
  private readonly texts = injectTexts();
  protected readonly drawingMs = DRAWING_MS;
  protected readonly rowHeight = this.device.isMobileDevice ? 40 : 25;
  protected readonly gridOptions = {
    context: { componentParent: this },
    // On touch devices a tap opens the sheet of entries first, while elsewhere a click goes
    // straight to the order. Cells without a contract do nothing.
    onCellClicked: (event: CellClickedEvent<OptionChainRowEntity>) => {
      const chosen = this.chosenBy(event);
      if (!chosen) return;
      if (this.device.isTouchDevice) this.openSheet(event, chosen);
      else this.rowSelected.emit(chosen);
    },
  };
  private readonly grid = viewChild<GridComponent<OptionChainRowEntity>>(GridComponent);
  private readonly isReady = signal(false);
  /**
   * Both ends are inclusive row indexes, as the grid reports them.
   */
  private readonly range = signal(FIRST_ROWS);

  /**
   * The price is handed on as a signal and not read here, so this code does not itself make new
   * columns depend on each trade.
   */
  protected readonly columns = computed(() => {
    const { price, selectedStrategy, visibleColumns } = this.state();
    return columnsOf(selectedStrategy(), visibleColumns(), price);
  });
  /**
   * Kept apart from the cut below, so that another strike limit or cut price slices the same rows
   * without building them again.
   */
  private readonly strategyRows = computed(() => rowsOf(this.state().selectedStrategy(), this.rowData()));
  protected readonly rows = computed(() => {
    // Takes cutPrice and not price: the rows stay put while trades move the price within the same
    // table.
    const { cutPrice, selectedStrike } = this.state();
    return sliceForNearMoney(this.strategyRows(), strikeOf, cutPrice(), selectedStrike());
  });
  /**
   * Each new range starts the wait afresh, so only the one that stands for 150 ms gets through.
   * Until then the first 25 rows count as in view.
   */
  private readonly restingRange = toSignal(toObservable(this.range).pipe(debounceTime(REST_MS)), {
    initialValue: FIRST_ROWS,
  });
  private readonly contracts = computed((): readonly SymbolPair[] => {
    const { first, last } = this.restingRange();
    // The end of a slice is exclusive, hence the one added: 0 to 24 gives 25 rows. New rows take
    // effect at once, without waiting for the range to rest.
    const inView = this.rows().slice(first, last + 1);
    // A strike may lack its call or its put; the side without a symbol code is left out, since
    // there is nothing to follow.
    return inView.flatMap(({ callObject, putObject }) =>
      [callObject, putObject].filter(({ symbolCode }) => symbolCode).map(symbolPair),
    );
  });
  /** Strikes that the price has passed: with each one cells change their colour. */
  private readonly passed = computed(() => {
    // Without a price 0 stands in, so no positive strike counts as passed.
    const price = this.state().price() ?? 0;
    return this.rows().filter(row => strikeOf(row) < price).length;
  });

  constructor() {
    followSymbols(() => this.contracts());
    // The count is read only to depend on it. With strikes 95, 100 and 105, a move from 101 to 104
    // leaves it at 2 and redraws nothing, while 106 makes it 3. The refresh is forced because the
    // values in the cells may be unchanged although their colour is not.
    effect(() => {
      this.passed();
      this.grid()?.api?.refreshCells({ force: true });
    });
    // Runs after rendering, when the grid is ready and has rows, and again when the rows change.
    // The price is read untracked, or each trade would pull the table back from where the customer
    // has scrolled.
    afterRenderEffect(() => {
      if (this.isReady() && this.rows().length) untracked(() => this.scrollToNearMoney());
    });
  }

  contextMenu(event: CellContextMenuEvent<OptionChainRowEntity>): readonly ContextMenuItem[] {
    const chosen = this.chosenBy(event);
    return chosen ? this.contractMenu.itemsFor(this.menuItems(), chosen) : [];
  }

  getSubmenuItems(chosen: ChosenRow): readonly MenuEntry[] {
    return this.contractMenu.getSubmenuItems(chosen);
  }

  onSelectMenuItem(item: ChosenItem): void {
    // Trading from the menu takes the same way out as a click on the cell; other items open a
    // view.
    if (item.id === 'Trade') this.rowSelected.emit(item.chosen);
    else this.contractMenu.openView(item);
  }

  protected onReady(): void {
    this.isReady.set(true);
    this.grid()?.api?.addEventListener('viewportChanged', ({ firstRow: first, lastRow: last }) => {
      // A range that ends before it starts holds no rows, so the former one stays.
      if (last >= first) this.range.set({ first, last });
    });
  }

  /** A table may be too low for all of its strikes: those that are traded most come first into view. */
  private scrollToNearMoney(): void {
    const price = this.state().price();
    // Finds the first strike at or above the price: with 95, 100, 105 and a price of 101 that is
    // place 2. Without a price, or above all strikes, it is -1, and like place 0 that leaves the
    // table where it is.
    const place = this.rows().findIndex(row => price !== undefined && strikeOf(row) >= price);
    if (place > 0) this.grid()?.api?.ensureIndexVisible(place, 'middle');
  }

  /** Nothing between calls and puts, and where the strike has no such contract. */
  private chosenBy(event: CellEvent): ChosenRow | undefined {
    const { data: row } = event;
    const column = event.column.getColId();
    const strategy = strategyOfCell(this.state().selectedStrategy(), column);
    if (!row || !strategy) return undefined;
    // A strategy of several contracts needs all of them: if one has no known symbol, the cell
    // cannot be chosen.
    return contractsIn(row, strategy).every(({ symbolCode }) => isKnownText(symbolCode))
      ? { row, strategy, column }
      : undefined;
  }

  /** What the menu of the row offers, for fingers. */
  private openSheet(event: CellClickedEvent<OptionChainRowEntity>, { row, strategy }: ChosenRow): void {
    const title = contractsIn(row, strategy).map(symbolName).join(' · ');
    // The tap is passed on as a context menu event with this grid as the owner, so the sheet can
    // be built by the same interface as the menu.
    const entries = cellMenuEntries(this, { ...event, type: 'cellContextMenu' }, this.texts);
    void this.optionsSheet.open(title, entries);
  }
}
