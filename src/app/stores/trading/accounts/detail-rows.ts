import { AccountCategory } from '@protocol/codes/accounts';
import { PortfolioRecord } from '@protocol/trade/records';
import { AccountSummaryDetail, accountSummaryDetails } from '@app/config/account-summary-details';

/** A line of a list of details. */
export interface DetailRow {
  readonly property: string;
  readonly value: number;
  readonly isNumber: boolean;
  readonly isPercentage?: boolean;
  readonly trimDecimalCondition: boolean;
}

/** What an institution shows in place of the lists that hold for everyone. */
export type DetailLists = Partial<Record<keyof typeof accountSummaryDetails, readonly AccountSummaryDetail[]>>;

/** Undefined for a portfolio that trades without margin. */
export function marginDetailList(
  { dayMarginEnabled, overNightMarginEnabled }: PortfolioRecord,
  override: DetailLists = {},
): readonly AccountSummaryDetail[] | undefined {
  const lists: Required<DetailLists> = { ...accountSummaryDetails, ...override };
  if (dayMarginEnabled) return overNightMarginEnabled ? lists.marginDetails : lists.dayMarginDetails;
  return overNightMarginEnabled ? lists.overNightMarginDetails : undefined;
}

/** Undefined for a portfolio that trades nothing on a deposit. */
export function derivativeDetailList({
  accountCategory,
}: PortfolioRecord): readonly AccountSummaryDetail[] | undefined {
  switch (accountCategory) {
    case AccountCategory.FUTURES:
      return accountSummaryDetails.futureDerivativeMarginDetails;
    case AccountCategory.CFD:
      return accountSummaryDetails.cfdDerivativeMarginDetails;
    case AccountCategory.FOREX:
      return accountSummaryDetails.forexDerivativeMarginDetails;
    default:
      return undefined;
  }
}
