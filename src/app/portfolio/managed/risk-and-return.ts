import { SymbolKey, symbolKey } from '@protocol/price/symbol-key';
import { tidyAmount } from '@app/stores/trading/money/amounts';
import { RiskReturnRecord, SharpeRatioRecord } from '@app/stores/trading/wealth/wealth-fields';
import { BetterReturns, regionAbove } from '@app/widget-framework/charts/risk-map';

/** What is looked at; the back end names the row of the whole so. */
export type PortfolioPart = 'ALL' | 'EQT';

type MeasuredRecord = Pick<RiskReturnRecord, 'exchangeCode' | 'symbolCode' | 'description' | 'tcl2' | 'tcl3'>;

export interface Measured<Record extends MeasuredRecord = MeasuredRecord> {
  readonly key: SymbolKey;
  readonly record: Record;
  readonly isPortfolio: boolean;
}

export interface RiskAndReturn extends Measured<RiskReturnRecord> {
  /** In per cent, as the return. */
  readonly risk: number;
  readonly return: number;
}

/** In place of an exchange it marks the portfolio among its products. */
export const PORTFOLIO = 'PORT';

/** The products and the portfolio itself; the row of the other part of the portfolio is left out. */
function measured<Record extends MeasuredRecord>(records: readonly Record[], part: PortfolioPart): Measured<Record>[] {
  return records
    .map(record => ({
      key: symbolKey(record.exchangeCode, record.symbolCode),
      record,
      isPortfolio: record.exchangeCode === PORTFOLIO,
    }))
    .filter(({ record, isPortfolio }) => !isPortfolio || record.symbolCode === part);
}

export function riskAndReturn(records: readonly RiskReturnRecord[], part: PortfolioPart): readonly RiskAndReturn[] {
  return measured(records, part).map(row => ({
    ...row,
    risk: tidyAmount(row.record.risk * 100),
    return: tidyAmount(row.record.return * 100),
  }));
}

export function sharpeRatios(
  records: readonly SharpeRatioRecord[],
  part: PortfolioPart,
): readonly Measured<SharpeRatioRecord>[] {
  return measured(records, part);
}

/** Also the row that is left out counts for its height, so it stays when the part changes. */
export function betterReturns(records: readonly RiskReturnRecord[], part: PortfolioPart): BetterReturns {
  const portfolio = riskAndReturn(records, part).find(({ isPortfolio }) => isPortfolio);
  return regionAbove(
    portfolio,
    records.map(record => tidyAmount(record.return * 100)),
  );
}
