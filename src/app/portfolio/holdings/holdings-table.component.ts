import { Component, computed, inject, input, output } from '@angular/core';
import { IRowNode } from 'ag-grid-community';
import { SymbolPair } from '@protocol/price/symbol-key';
import { WidgetTypes } from '@app/config/views/widget-types';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { DialogRenderService } from '@app/core/dialogs/dialog-render.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { PreferenceService } from '@app/core/preferences/preference.service';
import { Preferences } from '@app/core/preferences/preferences';
import { HoldingRow, rowIdOf } from '@app/stores/trading/portfolio/holding-rows.service';
import { ColumnSettingsResult } from '@app/widget-framework/grid/column-settings-data';
import { givesWay } from '@app/widget-framework/grid/drop-columns';
import { GridColumn } from '@app/widget-framework/grid/grid-column';
import { OwnerOptions } from '@app/widget-framework/grid/grid-inputs';
import { ColumnDragEvent } from '@app/widget-framework/grid/grid-owner';
import { GridComponent } from '@app/widget-framework/grid/grid.component';
import { rowOf } from '@app/widget-framework/grid/rows/row-group';
import { followSymbols } from '@app/widget-framework/widget/follow-symbol';
import { heldState } from '../shares/held-state';
import { markHolding } from './holding-name-cell.component';
import { holdingRowMenu } from './holding-row-menu';
import { PortfolioColumn, portfolioColumns } from './portfolio-columns';
import { KeptColumn, givingWay, isOfUse, chosenHoldingColumns } from './shown-columns';

/** The column of the symbols shows the groups too, so it always comes first. */
const NAME = 1;
const NAME_WIDTH = 170;
/** "ACME 15 Jan 2027 Strangle 95/105": such names differ at their end alone. */
const LONG_NAME_WIDTH = 246;
const LONG_NAME = 22;
const PHONE_NAME_WIDTH = 124;

/** Positions in groups by their kind, with sums, the columns that the customer has chosen, and all that can be done with a row. */
@Component({
  selector: 'app-holdings-table',
  imports: [GridComponent],
  template: `
    <app-grid
      id="grid"
      [height]="isWhole() ? 'auto' : '100%'"
      [domLayout]="isWhole() ? 'autoHeight' : undefined"
      [columnDefs]="columns()"
      [rowData]="rows()"
      [getRowNodeId]="rowKey"
      [gridOptions]="gridOptions"
      [autoGroupColumnDef]="nameColumn()"
      [groupIncludeTotalFooter]="true"
      [emptyText]="texts.NO_HOLDINGS"
      [state]="held.state()"
      (retry)="held.load()"
      (rowClicked)="onRowClicked($event)"
    />
  `,
  styles: ':host { display: block; height: 100%; }',
})
export class HoldingsTableComponent {
  readonly rows = input.required<readonly HoldingRow[]>();
  /** Of amounts. */
  readonly decimals = input.required<number>();
  /** Each amount has as many decimals as the price of its symbol; sums keep those of the currency. */
  readonly hasOwnDecimals = input(false);
  /** In which the details of a row look for it; without one in the row's own. */
  readonly portfolio = input<string>();
  /** As high as its rows, within a page that scrolls. */
  readonly isWhole = input(false);
  /** The analysis of the portfolio has columns of its own choice. */
  readonly isInAnalysis = input(false);
  readonly rowChosen = output<HoldingRow>();

  private readonly dialogRenderService = inject(DialogRenderService);
  private readonly preferenceService = inject(PreferenceService);
  private readonly isPhone = inject(DeviceInformationService).isMobileDevice;
  protected readonly texts = injectTexts();
  private readonly columnsKey = computed(() => {
    if (this.isInAnalysis()) {
      return this.isPhone ? Preferences.AnalysisSelectedMobileColumns : Preferences.AnalysisSelectedWebColumns;
    }
    return this.isPhone ? Preferences.PortfolioSelectedMobileColumns : Preferences.PortfolioSelectedWebColumns;
  });

  protected readonly held = heldState(() => this.rows().length > 0);
  private readonly kept = computed(() => {
    this.preferenceService.revision();
    return this.preferenceService.getPrefAsStringArray<readonly KeptColumn[]>(this.columnsKey()) ?? [];
  });
  /** Changes only with the choice, not with each price. */
  private readonly shown = computed(
    () => chosenHoldingColumns(this.offered(), this.kept(), this.rows()).map(({ id, width }) => ({ id, width })),
    { equal: (one, other) => JSON.stringify(one) === JSON.stringify(other) },
  );
  private readonly nameWidth = computed(() => {
    if (this.isPhone) return PHONE_NAME_WIDTH;
    return this.rows().some(({ displaySymbol }) => displaySymbol.length > LONG_NAME) ? LONG_NAME_WIDTH : NAME_WIDTH;
  });
  private readonly currency = computed(() => this.rows()[0]?.currency);
  protected readonly columns = computed((): readonly GridColumn<HoldingRow>[] => {
    const columns = chosenHoldingColumns(this.offered(this.decimals(), this.hasOwnDecimals()), this.shown()).filter(
      ({ id }) => id !== NAME,
    );
    const shown = this.isPhone ? columns : givingWay(columns, this.nameWidth());
    return [{ field: 'assetClassName', rowGroup: true }, ...shown.map(column => this.withCurrency(column))];
  });
  protected readonly nameColumn = computed((): GridColumn<HoldingRow> => ({
    lanKey: 'SYMBOL',
    field: 'displaySymbol',
    cellClass: 'strong sym has-two-lines',
    pinned: true,
    width: this.nameWidth(),
    cellRendererSelector: markHolding,
  }));

  protected readonly menu = holdingRowMenu();
  protected readonly gridOptions: OwnerOptions<HoldingRow> = {
    context: {
      componentParent: {
        ...this.menu,
        dragStopped: event => {
          this.keepArrangement(event);
        },
      },
    },
  };
  protected readonly rowKey = rowIdOf;

  constructor() {
    followSymbols(() => this.rows().map(({ exchange, symbol }): SymbolPair => [exchange, symbol]));
  }

  protected onRowClicked(event: { readonly node: Pick<IRowNode<HoldingRow>, 'data'> }): void {
    this.menu.onRowClicked(event, { portfolio: this.portfolio(), decimalPlaces: this.decimals() });
    const row = rowOf(event.node);
    if (row) this.rowChosen.emit(row);
  }

  async chooseColumns(): Promise<void> {
    const others = this.offered().filter(({ id }) => id !== NAME);
    const all = others.filter(column => isOfUse(column, this.rows()));
    const data = {
      widget: WidgetTypes.Portfolio as const,
      allColumns: all.map(({ id, lanKey }) => ({ id, label: this.texts[lanKey ?? ''] ?? '' })),
      defaultColumns: all.map(({ id }) => id),
      selectedColumns: this.columns().flatMap(({ id }) => id ?? []),
    };
    const window = this.dialogRenderService.open(WidgetTypes.ColumnSettings, data, 'settings', { isForm: true });
    const result = await window.result;
    if (result) this.keepChoice(result, new Set(others.filter(column => !all.includes(column)).map(({ id }) => id)));
  }

  /**
   * The customer has moved a column or changed its width. Those that are hidden for the moment stay chosen, and the others
   * keep their widths: what they have grown by to fill the list is not for narrower ones.
   */
  private keepArrangement({ api, type, column: dragged }: ColumnDragEvent): void {
    const ids = new Map(this.columns().map(({ id, field, colId = field }) => [colId, Number(id)]));
    const arranged = api.getAllGridColumns().flatMap(column => {
      const id = ids.get(column.getColId());
      const isResized = type === 'columnResized' && column === dragged;
      const width = isResized ? column.getActualWidth() : column.getColDef().width;
      return id && (column.isVisible() || givesWay(column)) ? [{ id, width }] : [];
    });
    const hidden = this.chosenColumns().filter(({ id }) => id !== NAME && !arranged.some(column => column.id === id));
    this.keep([...arranged, ...hidden]);
  }

  private withCurrency({ showCurrency, ...column }: PortfolioColumn): GridColumn<HoldingRow> {
    const [name, currency] = [this.texts[column.lanKey ?? ''], this.currency()];
    return name && showCurrency && currency ? { ...column, headerName: `${name} (${currency})` } : column;
  }

  private offered(decimals?: number, hasOwnDecimals = false): readonly PortfolioColumn[] {
    const ofRow = ({ decimalPlaces = decimals ?? 0 }: Partial<HoldingRow>) => decimalPlaces;
    const { columnDefs, columnDefsMobile } = portfolioColumns(hasOwnDecimals ? ofRow : decimals);
    return this.isPhone ? columnDefsMobile : columnDefs;
  }

  /** What was not offered, since nothing of its kind is held yet, stays chosen: it appears with the first such holding. */
  private keepChoice({ columns, loadDefault }: ColumnSettingsResult, notOffered: ReadonlySet<number>): void {
    const widths = new Map(this.columns().map(({ id, width }) => [Number(id), width]));
    const chosen = columns.map(({ id }) => ({ id: Number(id), width: widths.get(Number(id)) }));
    const waiting = this.chosenColumns().filter(({ id }) => notOffered.has(id));
    this.keep(loadDefault ? [] : [...chosen, ...waiting]);
  }

  private chosenColumns(): readonly KeptColumn[] {
    return this.kept().length ? this.kept() : this.offered().map(({ id }) => ({ id }));
  }

  private keep(columns: readonly object[]): void {
    this.preferenceService.setStringPrefArray(this.columnsKey(), columns);
    this.preferenceService.savePreferences(true);
  }
}
