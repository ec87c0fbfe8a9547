import { BaseEntity } from '../quotes/base-entity';
import {
  BalanceSheetSeries,
  EarningsColumns,
  IncomeSeries,
  KeyStatistics,
  RealTimeAdvice,
  StatementRow,
} from './fundamentals-shapes';

/** What is known of the company behind a share, in the form of charts and tables. */
export class FundamentalsEntity extends BaseEntity {
  balanceSheetData: BalanceSheetSeries = { labels: [], totalAssets: [], totalLiabilities: [], debtToAssets: [] };
  earningsData: EarningsColumns = { years: [], qData: [[], [], [], []] };
  financeStmtData: readonly StatementRow[] = [];
  incomeStatementData: IncomeSeries = { labels: [], revenue: [], netIncome: [], profitMargin: [] };
  keyStatData: KeyStatistics | undefined;
  /** Of all amounts; empty until the company has published its statements. */
  currency = '';
  /** Undefined while nobody advises to trade the share. */
  rtaData: RealTimeAdvice | undefined;
  /** Records of the segments that have no shape of their own, by segment. */
  otherSegments: Readonly<Record<string, readonly object[]>> = {};

  constructor(exchangeCode: string, symbolCode: string) {
    super();
    this.exchangeCode = exchangeCode;
    this.symbolCode = symbolCode;
  }
}
