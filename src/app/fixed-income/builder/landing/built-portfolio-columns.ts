/*
 * Describes a row of the built portfolios and the columns that show it, one set for wide screens
 * and a shorter one for phones. The rows add ready texts to the record from the service, so the
 * columns only name a field. Columns that both sets need are made once and adjusted where they are
 * used.
 */
import { ManagedPortfolioRecord } from '@protocol/services/advisory-records';
import { date, moneyWithCurrency, percent, text } from '@app/widget-framework/grid/columns';
import { GridColumn } from '@app/widget-framework/grid/grid-column';

/**
 * The numbers are those of the record's status, and the texts for them are picked by the same
 * numbers as positions in a list, so a new status needs a text at its own place.
 */
export const PortfolioStatus = { BeingBought: 0, Held: 1, BeingSold: 2 } as const;

export interface BuiltPortfolioRow extends ManagedPortfolioRecord {
  /** Real or virtual money. */
  readonly kind: string;
  /** On which it was built. */
  readonly day: string;
  /**
   * Empty for a status that has no text.
   */
  readonly statusText: string;
  /** What phones have room for: whose money it is, or what is under way. */
  readonly shortStatus: string;
}

/**
 * A function because the widths differ: 220 in the full grid, 96 on phones.
 */
const nameOf = (minWidth: number) => text<BuiltPortfolioRow>('name', 'PORTFOLIO', { minWidth, cellClass: 'strong' });
const kind = text<BuiltPortfolioRow>('kind', 'KIND', { minWidth: 100 });
const value = moneyWithCurrency<BuiltPortfolioRow>('value', 'VALUE', { minWidth: 120 });
const result = percent<BuiltPortfolioRow>('returnPercentage', 'RETURN_PERCENTAGE', { minWidth: 80, isColoured: true });
const status = text<BuiltPortfolioRow>('statusText', 'STATUS', { minWidth: 100 });

export const builtPortfolioColumns: readonly GridColumn<BuiltPortfolioRow>[] = [
  nameOf(220),
  kind,
  value,
  result,
  date('day', 'DATE', { minWidth: 100, fitsFrom: 640 }),
  status,
  {
    colId: 'menu',
    headerName: '',
    width: 40,
    sortable: false,
    cellRenderer: 'action',
    cellRendererParams: { action: { lanKey: 'MORE', iconClass: 'ellipsis', callBackFn: 'openMenu' } },
  },
];

/** A finger opens the menu on the row itself. */
export const phoneColumns: readonly GridColumn<BuiltPortfolioRow>[] = [
  { ...nameOf(96), cellClass: 'strong has-two-lines' },
  { ...value, minWidth: 83, cellClass: 'num has-two-lines' },
  text('shortStatus', 'STATUS', { minWidth: 86, cellClass: 'has-two-lines' }),
];
