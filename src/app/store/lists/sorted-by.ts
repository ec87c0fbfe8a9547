import { InvestmentKind } from '@app/constants/investment-store';
import { TranslationKey } from '@app/core/localization/translations';

export interface SortedBy {
  /** Of the screener. */
  readonly column: string;
  readonly isAscending: boolean;
  /** Of a column of the table that the list of orders lacks. */
  readonly label?: TranslationKey | undefined;
}

/** These begin with the lowest, or with "A". */
const ascending = [
  '_symbolDesc',
  '_tcl2Desc',
  '_tcl3Desc',
  '_riskClass',
  '_minInvest',
  '_manager',
  '_goal',
  '_maturity',
];

export function sortedBy(column: string): SortedBy {
  return { column, isAscending: ascending.includes(column) };
}

/** The order of a list before the customer has chosen one. */
export function usualOrder(kind: InvestmentKind | undefined): SortedBy {
  return sortedBy(kind === InvestmentKind.FIXED_INCOME ? '_ytm' : '_return1Y');
}
