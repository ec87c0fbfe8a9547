import { TreasuryBillRecord } from '@protocol/trade/report-records';
import { formatPriceValue } from '@app/core/formatting/number-text';
import { toNumber } from '../money/amounts';

/** Savings in a treasury bill, as they are shown. */
export interface TreasuryPositionRow {
  /** Such as "USD 3M". */
  readonly saving: string;
  readonly annualRate: number;
  readonly initialValue: string;
  /** "YYYY-MM-DD" */
  readonly fromDate: string;
  readonly toDate: string;
  readonly maturityValue: string;
}

export function treasuryPositionRow(
  record: TreasuryBillRecord,
  decimals: number,
  formatDay: (date: string | undefined) => string,
): TreasuryPositionRow {
  const { currency = '', maturity = '', conversionRate, startingDate, expireTime } = record;
  return {
    saving: `${currency} ${maturity}M`,
    annualRate: toNumber(conversionRate),
    initialValue: formatPriceValue(toNumber(record.investmentAmount), decimals),
    fromDate: formatDay(startingDate),
    toDate: formatDay(expireTime),
    maturityValue: formatPriceValue(toNumber(record.valueAtMaturity), decimals),
  };
}
