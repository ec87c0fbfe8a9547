import { AssetClassTypes } from '@protocol/codes/instruments';
import { WidgetTypes } from '@app/config/views/widget-types';
import { WatchlistColumn, WatchlistKind } from '@app/constants/watchlists';
import {
  ChoosableColumn,
  ChoosableColumns,
  ColumnKey,
  ColumnSettingsData,
  GridColumnDefinitions,
  InstrumentColumns,
} from '@app/widget-framework/grid/column-settings-data';

/** Watchlists show these always. */
const FIXED_COLUMNS: ReadonlySet<string> = new Set([WatchlistColumn.Checkbox, WatchlistColumn.Symbol]);
/** Up to this number the columns of the portfolio analysis stand fast. */
export const LAST_FIXED_ID = 3;

/** The columns that are shown now, in their order, as texts; `tables` are those of the owner. */
export function shownColumns(data: ColumnSettingsData, tables: GridColumnDefinitions = {}): string[] {
  const saved = data.widget === WidgetTypes.WatchList ? watchlistOf(data) : undefined;
  if (!saved) return (data.selectedColumns ?? []).map(String);
  const ids = saved.columns?.length ? saved.columns.map(({ id }) => id) : defaultsOf(data, tables);
  return ids.map(String).filter(id => !FIXED_COLUMNS.has(id));
}

/** What may be chosen at all. */
export function choosableColumns({ widget, allColumns }: ColumnSettingsData): ChoosableColumns {
  return widget === WidgetTypes.WatchList ? allColumns.filter(({ id }) => !FIXED_COLUMNS.has(String(id))) : allColumns;
}

/** Leaves out what makes no sense for the positions of one type of instrument. */
export function columnsForType(
  columns: ChoosableColumns,
  entry: InstrumentColumns,
  widget: ColumnSettingsData['widget'],
  optionsName: string,
): readonly ChoosableColumn[] {
  const isAnalysis = widget === WidgetTypes.AdvancedPortfolio;
  const [first] = entry.data ?? [];
  const coveredQuantity = (isAnalysis ? first : entry)?.getTotalCoveredCallHoldingQty?.() ?? 0;
  const stock = first?.stockObject;
  const isLeveraged = !!stock && (stock.isCFD || stock.assetClass === Number(AssetClassTypes.Forex));
  const hasMargin = isAnalysis || !!columns.marginEnabledPortfolioList?.length;
  return columns.filter(
    column =>
      (hasMargin || !column.isEnableForZyvMargin) &&
      (coveredQuantity !== 0 || !column.isCoveredCall) &&
      (entry.assetClass === optionsName || !column.enableOnlyForOptions) &&
      (!isAnalysis || isLeveraged || !column.isCFDOrFx),
  );
}

function watchlistOf({ preferencesData, selectedWatchlist = '', ...data }: ColumnSettingsData) {
  const { fullMarketWatchlists, definedWatchlists, sharedWatchlists } = preferencesData ?? {};
  if (data.isFullMarketWL) return fullMarketWatchlists?.watchlists?.[selectedWatchlist];
  if (data.isDefinedWatchlist) return definedWatchlists?.watchlists?.[selectedWatchlist];
  return sharedWatchlists?.find(({ id }) => String(id) === String(selectedWatchlist));
}

function defaultsOf(data: ColumnSettingsData, { classic, fixedIncome }: GridColumnDefinitions): readonly ColumnKey[] {
  const isOfMarket = !!data.isFullMarketWL || !!data.isDefinedWatchlist;
  const isFixedIncome = data.selectedWatchlistType === (WatchlistKind.FixedIncome as string);
  const defaults = isOfMarket ? classic?.definedWLdefaultColumns : classic?.defaultColumns;
  return (isFixedIncome ? fixedIncome?.defaultColumns : defaults) ?? data.defaultColumns;
}
