import { daysBetween, startOfDay } from '@app/core/formatting/date-difference';
import { NO_NUMBER } from '@app/core/formatting/number-text';
import { CLOCK } from '@app/core/platform/browser';
import { HoldingRow, totalOf } from '@app/stores/trading/portfolio/holding-rows.service';
import { GridColumnDefinitions } from '@app/widget-framework/grid/column-settings-data';
import { Cell, serviceOf } from '@app/widget-framework/texts/cell-texts';
import { NumberOptions, date, money, percent, price, quantity, symbol } from '@app/widget-framework/grid/columns';
import { GridColumn } from '@app/widget-framework/grid/grid-column';

const DAYS_OF_WEEK = 7;

/** For whom a column of positions is there at all. */
interface Needs {
  readonly isForBonds?: boolean;
  readonly isEnableForZyvMargin?: boolean;
  readonly isCoveredCall?: boolean;
  readonly enableOnlyForOptions?: boolean;
  readonly isCFDOrFx?: boolean;
}

export interface PortfolioColumn extends GridColumn<HoldingRow>, Needs {
  readonly id: number;
  /** The header carries the currency. */
  readonly showCurrency?: boolean;
}

/** The customer's settings name the columns by these numbers. */
const column = (id: number, described: GridColumn<HoldingRow>, needs?: Needs): PortfolioColumn => ({
  ...described,
  id,
  ...needs,
});
/** What is quoted in fils stands here in dinars, or in what the customer reads his holdings in. */
const inCurrency = (described: PortfolioColumn): PortfolioColumn => ({ ...described, showCurrency: true });
const amount = (id: number, described: GridColumn<HoldingRow>) => inCurrency(column(id, ofPosition(described)));

/** The row of a whole covered call has no worth of its own: its shares and its contract stand in theirs. */
function ofPosition({ valueFormatter: write, ...described }: GridColumn<HoldingRow>): GridColumn<HoldingRow> {
  if (typeof write !== 'function') return described;
  return { ...described, valueFormatter: cell => (cell.data?.isCoveredCallMaster ? NO_NUMBER : write(cell)) };
}

/** With room for the currency in the header. */
const NAMED_WIDTH = 122;
/** On phones, where a column is as narrow as its figures. */
const LEAST_WIDTH = 46;

type AmountDecimals = NumberOptions<HoldingRow>['decimals'];

/** Amounts are written with so many decimals, or with those of their currency. */
const describe = (decimals?: AmountDecimals) => ({
  name: column(1, symbol('displaySymbol', 'SYMBOL', { width: 120 })),
  held: column(4, quantity('qty', 'QUANTITY', { width: 90 })),
  available: column(5, ofPosition(quantity('availableQtyForSell', 'AVAILABLE_QTY', { width: 100 }))),
  averageCost: inCurrency(column(6, price('calculatedAvgCost', 'AVG_COST', { width: NAMED_WIDTH, minWidth: 90 }))),
  marketPrice: inCurrency(column(7, price('mktPrice', 'MARKET_PRICE', { width: NAMED_WIDTH, minWidth: 90 }))),
  cost: amount(8, money('costValue', 'COST_VALUE', { width: 110, aggFunc: 'sum', decimals })),
  worth: amount(
    9,
    money('marketValue', 'MARKET_VALUE', { width: NAMED_WIDTH, minWidth: 110, aggFunc: 'sum', decimals }),
  ),
  gain: amount(
    10,
    money('gainLoss', 'GAIN_LOSS', { width: NAMED_WIDTH, minWidth: 100, aggFunc: 'sum', isColoured: true, decimals }),
  ),
  gainShare: column(
    11,
    ofPosition(
      percent('gainLossPercentage', 'GAIN_LOSS_PER', {
        width: 100,
        isColoured: true,
        // Of a group: its gain over its cost, not the sum of percentages
        totalOf: rows => totalOf(rows).gainLossPercentage,
      }),
    ),
  ),
  buying: column(12, quantity('buyPending', 'BUY_PENDING', { width: 90 })),
  selling: column(13, quantity('sellPending', 'SELL_PENDING', { width: 90 })),
  pledged: column(14, quantity('pledgedQty', 'PLEDGED_QTY', { width: 90 })),
  notifyLevel: column(15, quantity('dayMarginNotifyLevel', 'MARGIN_LEVEL', { width: 100 }), {
    isEnableForZyvMargin: true,
  }),
  expiry: column(
    16,
    date('expireDate', 'EXPIRY_DATE', { width: 100, cellClassRules: { 'red-text': isDueExpireInOneWeek } }),
    { enableOnlyForOptions: true },
  ),
  covered: column(
    17,
    quantity('totalCoveredCallHoldingQty', 'COVERED_CALL_QTY', { colId: 'coveredCallHoldingQty', width: 110 }),
    { isCoveredCall: true },
  ),
  accrued: {
    ...amount(
      18,
      money('accruedInterest', 'ACCRUED_INTEREST', { width: 142, aggFunc: 'sum', isUnsetAtZero: true, decimals }),
    ),
    isForBonds: true,
  },
});

function isDueExpireInOneWeek(cell: Cell): boolean {
  const now = serviceOf(cell, CLOCK)?.now();
  const isKnown = now !== undefined && typeof cell.value === 'string' && cell.value !== '';
  return isKnown && daysBetween(startOfDay(new Date(now)), cell.value) <= DAYS_OF_WEEK;
}

/** The positions of a portfolio. */
export function portfolioColumns(decimals?: AmountDecimals) {
  const { name, held, available, averageCost, marketPrice, cost, worth, gain, gainShare, ...others } =
    describe(decimals);
  const { accrued: interest, buying, selling, pledged, notifyLevel, expiry, covered } = others;
  return {
    columnDefs: [
      ...[name, held, available, averageCost, marketPrice, cost, worth, gain, gainShare],
      ...[interest, buying, selling, pledged, notifyLevel, expiry, covered],
    ],
    columnDefsMobile: [
      name,
      { ...held, width: 70, minWidth: LEAST_WIDTH },
      { ...worth, width: 100, minWidth: LEAST_WIDTH },
      { ...gain, width: 95, minWidth: LEAST_WIDTH },
    ],
  };
}

const { name, held, averageCost, marketPrice, cost, worth, accrued, gain, gainShare } = describe();

/** Fixed income in the portfolio analysis; the first three numbers belong to columns that can't be chosen. */
export const fixedIncomePositionColumns = {
  fixedIncomeColumnDefs: [name, held, averageCost, marketPrice, cost, worth, accrued, gain, gainShare],
  fixedIncomeColumnDefsMobile: [name, held, worth, gain],
} satisfies GridColumnDefinitions;
