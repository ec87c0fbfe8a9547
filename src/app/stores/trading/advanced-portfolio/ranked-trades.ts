import { TradeRankRecord } from '@protocol/trade/report-records';
import { formatPriceValue } from '@app/core/formatting/number-text';
import { toNumber } from '../money/amounts';

/** One of the best or worst trades, as it is shown. */
export interface RankedTradeRow {
  /** With the exchange. */
  readonly symbol: string;
  readonly description: string;
  readonly startDate: string;
  readonly endDate: string;
  readonly profitOrLoss: string;
}

export function rankedTradeRow(
  { startDate = '', endDate = '', profitOrLoss }: TradeRankRecord,
  names: Pick<RankedTradeRow, 'symbol' | 'description'>,
): RankedTradeRow {
  return { ...names, startDate, endDate, profitOrLoss: formatPriceValue(toNumber(profitOrLoss), 2) };
}
