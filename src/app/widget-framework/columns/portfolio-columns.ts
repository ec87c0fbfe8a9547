import { HoldingEntity } from '@app/stores/trading/holdings/holding-entity';
import { GridColumn } from '../grid/grid-column';

/** A column of positions; the flags say for whom it is there at all. */
export interface PortfolioColumn extends GridColumn<HoldingEntity> {
  readonly id: number;
  /** The header carries the currency. */
  readonly showCurrency?: boolean;
  readonly isEnableForZyvMargin?: boolean;
  readonly isCoveredCall?: boolean;
  readonly enableOnlyForOptions?: boolean;
  readonly isCFDOrFx?: boolean;
}

const MONEY = { type: 'formatNumber', cellRendererParams: { decimalPlaces: 2 }, showCurrency: true };
const WHOLE = { type: 'formatNumber', cellRendererParams: { decimalPlaces: 0 } };
const GAIN = { ...MONEY, type: 'numberFormatterWithcustomTextColors' };

const symbol: PortfolioColumn = {
  id: 1,
  field: 'displaySymbol',
  lanKey: 'SYMBOL',
  width: 120,
  cellClass: 'strong sym',
};
const quantity: PortfolioColumn = { id: 4, field: 'qty', lanKey: 'QUANTITY', width: 90, ...WHOLE };
const available: PortfolioColumn = {
  id: 5,
  field: 'availableQtyForSell',
  lanKey: 'AVAILABLE_QTY',
  width: 100,
  ...WHOLE,
};
const averageCost: PortfolioColumn = {
  id: 6,
  field: 'calculatedAvgCost',
  lanKey: 'AVG_COST',
  width: 90,
  type: 'formatNumber',
};
const price: PortfolioColumn = { id: 7, field: 'mktPrice', lanKey: 'MARKET_PRICE', width: 90, type: 'formatNumber' };
const cost: PortfolioColumn = { id: 8, field: 'costValue', lanKey: 'COST_VALUE', width: 110, aggFunc: 'sum', ...MONEY };
const worth: PortfolioColumn = {
  id: 9,
  field: 'marketValue',
  lanKey: 'MARKET_VALUE',
  width: 110,
  aggFunc: 'sum',
  ...MONEY,
};
const gain: PortfolioColumn = { id: 10, field: 'gainLoss', lanKey: 'GAIN_LOSS', width: 100, aggFunc: 'sum', ...GAIN };
const gainShare: PortfolioColumn = {
  id: 11,
  field: 'gainLossPercentage',
  lanKey: 'GAIN_LOSS_PER',
  width: 100,
  ...GAIN,
  showCurrency: false,
};
const buying: PortfolioColumn = { id: 12, field: 'buyPending', lanKey: 'BUY_PENDING', width: 90, ...WHOLE };
const selling: PortfolioColumn = { id: 13, field: 'sellPending', lanKey: 'SELL_PENDING', width: 90, ...WHOLE };
const pledged: PortfolioColumn = { id: 14, field: 'pledgedQty', lanKey: 'PLEDGED_QTY', width: 90, ...WHOLE };
const notifyLevel: PortfolioColumn = {
  id: 15,
  field: 'dayMarginNotifyLevel',
  lanKey: 'MARGIN_LEVEL',
  width: 100,
  isEnableForZyvMargin: true,
  ...WHOLE,
};
const expiry: PortfolioColumn = {
  id: 16,
  field: 'expireDate',
  lanKey: 'EXPIRY_DATE',
  width: 100,
  type: 'dateFormatter',
  enableOnlyForOptions: true,
};
const covered: PortfolioColumn = {
  id: 17,
  colId: 'coveredCallHoldingQty',
  valueGetter: ({ data }) => data?.totalCoveredCallHoldingQty,
  lanKey: 'COVERED_CALL_QTY',
  width: 110,
  isCoveredCall: true,
  ...WHOLE,
};
const accrued: PortfolioColumn = { id: 18, field: 'accruedInterest', lanKey: 'ACCRUED_INTEREST', width: 110, ...MONEY };

/** The positions of a portfolio. */
export const portfolioColumns = {
  columnDefs: [
    symbol,
    quantity,
    available,
    averageCost,
    price,
    cost,
    worth,
    gain,
    gainShare,
    buying,
    selling,
    pledged,
    notifyLevel,
    expiry,
    covered,
  ],
  columnDefsMobile: [symbol, quantity, worth, gain],
};

/** Fixed income in the portfolio analysis; the first three numbers belong to columns that can't be chosen. */
export const fixedIncomePositionColumns = {
  fixedIncomeColumnDefs: [symbol, quantity, averageCost, price, cost, worth, accrued, gain, gainShare],
  fixedIncomeColumnDefsMobile: [symbol, quantity, worth, gain],
};
