/*
 * Builds three sets of grid columns for stock quotes, each larger set starting from the one before
 * it: the phone set is spread into the light one, and that into the one with volume and turnover.
 * The sets are constants shared by whoever reads `gmsList`, so a table that wants to mark its
 * order on a column has to copy it first. The ids come from `MarketOverviewColumn`, whatever field
 * a column reads.
 */
import { MarketOverviewColumn } from '@app/constants/market-screens';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { symbolName } from '@app/stores/market-data/quotes/symbol-name';
import { isKnownText } from '@app/stores/market-data/quotes/unset-values';
import { change, count, price, symbol } from '@app/widget-framework/grid/columns';
import { GridColumn } from '@app/widget-framework/grid/grid-column';

type Column = GridColumn<StockEntity>;

const { ChangePerChange, Chart, DayRange, Last, PreviousClosePrice, Range52Percentage, Symbol, Turnover, Volume } =
  MarketOverviewColumn;
/**
 * Names of quote fields, not values, handed to the 52-week cell as its `fields`; the day range
 * column hands over none. `openVal` and `lowVal` name the same field.
 */
const range52 = { lowVal: 'low52', highVal: 'high52', refVal: 'lastTradePrice', openVal: 'low52' };

const mobile: readonly Column[] = [
  symbol('gmsDisplayCode', 'SYMBOL', {
    colId: Symbol,
    width: 130,
    flex: 1,
    cellRenderer: 'symbol',
    cellRendererParams: { widget: 'GMS' },
    // An institution's own indices need not be among those of the world.
    valueGetter: ({ data }) => (isKnownText(data?.gmsDisplayCode) ? data.gmsDisplayCode : symbolName(data)),
  }),
  price('lastTradePrice', 'LAST', { colId: Last, width: 88, cellRenderer: 'price' }),
  change('perChange', 'CHANGE', { colId: ChangePerChange, width: 80, cellRenderer: 'changeLines' }),
];

/**
 * The `fitsFrom` numbers don't rise with the order of the columns: the chart has the lowest, 420,
 * though it stands after the day range with 620.
 */
const light: readonly Column[] = [
  ...mobile,
  {
    field: 'dayRangePercentage',
    colId: DayRange,
    lanKey: 'DAY_RANGE',
    width: 100,
    cellRenderer: 'range',
    fitsFrom: 620,
  },
  { colId: Chart, lanKey: 'CHART', width: 90, sortable: false, cellRenderer: 'chart', fitsFrom: 420 },
  price('previousClosePrice', 'PREVIOUS_CLOSE', { colId: PreviousClosePrice, width: 104, fitsFrom: 720 }),
  {
    field: 'range52Percentage',
    colId: Range52Percentage,
    lanKey: 'FIFTY_TWO_WK_RANGE',
    width: 110,
    cellRenderer: 'range',
    cellRendererParams: { fields: range52 },
    fitsFrom: 840,
  },
];

/** The columns of the world's markets. Saved settings name them by `colId`. */
export const gmsList = {
  columnDefsMobile: mobile,
  columnDefsLight: light,
  columnDefsCryptoFull: [
    ...light,
    count('volume', 'VOLUME', { colId: Volume, width: 90, fitsFrom: 940 }),
    count('turnover', 'TURNOVER', { colId: Turnover, width: 90, fitsFrom: 1040 }),
  ] as readonly Column[],
};
