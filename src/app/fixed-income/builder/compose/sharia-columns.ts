/*
 * Defines the columns of the grid from which sharia-compliant shares are chosen. Country and
 * sector share one definition and one cell component.
 */
import { symbol, text } from '@app/widget-framework/grid/columns';
import { GridColumn } from '@app/widget-framework/grid/grid-column';
import { MainPartCellComponent } from './main-part-cell.component';
import { ShariaSymbol } from './sharia-symbol';

const check: GridColumn<ShariaSymbol> = {
  colId: 'check',
  headerName: '',
  width: 34,
  maxWidth: 34,
  pinned: true,
  sortable: false,
  cellRenderer: 'check',
};
const logo: GridColumn<ShariaSymbol> = {
  colId: 'logo',
  headerName: '',
  width: 40,
  maxWidth: 40,
  sortable: false,
  cellRenderer: 'companyLogo',
};
/**
 * The path leads into the stock of the row, not to a field of the row itself.
 */
const code = symbol<ShariaSymbol>('stock.dispCode', 'SYMBOL', { width: 80, minWidth: 70 });
const name = text<ShariaSymbol>('stock.shortDesc', 'COMPANY', { minWidth: 130 });
const sector: GridColumn<ShariaSymbol> = {
  colId: 'sector',
  lanKey: 'SECTOR',
  minWidth: 180,
  sortable: false,
  cellRenderer: MainPartCellComponent,
};

/**
 * The order here is that of the grid. The overriding fields must follow the spread, or country
 * would keep the colId and title of sector.
 */
export const shariaColumns: readonly GridColumn<ShariaSymbol>[] = [
  check,
  logo,
  code,
  name,
  { ...sector, colId: 'country', lanKey: 'COUNTRY', fitsFrom: 640 },
  { ...sector, fitsFrom: 480 },
];
