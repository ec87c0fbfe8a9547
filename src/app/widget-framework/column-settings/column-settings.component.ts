import { Component, computed, inject, signal } from '@angular/core';
import { MatDialogTitle } from '@angular/material/dialog';
import { Subscription } from 'rxjs';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { WidgetTypes } from '@app/config/views/widget-types';
import { GridDisplayMode } from '@app/constants/grids';
import { NotificationTypes } from '@app/core/events/notification-types';
import { PriceMasterDataStore } from '@app/stores/market-data/master-data/price-master-data-store';
import { IconComponent } from '../icon/icon.component';
import { IconButtonComponent } from '../shared-controls/icon-button.component';
import { SelectFieldComponent } from '../shared-controls/select-field.component';
import { BaseWidgetComponent } from '../widget/base-widget.component';
import { DeclaredWidgets } from '../widget/declared-widgets.service';
import { LAST_FIXED_ID, choosableColumns, columnsForType, shownColumns } from './column-rules';
import {
  ChoosableColumn,
  ChoosableColumns,
  ColumnSettingsData,
  ColumnSettingsResult,
  GridColumnDefinitions,
} from '@app/widget-framework/grid/column-settings-data';
import { keepPlace } from './keep-place';

const ANSWERS = {
  [WidgetTypes.WatchList]: NotificationTypes.WatchlistSettingsData,
  [WidgetTypes.Portfolio]: NotificationTypes.PortfolioSettingsData,
  [WidgetTypes.Trade]: NotificationTypes.PortfolioSettingsData,
  [WidgetTypes.AdvancedPortfolio]: NotificationTypes.AdvPortfolioSettingsData,
} as const;

/** Chooses and orders the columns of a list: in a dialog, or on phones on a page. */
@Component({
  selector: 'app-column-settings',
  imports: [IconButtonComponent, IconComponent, MatDialogTitle, SelectFieldComponent],
  templateUrl: './column-settings.component.html',
  styleUrl: './column-settings.component.scss',
  host: { class: 'window-view' },
})
export class ColumnSettingsComponent extends BaseWidgetComponent {
  private readonly declaredWidgets = inject(DeclaredWidgets);
  private readonly priceMasterDataStore = inject(PriceMasterDataStore);

  declare readonly popupData: ColumnSettingsData | undefined;
  readonly isPopupMode = !!this.dialogPlace.popupData;
  /** How the watchlist behind the page is shown. */
  selectedWebWlType: GridDisplayMode | undefined;

  protected readonly data = signal<ColumnSettingsData | undefined>(undefined);
  protected readonly selectedInstrumentType = signal('');
  protected readonly highlighted = signal<string | undefined>(undefined);
  private readonly choosable = signal<readonly ChoosableColumn[]>([]);
  private readonly defaults = signal<readonly string[]>([]);
  private readonly selectedIds = signal<readonly string[]>([]);
  /** Those of the owner. */
  private tables: GridColumnDefinitions = {};
  private loadDefault = false;
  private dragged: string | undefined;
  private listening: Subscription | undefined;

  protected readonly title = computed(() => this.data()?.title ?? this.texts.COLUMN_SETTINGS);
  protected readonly isAdvPortfolio = computed(() => this.data()?.widget === WidgetTypes.AdvancedPortfolio);
  protected readonly instrumentTypes = computed(() => this.data()?.portfolioObjectList ?? []);
  protected readonly instrumentTypeOptions = computed(() =>
    this.instrumentTypes().map(({ assetClass }) => ({ value: assetClass, viewValue: assetClass })),
  );
  protected readonly selected = computed(() => {
    const columns = new Map(this.choosable().map(column => [String(column.id), column]));
    return this.selectedIds().flatMap(id => columns.get(id) ?? []);
  });
  protected readonly available = computed(() => {
    const selected = new Set(this.selectedIds());
    return this.choosable().filter(({ id }) => !selected.has(String(id)));
  });

  constructor() {
    super();
    keepPlace(this.selectedIds);
  }

  protected override onInit(): void {
    if (this.popupData) {
      void this.load(this.popupData);
      return;
    }
    this.listening = this.notificationService.listen(NotificationTypes.ColumnSettings, data => {
      if (data) void this.load(data);
    });
  }

  protected override onDestroy(): void {
    this.listening?.unsubscribe();
  }

  /** An available column joins the shown ones at their end; a shown one is marked, to be moved or removed. */
  protected onColumnClicked(column: ChoosableColumn): void {
    const id = String(column.id);
    if (!this.selectedIds().includes(id)) this.select([...this.selectedIds(), id]);
    this.highlighted.set(id);
  }

  protected isHighlighted({ id }: ChoosableColumn): boolean {
    return String(id) === this.highlighted();
  }

  protected remove(): void {
    this.select(this.selectedIds().filter(id => id !== this.highlighted()));
    this.highlighted.set(undefined);
  }

  /** Moves the marked column by a number of places. */
  protected move(places: number): void {
    const id = this.highlighted();
    if (id !== undefined) this.place(id, this.selected().findIndex(column => String(column.id) === id) + places);
  }

  protected dragStart({ id }: ChoosableColumn): void {
    this.dragged = String(id);
    this.highlighted.set(this.dragged);
  }

  protected dragEnter(index: number): void {
    if (this.dragged !== undefined) this.place(this.dragged, index);
  }

  protected dragEnd(): void {
    this.dragged = undefined;
  }

  protected restoreDefaults(): void {
    this.select(this.defaults());
    this.loadDefault = true;
  }

  protected onInstrumentTypeChange(type: string): void {
    const data = this.data();
    if (!data) return;
    const isFixedIncome = type === this.texts.FIXED_INCOME;
    const columns = isFixedIncome ? this.fixedIncomeColumns() : choosableColumns(data);
    const entries = this.instrumentTypes().filter(({ assetClass }) => assetClass === type);
    const shown = entries.flatMap(({ colDef }) => colDef.map(({ id }) => Number(id))).filter(id => id > LAST_FIXED_ID);
    this.selectedInstrumentType.set(type);
    this.choosable.set(this.forType(columns, type));
    this.defaults.set([...data.defaultColumns, ...(isFixedIncome ? columns.map(({ id }) => id) : [])].map(String));
    this.select([...new Set(shown.map(String))]);
  }

  protected save(): void {
    const data = this.data();
    if (!data) return;
    const result: ColumnSettingsResult = {
      columns: this.selected().map(({ id }) => ({ id })),
      loadDefault: this.loadDefault,
      ...(this.isAdvPortfolio() && { selectedInstrumentType: this.selectedInstrumentType() }),
    };
    if (this.isPopupMode) {
      this.closeDialog(result);
      return;
    }
    this.notificationService.notify(ANSWERS[data.widget], result);
    this.navigationService.navigateToRootView(data.widget);
  }

  private async load(data: ColumnSettingsData): Promise<void> {
    const owner = await this.declaredWidgets.find(data.widget);
    this.tables = owner?.gridColumnDefinitions ?? {};
    const [firstType] = data.portfolioObjectList ?? [];
    const columns = choosableColumns(data);
    this.data.set(data);
    this.selectedWebWlType = Number(this.queryParams['selectedWebWlType']);
    this.selectedInstrumentType.set(firstType?.assetClass ?? '');
    // On phones the owner has left out already what makes no sense.
    this.choosable.set(this.isPopupMode && firstType ? this.forType(columns, firstType.assetClass) : columns);
    this.defaults.set(data.defaultColumns.map(String));
    this.select(shownColumns(data, this.tables));
  }

  private select(ids: readonly string[]): void {
    this.selectedIds.set(ids);
    this.loadDefault = false;
  }

  private place(id: string, index: number): void {
    const others = this.selected().flatMap(column => (String(column.id) === id ? [] : String(column.id)));
    if (index >= 0 && index <= others.length) this.select(others.toSpliced(index, 0, id));
  }

  private forType(columns: ChoosableColumns, type: string): readonly ChoosableColumn[] {
    const widget = this.data()?.widget ?? WidgetTypes.Portfolio;
    const options = this.priceMasterDataStore.getAssetClassDesc(AssetClassTypes.Options);
    return this.instrumentTypes()
      .filter(({ assetClass }) => assetClass === type)
      .reduce<ChoosableColumns>((left, entry) => columnsForType(left, entry, widget, options), columns);
  }

  private fixedIncomeColumns(): readonly ChoosableColumn[] {
    const { fixedIncomeColumnDefs = [], fixedIncomeColumnDefsMobile = [] } = this.tables;
    return (this.isMobileDevice ? fixedIncomeColumnDefsMobile : fixedIncomeColumnDefs)
      .filter(({ id }) => Number(id) > LAST_FIXED_ID)
      .map(column => ({ ...column, label: this.texts[column.lanKey ?? ''] ?? '' }));
  }
}
