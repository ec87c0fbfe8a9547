import { Component, computed, output, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { SymbolPair } from '@protocol/price/symbol-key';
import { CacheKeys } from '@app/core/cache/cache-keys';
import { isKnownText } from '@app/stores/market-data/quotes/unset-values';
import { HoldingRow, rowIdOf, totalOf } from '@app/stores/trading/portfolio/holding-rows.service';
import { money, percent } from '@app/widget-framework/grid/columns';
import { GridColumn } from '@app/widget-framework/grid/grid-column';
import { ColumnSort, OwnerOptions } from '@app/widget-framework/grid/grid-inputs';
import { GridComponent } from '@app/widget-framework/grid/grid.component';
import { followSymbols } from '@app/widget-framework/widget/follow-symbol';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';
import { AdvancedPortfolioWidgetBaseDirective } from '../advanced/advanced-portfolio-widget-base.directive';
import { heldState } from '../shares/held-state';
import { holdingRowMenu } from './holding-row-menu';
import { DescribedRow, PositionSort, largestPositions } from './largest-positions';

const figures = ['marketValue', 'gainLoss', 'gainLossPercentage'] as const;

/** The largest positions, by what the customer sorts them. */
@Component({
  selector: 'app-portfolio-summary',
  imports: [GridComponent, MatButton, WIDGET_FRAME],
  template: `
    <widget-holder [addCard]="true">
      <widget-header>
        <h2 class="widget-title grow">{{ texts.TOP_OPEN_POS_BY_SIZE }} ({{ selectedCurrency() }})</h2>
        <button matButton type="button" (click)="fullHoldings.emit()">{{ texts.FULL_HOLDINGS }}</button>
      </widget-header>
      <widget-body>
        <app-grid
          [columnDefs]="columns()"
          [rowData]="rowData()"
          [getRowNodeId]="rowKey"
          [gridOptions]="gridOptions"
          [autoGroupColumnDef]="groupColumn()"
          [emptyText]="texts.NO_HOLDINGS"
          [state]="held.state()"
          (retry)="held.load()"
          (rowClicked)="menu.onRowClicked($event, { portfolio: portfolio(), decimalPlaces: decimals() })"
          (sortChanged)="onSortChanged($event)"
        />
      </widget-body>
    </widget-holder>
  `,
})
export class PortfolioSummaryComponent extends AdvancedPortfolioWidgetBaseDirective {
  readonly fullHoldings = output();

  protected readonly held = heldState(() => this.rowData().length > 0);
  private readonly sort = signal<PositionSort>(
    { field: 'marketValue', order: 'desc' },
    { equal: (one, other) => one.field === other.field && one.order === other.order },
  );
  private readonly allHoldings = computed(() => {
    const { holdingList = [] } = this.portfolioDataStore.getCashAccountHoldings(
      this.selectedCashAcc(),
      this.selectedCurrency(),
    );
    return holdingList.flatMap((row): readonly DescribedRow[] =>
      row.isCoveredCallMaster ? [] : [{ ...row, shortDesc: descriptionOf(row) }],
    );
  });
  protected readonly rowData = computed(() => largestPositions(this.allHoldings(), this.sort()));

  protected readonly columns = computed((): readonly GridColumn<DescribedRow>[] => {
    const decimals = this.decimals();
    const columns: readonly GridColumn<DescribedRow>[] = [
      { field: 'shortDesc', rowGroup: true },
      money('marketValue', 'MARKET_VALUE', { aggFunc: 'sum', decimals }),
      money('gainLoss', 'GAIN_LOSS', { aggFunc: 'sum', isColoured: true, decimals }),
      percent('gainLossPercentage', 'GAIN_LOSS_PER', {
        isColoured: true,
        totalOf: rows => totalOf(rows).gainLossPercentage,
      }),
    ];
    return columns.map(column => this.withSort(column));
  });
  protected readonly groupColumn = computed(() =>
    this.withSort({
      lanKey: 'S_DESCRIPTION',
      field: 'shortDesc',
      cellAriaRole: 'rowheader',
      cellClass: 'strong has-two-lines',
      minWidth: 80,
    }),
  );
  protected readonly menu = holdingRowMenu();
  protected readonly gridOptions: OwnerOptions<DescribedRow> = { context: { componentParent: this.menu } };
  protected readonly rowKey = rowIdOf;

  constructor() {
    super();
    followSymbols(() => this.allHoldings().map(({ exchange, symbol }): SymbolPair => [exchange, symbol]));
  }

  protected override onInit(): void {
    void this.loadState<PositionSort>(CacheKeys.portfolioSummarySort);
  }

  protected override onLayoutUpdate(saved?: PositionSort): void {
    if (saved) this.sort.set(saved);
  }

  protected onSortChanged([sorted]: readonly ColumnSort[]): void {
    if (!sorted?.sort) return;
    const field = figures.find(name => name === sorted.colId) ?? 'shortDesc';
    const values: PositionSort = { field, order: sorted.sort };
    this.sort.set(values);
    this.saveState({ component: CacheKeys.portfolioSummarySort, values });
  }

  private withSort(column: GridColumn<DescribedRow>): GridColumn<DescribedRow> {
    const { field, order } = this.sort();
    return column.field === field && !column.rowGroup ? { ...column, sort: order } : column;
  }
}

/** An option is known by its term and strike, everything else by the name of its instrument. */
function descriptionOf({ displaySymbol, holding: { assetClass, stockObject } }: HoldingRow): string {
  const name = stockObject?.shortDesc;
  return isKnownText(name) && assetClass !== Number(AssetClassTypes.Options) ? name : displaySymbol;
}
