/*
 * Turns a treasury bill record into a row that is ready to show: amounts become text with the
 * wanted decimals, days go through the formatter that the caller hands in, and months and rate
 * stay numbers.
 */
import { TreasuryBillRecord } from '@protocol/trade/report-records';
import { formatPriceValue } from '@app/core/formatting/number-text';
import { HeldBill } from '../accounts/treasury-savings.service';
import { toNumber } from '../money/amounts';

/** Savings in a treasury bill, as they are shown. */
export interface TreasuryPositionRow {
  readonly portfolio: string | undefined;
  /** Such as "USD 3M". */
  readonly saving: string;
  readonly months: number;
  readonly currency: string;
  readonly annualRate: number;
  readonly initialValue: string;
  /** "YYYY-MM-DD" */
  readonly fromDate: string;
  readonly toDate: string;
  readonly maturityValue: string;
}

export function treasuryPositionRow(
  record: TreasuryBillRecord & Partial<Pick<HeldBill, 'portfolio'>>,
  decimals: number,
  formatDay: (date: string | undefined) => string,
): TreasuryPositionRow {
  // The defaults stand in for undefined alone, not for null. Currency "USD" and maturity "3" give
  // the saving "USD 3M" and 3 months; without a maturity the text ends in a bare "M".
  const { currency = '', maturity = '', conversionRate, startingDate, expireTime } = record;
  return {
    portfolio: record.portfolio,
    saving: `${currency} ${maturity}M`,
    months: toNumber(maturity),
    currency,
    annualRate: toNumber(conversionRate),
    initialValue: formatPriceValue(toNumber(record.investmentAmount), decimals),
    fromDate: formatDay(startingDate),
    toDate: formatDay(expireTime),
    maturityValue: formatPriceValue(toNumber(record.valueAtMaturity), decimals),
  };
}
