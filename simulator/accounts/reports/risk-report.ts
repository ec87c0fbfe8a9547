import type { SymbolKey } from '../../market/instrument';
import type { Market } from '../../market/market';
import type { TradeRecord } from '../accounts';
import { kindOf } from '../instrument-kind';
import { symbolFields } from './trade-reports';

const TRADING_DAYS_A_YEAR = 252;
/** Yearly return without risk, in per cent. */
const SAFE_RETURN = 4;

/** Yearly risk, return and Sharpe ratio of the symbols held, from a year of day bars. */
export function riskReport(market: Market, keys: readonly SymbolKey[]): TradeRecord {
  const rows = [...new Set(keys)].flatMap(key => riskRow(market, key) ?? []);
  const shares = rows.filter(({ isShare }) => isShare);
  const returns = (list: typeof rows): readonly TradeRecord[] =>
    list.map(({ symbol, figures }) => ({ ...symbol, ...figures }));
  const ratios = (list: typeof rows): readonly TradeRecord[] =>
    list.map(({ symbol, figures }) => ({
      ...symbol,
      sharpRatio: figures.risk > 0 ? Number(((figures.return - SAFE_RETURN) / figures.risk).toFixed(2)) : 0,
    }));
  return {
    allRiskReturnData: returns(rows),
    equityRiskReturnData: returns(shares),
    allSharpRatioData: ratios(rows),
    equitySharpRatioData: ratios(shares),
  };
}

interface RiskRow {
  readonly isShare: boolean;
  readonly symbol: TradeRecord;
  readonly figures: { readonly risk: number; readonly return: number };
}

function riskRow(market: Market, key: SymbolKey): RiskRow | undefined {
  const instrument = market.instruments.get(key);
  const closes = market
    .dayBars(key)
    .slice(-TRADING_DAYS_A_YEAR)
    .map(bar => bar.close);
  const [first = 0] = closes;
  if (!instrument || closes.length < 2 || first <= 0) return undefined;
  const changes = closes.slice(1).map((close, index) => close / (closes[index] ?? close) - 1);
  const mean = changes.reduce((sum, change) => sum + change, 0) / changes.length;
  const variance = changes.reduce((sum, change) => sum + (change - mean) ** 2, 0) / changes.length;
  const { exchange: exchangeCode, symbol: symbolCode } = symbolFields({ key });
  const { tcl2, tcl3, shortDesc } = instrument;
  return {
    isShare: kindOf(instrument) === 'share',
    symbol: { exchangeCode, symbolCode, description: shortDesc.EN, tcl2, tcl3 },
    figures: {
      risk: Number((Math.sqrt(variance * TRADING_DAYS_A_YEAR) * 100).toFixed(2)),
      return: Number((((closes.at(-1) ?? first) / first - 1) * 100).toFixed(2)),
    },
  };
}
