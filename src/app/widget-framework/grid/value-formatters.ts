/*
 * Turns raw cell values into the text that grid columns show. A column names an entry of
 * columnTypes, and the grid calls that entry's formatter with the value, row, column definition
 * and context of the cell. Manager and corporate action names come from a store that is reached
 * through the grid in the context; the other formatters need no grid. Missing dates, names and
 * classifications become a placeholder.
 */
import { CellClassRules, ColTypeDef, ValueFormatterParams } from 'ag-grid-community';
import { UserSettings } from '@app/config/user-settings';
import { StoreMasterDataType } from '@app/constants/investment-store';
import { CommonHelperService } from '@app/core/formatting/common-helper.service';
import { conditionalClasses, isMissing } from '@app/core/formatting/number-display';
import { NO_NUMBER, NumberInput, formatNumber as writeNumber } from '@app/core/formatting/number-text';
import { PriceMasterDataStore } from '@app/stores/market-data/master-data/price-master-data-store';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { GridContext } from './grid-owner';

type Cell = ValueFormatterParams<unknown, unknown, GridContext>;

const { defaultDateFormat } = UserSettings.dateTime;
const { defaultDecimalPlaces } = UserSettings.marketData;
export const NO_DATE = '-- --';

/** A number with the decimals of its row: those of the instrument, unless the column gives its own. */
export function numberFormatter({ value, data, colDef }: Cell): string {
  const column = colDef.cellRendererParams as { readonly decimalPlaces?: number } | undefined;
  const row = data as { readonly decimalPlaces?: number; readonly stockObject?: StockEntity } | undefined;
  // The first value that is neither null nor undefined wins, so 0 decimals count as given. A
  // negative number means the default: a column with 3 beats a row with 2, but a column with -1
  // gets the default places even if its row says 2.
  const decimals = column?.decimalPlaces ?? row?.decimalPlaces ?? row?.stockObject?.decimalPlaces ?? -1;
  return writeNumber(value as NumberInput, decimals < 0 ? defaultDecimalPlaces : decimals);
}

/**
 * Both names share one function, so a change to numberFormatter changes the column types of these
 * names too.
 */
export const formatNumber = numberFormatter;
export const formatTradeNumber = numberFormatter;

/** A date as the back ends write it. */
export function dateFormatter({ value }: Cell): string {
  return isMissing(value) ? NO_DATE : CommonHelperService.getInstance().formatDate(value, defaultDateFormat, 0);
}

export const tradeDateFormatter = dateFormatter;

/** A date of the page's own: an object, or milliseconds. */
export function jsDateFormatter({ value }: Cell): string {
  // NaN gives an invalid Date, so a missing value ends at the same check as unreadable text.
  // Passed on as it is, null would become the first day of 1970.
  const date = value instanceof Date ? value : new Date(isMissing(value) ? NaN : (value as number | string));
  if (Number.isNaN(date.getTime())) return NO_DATE;
  return CommonHelperService.getInstance().formatJSDate(date, defaultDateFormat, 0);
}

/** The name of a fund's manager. */
export function managerDescriptionFormatter({ value, context }: Cell): string {
  // The key is looked up as text. No grid in the context, an unknown manager and a manager without
  // shortDesc all end in the placeholder.
  return masterData(context)?.getStoreManagersObj(String(value))?.shortDesc ?? NO_NUMBER;
}

/** The kind of a managed position: two levels of its classification. */
export function wealthPortfolioClassType({ data }: Pick<Cell, 'data'>): string {
  const stock = (data as { readonly stockObject?: StockEntity } | undefined)?.stockObject;
  // A code of 0 counts as no classification. This check comes first, so such a row shows the
  // placeholder whether or not its meta data is loaded.
  if (!stock?.tcl2) return NO_NUMBER;
  if (!stock.isMetaLoaded) return 'N/A';
  const describe = (code: number, type: StoreMasterDataType) =>
    PriceHelperService.getInstance().getDisplayDescription(code, type);
  return `${describe(stock.tcl2, StoreMasterDataType.level2Types)}-${describe(stock.tcl3, StoreMasterDataType.level3Types)}`;
}

export function corporateActionEventFormatter({ value, context }: Cell): string {
  return masterData(context)?.getCorporateActionType(value as number) ?? NO_NUMBER;
}

/** Rises and falls, told by the colour of the value. */
export const valueColours: CellClassRules = {
  'green-text': ({ value }) => conditionalClasses(value as NumberInput, 'up', '') === 'up',
  'red-text': ({ value }) => conditionalClasses(value as NumberInput, '', 'down') === 'down',
};

/**
 * Spread into each numeric column type, so that heading and cells carry the same class.
 */
const asNumber: ColTypeDef = { headerClass: 'num', cellClass: 'num' };

/** Column types of every grid: `{ field: 'volume', type: 'numberFormatter' }`. */
export const columnTypes: Readonly<Record<string, ColTypeDef>> = {
  numberFormatter: { ...asNumber, valueFormatter: numberFormatter },
  formatNumber: { ...asNumber, valueFormatter: formatNumber },
  formatTradeNumber: { ...asNumber, valueFormatter: formatTradeNumber },
  numberFormatterWithcustomTextColors: { ...asNumber, valueFormatter: numberFormatter, cellClassRules: valueColours },
  dateFormatter: { valueFormatter: dateFormatter },
  tradeDateFormatter: { valueFormatter: tradeDateFormatter },
  jsDateFormatter: { valueFormatter: jsDateFormatter },
  managerDescriptionFormatter: { valueFormatter: managerDescriptionFormatter },
  wealthPortfolioClassType: { valueFormatter: wealthPortfolioClassType },
  corporateActionEventFormatter: { valueFormatter: corporateActionEventFormatter },
};

/**
 * Formatters are plain functions without an injection context, so the store comes from the grid's
 * own injector at each call. The context itself must be set, because it is destructured here; only
 * the grid in it may be absent.
 */
function masterData({ baseGridComponent }: GridContext): PriceMasterDataStore | undefined {
  return baseGridComponent?.injector.get(PriceMasterDataStore);
}
