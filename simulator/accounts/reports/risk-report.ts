import type { Instrument } from '../../market/instrument';
import type { Market } from '../../market/market';
import { changesOf, growthOf, yearlyRisk } from '../../market/returns';
import type { TradeRecord } from '../accounts';
import { type InstrumentKind, kindOf } from '../instrument-kind';
import type { PortfolioHistory } from './portfolio-history';
import type { ReportScope } from './report-scope';

const TRADING_DAYS_A_YEAR = 252;
/** Yearly return without risk. */
const SAFE_RETURN = 0.04;

/** What people invest in; the prices of contracts on something else say nothing of a year. */
const investments: ReadonlySet<InstrumentKind> = new Set(['share', 'fund', 'strategy', 'bond', 'crypto']);

/** Stands for the customer's portfolio among the products in it. */
const PORTFOLIO = 'PORT';

interface RiskRow {
  readonly symbol: TradeRecord;
  readonly isShare: boolean;
  /** Share of the portfolio. */
  readonly value: number;
  /** Change of each trading day, oldest first. */
  readonly changes: readonly number[];
}

/** Yearly risk and return, as fractions, and Sharpe ratio of what is held and of all of it together. */
export function riskReport(market: Market, scope: ReportScope, history: PortfolioHistory): TradeRecord {
  const held = history
    .positions(scope.end)
    .filter(({ instrument, quantity }) => quantity > 0 && investments.has(kindOf(instrument)));
  const rows = held.map(({ instrument, value }) =>
    riskRow(market, instrument, scope.amount(value, instrument.settlementCurrency)),
  );
  const all = [together('ALL', rows), ...rows];
  const shares = rows.filter(({ isShare }) => isShare);
  const equity = [together('EQT', shares), ...shares];
  return {
    allRiskReturnData: all.map(returnRecord),
    equityRiskReturnData: equity.map(returnRecord),
    allSharpRatioData: all.map(sharpeRecord),
    equitySharpRatioData: equity.map(sharpeRecord),
  };
}

function riskRow(market: Market, instrument: Instrument, value: number): RiskRow {
  const { exchangeCode, symbolCode, shortDesc, tcl2, tcl3 } = instrument;
  const closes = market
    .dayBars(instrument.key)
    .slice(-TRADING_DAYS_A_YEAR - 1)
    .map(bar => bar.close);
  return {
    symbol: { exchangeCode, symbolCode, description: shortDesc, tcl2, tcl3 },
    isShare: kindOf(instrument) === 'share',
    value,
    changes: changesOf(closes),
  };
}

/** The rows as one, each with its weight. */
function together(symbolCode: string, rows: readonly RiskRow[]): RiskRow {
  const value = rows.reduce((sum, row) => sum + row.value, 0);
  const days = Math.max(0, ...rows.map(row => row.changes.length));
  const changes = Array.from({ length: days }, (_, back) =>
    rows.reduce((sum, row) => sum + (row.value / value) * (row.changes.at(back - days) ?? 0), 0),
  );
  return { symbol: { exchangeCode: PORTFOLIO, symbolCode }, isShare: false, value, changes };
}

function returnRecord(row: RiskRow): TradeRecord {
  return {
    ...row.symbol,
    risk: Number(yearlyRisk(row.changes).toFixed(4)),
    return: Number(growthOf(row.changes).toFixed(4)),
  };
}

function sharpeRecord(row: RiskRow): TradeRecord {
  const risk = yearlyRisk(row.changes);
  return {
    ...row.symbol,
    sharpRatio: risk > 0 ? Number(((growthOf(row.changes) - SAFE_RETURN) / risk).toFixed(2)) : 0,
  };
}
