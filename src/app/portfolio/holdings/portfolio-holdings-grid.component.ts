import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, inject, signal } from '@angular/core';
import { CellContextMenuEvent, RowClickedEvent } from 'ag-grid-community';
import { SymbolPair } from '@protocol/price/symbol-key';
import { WidgetTypes } from '@app/config/views/widget-types';
import { AllOption } from '@app/constants/filters';
import { PortfolioDecimalOption } from '@app/constants/portfolio';
import { DialogRenderService } from '@app/core/dialogs/dialog-render.service';
import { NotificationTypes } from '@app/core/events/notification-types';
import { conditionalClasses } from '@app/core/formatting/number-display';
import { formatPercentageValue, formatPriceValue } from '@app/core/formatting/number-text';
import { PreferenceService } from '@app/core/preferences/preference.service';
import { Preferences } from '@app/core/preferences/preferences';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { HoldingRow } from '@app/stores/trading/portfolio/holding-rows.service';
import { PortfolioDataStore } from '@app/stores/trading/portfolio/portfolio-data-store';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { markDelayed } from '@app/widget-framework/cells/symbols/delayed-symbol-cell.component';
import { ColumnSettingsResult } from '@app/widget-framework/column-settings/column-settings-data';
import { GridColumn } from '@app/widget-framework/grid/grid-column';
import { OwnerOptions } from '@app/widget-framework/grid/grid-inputs';
import { ColumnDragEvent, ContextMenuItem, MenuEntry } from '@app/widget-framework/grid/grid-owner';
import { rowOf } from '@app/widget-framework/grid/rows/row-group';
import { GridComponent } from '@app/widget-framework/grid/grid.component';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';
import { SelectFieldComponent } from '@app/widget-framework/shared-controls/select-field.component';
import { followSymbols } from '@app/widget-framework/widget/follow-symbol';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';
import { whileInView } from '@app/widget-framework/widget/while-in-view';
import { WidgetModeComponent } from '@app/widget-framework/widget/widget-mode.component';
import { AreaBar } from '@app/widget-framework/workspace/area-bar';
import { WidgetOptionChange } from '@app/widget-framework/workspace/widget-messages';
import { HoldingActions, HoldingMenuItem } from './holding-actions';
import { fixedIncomePositionColumns, portfolioColumns } from './portfolio-columns';
import { portfolioOptions } from './portfolio-options';
import { KeptColumn, shownColumns } from './shown-columns';

const ROW_HEIGHT = 26;
const PHONE_ROW_HEIGHT = 40;

/** What the customer chooses in the bar of an area, or above the list. */
export interface PortfolioSelection {
  readonly selectedPortfolio: string;
  readonly selectedCurrency: string;
  readonly selectedDecimalPlaces: PortfolioDecimalOption;
}

/** What the customer holds, live, in one currency. */
@Component({
  selector: 'app-portfolio-holdings-grid',
  imports: [GridComponent, IconButtonComponent, NgTemplateOutlet, SelectFieldComponent, WIDGET_FRAME],
  templateUrl: './portfolio-holdings-grid.component.html',
  styleUrl: './portfolio-holdings-grid.component.scss',
  host: { '[class.is-phone]': 'isMobileDevice' },
})
export class PortfolioHoldingsGridComponent extends WidgetModeComponent {
  static readonly areaBar: AreaBar = { options: portfolioOptions };
  static readonly gridColumnDefinitions = fixedIncomePositionColumns;

  private readonly dialogRenderService = inject(DialogRenderService);
  private readonly actions = inject(HoldingActions);
  private readonly portfolioDataStore = inject(PortfolioDataStore);
  private readonly preferenceService = inject(PreferenceService);
  private readonly priceHelperService = inject(PriceHelperService);
  private readonly tradeUserDataStore = inject(TradeUserDataStore);
  private readonly columnsKey = this.isMobileDevice
    ? Preferences.PortfolioSelectedMobileColumns
    : Preferences.PortfolioSelectedWebColumns;

  protected readonly options = portfolioOptions();
  private readonly chosen = signal<Partial<PortfolioSelection>>({});
  protected readonly selection = computed((): PortfolioSelection => {
    const starts = this.options().map(({ name, start }) => [name, start]);
    return { ...(Object.fromEntries(starts) as PortfolioSelection), ...this.chosen() };
  });
  /** Of amounts. */
  private readonly decimals = computed(() => {
    const { selectedDecimalPlaces, selectedCurrency } = this.selection();
    return this.priceHelperService.getAmountDecimals(selectedDecimalPlaces, selectedCurrency);
  });

  private readonly holdings = computed(() => {
    const { selectedPortfolio, selectedCurrency } = this.selection();
    return this.portfolioDataStore.getHoldingListWithTotalEntry(selectedPortfolio, selectedCurrency);
  });
  readonly portfolioObjectList = computed(() => this.holdings().holdingList ?? []);
  protected readonly total = computed(() => {
    const {
      costValue = 0,
      marketValue = 0,
      gainLoss = 0,
      gainLossPercentage = 0,
    } = this.holdings().holdingTotalEntry ?? {};
    const text = (amount: number) => formatPriceValue(amount, this.decimals());
    return {
      currency: this.selection().selectedCurrency,
      cost: text(costValue),
      marketValue: text(marketValue),
      gain: `${text(gainLoss)} (${formatPercentageValue(gainLossPercentage)}%)`,
      colour: conditionalClasses(gainLoss, 'green-text', 'red-text', 'blue-text'),
    };
  });

  readonly portfolioListColDefs = computed(
    (): readonly GridColumn<HoldingRow>[] => {
      const { columnDefs, columnDefsMobile } = portfolioColumns(this.decimals());
      this.preferenceService.revision();
      const kept = this.preferenceService.getPrefAsStringArray<readonly KeptColumn[]>(this.columnsKey) ?? [];
      const columns = shownColumns(
        this.isMobileDevice ? columnDefsMobile : columnDefs,
        kept,
        this.portfolioObjectList(),
      );
      return [{ field: 'assetClassName', rowGroup: true }, ...columns.filter(({ id }) => id !== NAME)];
    },
    { equal: (one, other) => describe(one) === describe(other) },
  );
  protected readonly autoGroupColumnDef: GridColumn<HoldingRow> = {
    lanKey: 'SYMBOL',
    field: 'displaySymbol',
    cellClass: 'strong sym',
    pinned: true,
    width: this.isMobileDevice ? 110 : 170,
    cellRendererSelector: markDelayed,
  };

  protected readonly gridOptions: OwnerOptions<HoldingRow> = { context: { componentParent: this } };
  protected readonly rowKey = ({ key }: HoldingRow): string => key;
  protected readonly rowHeight = this.isMobileDevice ? PHONE_ROW_HEIGHT : ROW_HEIGHT;

  constructor() {
    super();
    followSymbols(() => this.portfolioObjectList().map(({ exchange, symbol }): SymbolPair => [exchange, symbol]));
    whileInView(() => {
      this.tellFilter(this.selection());
    });
  }

  protected get canMaximise(): boolean {
    const hasItsOwnFrame = this.isWidgetMode || !!this.dialogPlace.dialogRef;
    return !hasItsOwnFrame && !this.isMaximised && !this.hideMaximize && !this.isMobileDevice;
  }

  protected override onViewAppear(): void {
    const { onWidgetOptionChange } = NotificationTypes;
    this.untilHidden(this.notificationService.listen(onWidgetOptionChange, change => this.takeOptions(change), true));
  }

  /** Shows another portfolio, in its own currency, or the same in another one. What isn't named stays. */
  onSelectedValueChange(choice: Partial<PortfolioSelection>): void {
    const { selectedPortfolio: portfolio } = choice;
    const before = this.selection();
    const isOther = portfolio !== undefined && portfolio !== before.selectedPortfolio;
    const ownCurrency = isOther && this.currencyOf(portfolio);
    this.chosen.update(chosen => ({ ...chosen, ...choice, ...(ownCurrency && { selectedCurrency: ownCurrency }) }));
    const { selectedCurrency, selectedDecimalPlaces } = this.selection();
    this.notificationService.notify(NotificationTypes.PortfolioCurrencyChanged, selectedCurrency);
    this.notificationService.notify(NotificationTypes.PortfolioDecimalsChanged, selectedDecimalPlaces);
  }

  maximisePortfolio(): void {
    if (!this.isMaximised) this.maximiseWidget({ isGridContainer: true });
  }

  async portfolioColSettings(): Promise<void> {
    const { columnDefs, columnDefsMobile } = portfolioColumns();
    const all = (this.isMobileDevice ? columnDefsMobile : columnDefs).filter(({ id }) => id !== NAME);
    const data = {
      widget: WidgetTypes.Portfolio as const,
      allColumns: all.map(({ id, lanKey }) => ({ id, label: this.texts[lanKey ?? ''] ?? '' })),
      defaultColumns: all.map(({ id }) => id),
      selectedColumns: this.portfolioListColDefs().flatMap(({ id }) => id ?? []),
    };
    const result = await this.dialogRenderService.open(WidgetTypes.ColumnSettings, data, 'settings').result;
    if (result) this.keepChoice(result);
  }

  /** The customer has moved a column or changed its width. */
  dragStopped({ api }: ColumnDragEvent): void {
    const columns = this.portfolioListColDefs();
    this.keep(
      api.getAllDisplayedColumns().flatMap(column => {
        const id = columns.find(({ field, colId = field }) => colId === column.getColId())?.id;
        return id === undefined ? [] : [{ id: Number(id), width: column.getActualWidth() }];
      }),
    );
  }

  contextMenu({ node }: CellContextMenuEvent<HoldingRow>): readonly ContextMenuItem[] {
    const row = rowOf(node);
    return row ? this.actions.itemsFor(row) : [];
  }

  getSubmenuItems({ node }: CellContextMenuEvent<HoldingRow>): readonly MenuEntry[] {
    const row = rowOf(node);
    return row ? this.actions.getSubmenuItems(row) : [];
  }

  onSelectMenuItem({ id }: HoldingMenuItem, row: HoldingRow): void {
    this.actions.run(id, row);
  }

  /** A finger opens the details; there is all that a menu offers too. */
  protected onRowClicked({ node }: RowClickedEvent<HoldingRow>): void {
    const row = rowOf(node);
    if (row && this.isMobileDevice) void this.actions.openPortfolioDetails(row, this.selection().selectedPortfolio);
  }

  protected choose(name: string, value: string | number): void {
    this.onSelectedValueChange({ [name]: value });
  }

  /** The cards around the list show the same portfolio in the same way. */
  private tellFilter({ selectedPortfolio, selectedCurrency, selectedDecimalPlaces }: PortfolioSelection): void {
    this.portfolioDataStore.selectedPortfolioInFilter = selectedPortfolio;
    this.portfolioDataStore.selectedCurrencyInFilter = selectedCurrency;
    this.portfolioDataStore.selectedDecimalPlacesInFilter = selectedDecimalPlaces;
  }

  private takeOptions(change: WidgetOptionChange | null): void {
    if (change?.widgetId !== WidgetTypes.Portfolio || change.outletId !== this.outletId) return;
    if (change.isMaximised) this.maximisePortfolio();
    else if (change.selectedOptionItem) this.onSelectedValueChange(change.selectedOptionItem);
  }

  private currencyOf(portfolio: string): string | undefined {
    if (portfolio === (AllOption.All as string)) return undefined;
    return this.tradeUserDataStore.userEntity.portfolioMap.get(portfolio)?.cashAccountCurrency;
  }

  private keepChoice({ columns, loadDefault }: ColumnSettingsResult): void {
    const widths = new Map(this.portfolioListColDefs().map(({ id, width }) => [Number(id), width]));
    this.keep(loadDefault ? [] : columns.map(({ id }) => ({ id: Number(id), width: widths.get(Number(id)) })));
  }

  private keep(columns: readonly object[]): void {
    this.preferenceService.setStringPrefArray(this.columnsKey, columns);
    this.preferenceService.savePreferences(true);
  }
}

/** The column of the symbols shows the groups too, so it always comes first. */
const NAME = 1;

/** Columns hold functions, so two sets are the same when these members are. */
function describe(columns: readonly GridColumn<HoldingRow>[]): string {
  return JSON.stringify(columns.map(({ id, width }) => [id, width]));
}
