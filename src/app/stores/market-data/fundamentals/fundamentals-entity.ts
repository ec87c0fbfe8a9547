import { watchFields } from '@app/core/live/watched-fields';
import { BaseEntity } from '../quotes/base-entity';
import {
  BalanceSheetSeries,
  EarningsColumns,
  IncomeSeries,
  KeyStatistics,
  RealTimeAdvice,
  StatementRow,
} from './fundamentals-shapes';

const fundamentalsFields = () => ({
  balanceSheetData: { labels: [], totalAssets: [], totalLiabilities: [], debtToAssets: [] } as BalanceSheetSeries,
  earningsData: { years: [], qData: [[], [], [], []] } as EarningsColumns,
  financeStmtData: [] as readonly StatementRow[],
  incomeStatementData: { labels: [], revenue: [], netIncome: [], profitMargin: [] } as IncomeSeries,
  keyStatData: undefined as KeyStatistics | undefined,
  /** Undefined while nobody advises to trade the share. */
  rtaData: undefined as RealTimeAdvice | undefined,
  /** Records of the segments that have no shape of their own, by segment. */
  otherSegments: {} as Readonly<Record<string, readonly object[]>>,
});

const FundamentalsBase = BaseEntity as abstract new () => BaseEntity & ReturnType<typeof fundamentalsFields>;

/** What is known of the company behind a share, in the form of charts and tables. */
export class FundamentalsEntity extends FundamentalsBase {
  constructor(exchangeCode: string, symbolCode: string) {
    super();
    watchFields(this, fundamentalsFields());
    this.exchangeCode = exchangeCode;
    this.symbolCode = symbolCode;
  }
}
