import { AssetClassTypes } from '@protocol/codes/instruments';
import type { Market } from '../../market/market';
import { figuresOf, sharpeRatio, YearFigures, yearFigures } from '../../market/returns';
import { Holding, valuesTogether } from '../../market/values-together';
import type { TradeRecord } from '../accounts';
import { type InstrumentKind, kindOf } from '../instrument-kind';
import type { PortfolioHistory } from './portfolio-history';
import type { ReportScope } from './report-scope';

/** What people invest in; the prices of contracts on something else say nothing of a year. */
const investmentKinds: ReadonlySet<InstrumentKind> = new Set(['share', 'fund', 'strategy', 'bond', 'crypto']);

/** Stands for the customer's portfolio among the products in it. */
const PORTFOLIO = 'PORT';

/** What a customer has invested in, and the shares in it. */
export interface Investments {
  readonly all: readonly Holding[];
  readonly equity: readonly Holding[];
}

interface RiskRow {
  readonly symbol: TradeRecord;
  readonly figures: YearFigures;
}

export function investmentsIn(scope: ReportScope, history: PortfolioHistory): Investments {
  const all = history
    .positions(scope.end)
    .filter(({ instrument, quantity }) => quantity > 0 && investmentKinds.has(kindOf(instrument)));
  return { all, equity: all.filter(({ instrument }) => instrument.assetClass === Number(AssetClassTypes.Equity)) };
}

/** Yearly risk and return, as fractions, and Sharpe ratio of what is held and of all of it together. */
export function riskReport(market: Market, { all, equity }: Investments): TradeRecord {
  const allRows = [together(market, 'ALL', all), ...all.map(holding => riskRow(market, holding))];
  const equityRows = [together(market, 'EQT', equity), ...equity.map(holding => riskRow(market, holding))];
  return {
    allRiskReturnData: allRows.map(returnRecord),
    equityRiskReturnData: equityRows.map(returnRecord),
    allSharpRatioData: allRows.map(sharpeRecord),
    equitySharpRatioData: equityRows.map(sharpeRecord),
  };
}

function riskRow(market: Market, { instrument }: Holding): RiskRow {
  const { exchangeCode, symbolCode, shortDesc, tcl2, tcl3, key } = instrument;
  return {
    symbol: { exchangeCode, symbolCode, description: shortDesc, tcl2, tcl3 },
    figures: yearFigures(market, key),
  };
}

function together(market: Market, symbolCode: string, holdings: readonly Holding[]): RiskRow {
  const figures = figuresOf(valuesTogether(market, holdings));
  return { symbol: { exchangeCode: PORTFOLIO, symbolCode }, figures };
}

function returnRecord({ symbol, figures }: RiskRow): TradeRecord {
  return { ...symbol, ...figures };
}

function sharpeRecord({ symbol, figures }: RiskRow): TradeRecord {
  return { ...symbol, sharpRatio: sharpeRatio(figures) };
}
