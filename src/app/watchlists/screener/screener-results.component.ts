/*
 * Shows one page of rows at a time out of ScreenerSearch, which this widget shares with the
 * criteria. Columns, sort options, pager and count are all computed from the page signal. Sorting
 * and turning pages don't touch the rows here; they ask the search, and the new page comes back
 * through the same signal. A click on a row makes its symbol the default one and opens a view of
 * it.
 */
import { Component, computed, inject } from '@angular/core';
import { symbolKey } from '@protocol/price/symbol-key';
import { UserSettings } from '@app/config/user-settings';
import { WidgetTypes } from '@app/config/views/widget-types';
import { NumberInput, formatQtyValue } from '@app/core/formatting/number-text';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { ScreenerDataStore } from '@app/stores/market-data/screener/screener-data-store';
import { ScreenerRow } from '@app/stores/market-data/screener/screener-row';
import { ScreenerPage, ScreenerSearch } from '@app/stores/market-data/screener/screener-search';
import { DataStateComponent } from '@app/widget-framework/data-state/data-state.component';
import { signColours } from '@app/widget-framework/texts/cell-texts';
import { GridColumn } from '@app/widget-framework/grid/grid-column';
import { GridComponent } from '@app/widget-framework/grid/grid.component';
import { OwnerOptions } from '@app/widget-framework/grid/grid-inputs';
import { GridOwner } from '@app/widget-framework/grid/grid-owner';
import { PagerComponent } from '@app/widget-framework/shared-controls/pager.component';
import { countedPages } from '@app/widget-framework/shared-controls/pagination';
import { SelectFieldComponent } from '@app/widget-framework/shared-controls/select-field.component';
import { SymbolPopups } from '@app/widget-framework/symbol-popups/symbol-popups.service';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';
import { figureColumn, knownColumn } from './result-column';

const { screenerPageSize } = UserSettings.WEB.screener;

/** What the screener has found; the back end sorts it and gives it page by page. */
@Component({
  selector: 'app-screener-results',
  imports: [DataStateComponent, GridComponent, PagerComponent, SelectFieldComponent, WIDGET_FRAME],
  templateUrl: './screener-results.component.html',
})
export class ScreenerResultsComponent extends BaseWidgetComponent implements GridOwner {
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly store = inject(ScreenerDataStore);
  private readonly symbolPopups = inject(SymbolPopups);
  protected readonly search = inject(ScreenerSearch);

  /**
   * The grid holds a single page, so sorting its rows on the spot would put only that page in
   * order, not everything found.
   */
  readonly isServerSideSortingEnabled = true;
  protected readonly gridOptions: OwnerOptions<ScreenerRow> = { context: { componentParent: this } };
  /**
   * Built from exchange and symbol together, since the same symbol code can occur on more than one
   * exchange.
   */
  protected readonly keyOf = ({ exchangeCode, symbolCode }: ScreenerRow) => symbolKey(exchangeCode, symbolCode);
  protected readonly page = this.search.page;
  /**
   * Computed anew for each page, because figureColumn reads the decimals from the rows. The same
   * field can therefore have none on one page and two on the next.
   */
  protected readonly columns = computed(() => {
    const page = this.page();
    return page ? this.getScreenerColumns(page) : [];
  });
  protected readonly sortOptions = computed(() =>
    (this.page()?.resultColumns ?? []).map(value => ({ value, viewValue: this.store.getSortColumnName(value) })),
  );
  /**
   * Null where one page holds everything. Were the page size 25, then 25 records would give no
   * pager and 26 would give one.
   */
  protected readonly pagination = computed(() => {
    const { currentPage = 1, noOfRecords = 0 } = this.page() ?? {};
    return noOfRecords > screenerPageSize ? countedPages(currentPage, screenerPageSize, noOfRecords) : null;
  });
  protected readonly countText = computed(() =>
    this.texts.SYMBOL_COUNT.replace('|COUNT|', formatQtyValue(this.page()?.noOfRecords)),
  );

  get sortColumn(): string {
    return this.page()?.sortColumn ?? '';
  }

  get sortOrder(): string {
    return this.page()?.sortOrder ?? '';
  }

  sortRows(field: string, order: 'ASC' | 'DES'): void {
    this.search.sort(field, order);
  }

  /** The way back shows the same page, with the figures of now. */
  protected override onInit(): void {
    // If a page is already on its way, as it may be when the criteria have just started a search,
    // it isn't asked for a second time.
    if (this.search.state() !== 'awaited') this.search.show();
  }

  protected onSortColumnChanged(field: string): void {
    // A choice from the list names only a field, so the store supplies the order; the grid passes
    // its own order to sortRows.
    this.search.sort(field, this.store.usualOrder(field));
  }

  protected turnPage(step: 1 | -1): void {
    // The page shown counts from 1, but show counts from 0, hence the one taken off. From page 3 a
    // step forward asks for 3 - 1 + 1 = 3, the fourth page, and a step back for 1, the second.
    this.search.show((this.page()?.currentPage ?? 1) - 1 + step);
  }

  protected onRowClicked(row: ScreenerRow | undefined): void {
    if (row) this.navigateToFdPages(row);
  }

  /**
   * Keeps the order of the fields in the page. A field outside the fixed table gets its heading
   * from the store, and colours by sign only where the store says that the column has them.
   */
  private getScreenerColumns({ resultColumns, rows }: ScreenerPage): readonly GridColumn<ScreenerRow>[] {
    return resultColumns.map(
      field =>
        knownColumn(field) ?? {
          ...figureColumn(field, rows),
          headerName: this.store.getSortColumnName(field),
          cellClassRules: this.store.isColouredColumn(field)
            ? signColours(({ value }) => value as NumberInput)
            : undefined,
        },
    );
  }

  private navigateToFdPages({ exchangeCode, symbolCode }: ScreenerRow): void {
    // Set before the view opens, so the symbol is in place by then.
    this.userState.defaultSymbol = { exchangeCode, symbolCode };
    const stock = this.exchangeDataStore.getOrAddStock([exchangeCode, symbolCode]);
    // Not each stock has a profile to open; the detailed quote takes its place.
    this.symbolPopups.openView(
      this.symbolPopups.canOpen(WidgetTypes.StockProfile, stock) ? WidgetTypes.StockProfile : WidgetTypes.DetailQuote,
      stock,
    );
  }
}
