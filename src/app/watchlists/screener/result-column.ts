/*
 * Supplies the grid columns for the rows that a search has found. A field listed in the fixed
 * table gets its column from there, and a field unknown to the table can have one built for it,
 * with decimals read off the rows at hand. The formatters in the table are plain functions outside
 * any component, so they reach services and stores through the cell that they are given.
 */
import { ScreenerResultField } from '@protocol/codes/research';
import { NumberInput, formatPriceValue } from '@app/core/formatting/number-text';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { PriceMasterDataStore } from '@app/stores/market-data/master-data/price-master-data-store';
import { ScreenerRow } from '@app/stores/market-data/screener/screener-row';
import { markDelayed } from '@app/widget-framework/cells/symbols/delayed-symbol-cell.component';
import { Cell, serviceOf } from '@app/widget-framework/texts/cell-texts';
import { change, changeInPercent, count, millions, price, symbol, text } from '@app/widget-framework/grid/columns';
import { GridColumn } from '@app/widget-framework/grid/grid-column';

type ResultColumn = GridColumn<ScreenerRow>;

const Field = ScreenerResultField;

/** Where there is little room, the columns with the greatest `fitsFrom` give way first. */
const knownColumns: readonly ResultColumn[] = [
  symbol(Field.symbol, 'SYMBOL', { width: 92, cellRendererSelector: markDelayed }),
  text(Field.exchange, 'EXCHANGE', {
    width: 70,
    fitsFrom: 480,
    // The cell stays blank where the service can't be had from it.
    valueFormatter: cell => serviceOf(cell, PriceHelperService)?.getDisplayExchangeCode(String(cell.value)) ?? '',
  }),
  text(Field.symbolDes, 'COMPANY', { width: 160, tooltipField: Field.symbolDes, fitsFrom: 560 }),
  price(Field.lastTradedPrice, 'LAST', { width: 70 }),
  change(Field.change, 'CHANGE', { width: 66 }),
  changeInPercent(Field.pctChange, 'CHG_PER', { width: 90 }),
  count(Field.volume, 'VOLUME', { width: 84, fitsFrom: 700 }),
  millions(Field.marketCap, 'MARKET_CAP', { width: 90, fitsFrom: 620 }),
  price(Field.wk52High, 'FIFTY_TWO_WK_HIGH', { width: 110, fitsFrom: 1050 }),
  price(Field.wk52Low, 'FIFTY_TWO_WK_LOW', { width: 110, fitsFrom: 1050 }),
  text(Field.sector, 'SECTOR', { width: 120, valueFormatter: sectorName, fitsFrom: 760 }),
  text(Field.country, 'COUNTRY', { width: 100, valueFormatter: countryName, fitsFrom: 1150 }),
  text(Field.currency, 'CURRENCY', { width: 60 }),
];

export function knownColumn(field: string): ResultColumn | undefined {
  // Undefined for a field outside the table, which lets the caller fall back on figureColumn.
  return knownColumns.find(column => column.field === field);
}

/** For what only a rule asks about: nobody says whether it counts something or is a ratio, but its figures do. */
export function figureColumn(field: string, rows: readonly ScreenerRow[]): ResultColumn {
  // One fraction is enough to give the whole column two decimals: 3 and 4.5 give 2, 3 and 4 give
  // 0. A missing figure counts as whole, so a page without rows gives 0.
  const decimals = rows.every(row => Number.isInteger(row[field] ?? 0)) ? 0 : 2;
  return {
    field,
    width: 100,
    minWidth: 80,
    headerClass: 'num',
    cellClass: 'num strong',
    valueFormatter: ({ value }) => formatPriceValue(value as NumberInput, decimals),
  };
}

/** Sectors and countries come as codes. */
function sectorName(cell: Cell): string {
  const { exchangeCode } = cell.data as ScreenerRow;
  // Sector lists are asked for by exchange, so the code in the cell has a meaning only together
  // with the exchange of its row.
  const sectors = serviceOf(cell, PriceMasterDataStore)?.getSectors(exchangeCode);
  // Both sides are compared as text, so 7 matches '7'. An unknown sector is left blank, whereas
  // countryName then shows the bare code.
  return sectors?.find(({ id }) => String(id) === String(cell.value))?.description ?? '';
}

function countryName(cell: Cell): string {
  const code = String(cell.value);
  return serviceOf(cell, PriceMasterDataStore)?.getCountryMeta()?.[code] ?? code;
}
