/*
 * Defines the columns for cash requests, once for the wide grid and once for phones, out of shared
 * pieces. The first four also serve the cancel dialog as requestFacts, and their order matters
 * there, since the dialog builds the name of the request from it. Phones do without the columns
 * for reference and reason and show the currency together with the amount.
 */
import { CashRequestRecord } from '@protocol/trade/history-records';
import { LocalizationKeyPrefix } from '@app/constants/localization-keys';
import { StatusCellStyleHelper } from '@app/widget-framework/cells/status-cell-style-helper';
import { code, dateTime, money, moneyWithCurrency, text } from '@app/widget-framework/grid/columns';
import { GridColumn } from '@app/widget-framework/grid/grid-column';

/** A request with what its button says; without a text it has none. */
export interface CashRequestRow extends CashRequestRecord {
  /**
   * Filled in by the component that shows the list; the button column reads it.
   */
  readonly label: string;
}

/**
 * The newest request stands on top until the customer sorts otherwise.
 */
const date: GridColumn<CashRequestRecord> = dateTime('date', 'DATE', { width: 84, initialSort: 'desc' });
const type: GridColumn<CashRequestRecord> = code('type', LocalizationKeyPrefix.CashRequestType, 'TYPE', {
  width: 96,
  fitsFrom: 420,
});
const amount: GridColumn<CashRequestRecord> = money('amount', 'AMOUNT', { width: 84 });
const currency: GridColumn<CashRequestRecord> = text('currency', 'CURRENCY', { width: 64, fitsFrom: 460 });

/** What a customer reads before he cancels a request. */
export const requestFacts = [date, type, amount, currency] as const;

/**
 * Typed for rows and kept out of requestFacts, so the cancel dialog doesn't show it.
 */
const status: GridColumn<CashRequestRow> = code('status', LocalizationKeyPrefix.TradeRequestStatus, 'STATUS', {
  width: 96,
  cellClass: 'status',
  cellStyle: StatusCellStyleHelper.requestStatusStyle,
});
/**
 * Has no heading and can't be sorted, as it holds an action and not a fact. Phones take it over
 * with other widths.
 */
const button: GridColumn<CashRequestRow> = {
  field: 'label',
  headerName: '',
  width: 104,
  sortable: false,
  cellRenderer: 'button',
};

/**
 * The cast is sound because a row is a record with a label added, so columns that read a record
 * can read a row as well. The widths add up to 864, of which the reason takes 240.
 */
export const requestColumns: readonly GridColumn<CashRequestRow>[] = [
  ...(requestFacts as readonly GridColumn<CashRequestRow>[]),
  status,
  text('requestId', 'REQUEST_REFERENCE', { width: 96, fitsFrom: 800 }),
  text('rejectReason', 'REASON', { width: 240, tooltipField: 'rejectReason', fitsFrom: 700 }),
  button,
];

/** The reason of a refusal stands behind the button. */
export const phoneRequestColumns: readonly GridColumn<CashRequestRow>[] = [
  { ...(date as GridColumn<CashRequestRow>), width: 78 },
  code('type', LocalizationKeyPrefix.CashRequestType, 'TYPE', {
    width: 78,
    minWidth: 74,
    fitsFrom: 350,
    cellClass: 'has-two-lines',
  }),
  moneyWithCurrency('amount', 'AMOUNT', { width: 83, minWidth: 46, cellClass: 'num has-two-lines' }),
  { ...status, width: 83, minWidth: 68 },
  { ...button, width: 68, minWidth: 58, cellClass: 'has-two-lines' },
];
