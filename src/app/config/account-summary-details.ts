import { AccountSummaryRecord } from '@protocol/trade/records';

/** One line of the account summary: a field and the translation key of its name. */
export interface AccountSummaryDetail {
  readonly field: keyof AccountSummaryRecord;
  readonly lanKey: string;
  /** A share, which no exchange rate changes. */
  readonly isPercentage?: boolean;
}

const limit: AccountSummaryDetail = { field: 'marginLimit', lanKey: 'MARGIN_LIMIT' };
const utilized: AccountSummaryDetail = { field: 'marginUtilized', lanKey: 'MARGIN_UTILIZED' };
const dayPower: AccountSummaryDetail = { field: 'dayMarginBuyingPower', lanKey: 'DAY_MARGIN_BUYING_POWER' };
const nightPower: AccountSummaryDetail = { field: 'overNightMarginBuyingPower', lanKey: 'OVERNIGHT_BUYING_POWER' };
/** Where there is no other power, it is called as in the order ticket. */
const marginPower: AccountSummaryDetail = { field: 'overNightMarginBuyingPower', lanKey: 'MRGIN_BUYING_POWER' };
const call: AccountSummaryDetail = { field: 'marginCallAmount', lanKey: 'MARGIN_CALL_AMOUNT' };
const derivativeMargins: readonly AccountSummaryDetail[] = [
  { field: 'initialMargin', lanKey: 'INITIAL_MARGIN' },
  { field: 'maintenanceMargin', lanKey: 'MAINTENANCE_MARGIN' },
  { field: 'marginLevel', lanKey: 'MARGIN_LEVEL', isPercentage: true },
];

/** What the account summary shows of portfolios that trade on margin. */
export const accountSummaryDetails = {
  marginDetails: [limit, utilized, dayPower, nightPower, call],
  dayMarginDetails: [limit, utilized, dayPower, call],
  overNightMarginDetails: [limit, utilized, marginPower, call],
  futureDerivativeMarginDetails: [{ field: 'futureBlock', lanKey: 'MAR_BLK' }, ...derivativeMargins],
  cfdDerivativeMarginDetails: [{ field: 'cfdBlock', lanKey: 'MAR_BLK' }, ...derivativeMargins],
  forexDerivativeMarginDetails: [{ field: 'forexBlock', lanKey: 'MAR_BLK' }, ...derivativeMargins],
} as const satisfies Readonly<Record<string, readonly AccountSummaryDetail[]>>;
