import { TradeMasterDataTypes as Kind } from '@protocol/codes/master-data';
import type { TradeRecord } from '../../accounts/accounts';
import type { Market } from '../../market/market';
import { exchangeConfiguration } from '../../orders/master-data';
import { isMarginable, tradingRules } from '../../orders/rules';
import { banks } from './banks';

/** Texts that only change when their data does, because clients keep the data under them. */
const versions: Readonly<Partial<Record<Kind, string>>> = {
  [Kind.MarginableSymbols]: '1',
  [Kind.RuleList]: '1',
  [Kind.ExchangeConfig]: '1',
  [Kind.MasterData]: '2',
};

export const masterDataVersions: readonly TradeRecord[] = Object.entries(versions).map(([kind, version]) => ({
  masterDataType: Number(kind),
  version,
}));

/** The file of one kind, or nothing for a kind that the brokerage doesn't publish. */
export function masterData(kind: Kind, market: Market): TradeRecord | undefined {
  const version = versions[kind];
  return version === undefined ? undefined : { masterDataType: kind, version, ...content(kind, market) };
}

function content(kind: Kind, market: Market): TradeRecord {
  switch (kind) {
    case Kind.MarginableSymbols:
      return { marginableSymbolList: marginableSymbols(market) };
    case Kind.RuleList:
      return { ruleList: tradingRules };
    case Kind.ExchangeConfig:
      return { exchangeLevelConfigList: exchangeConfiguration() };
    default:
      return banks;
  }
}

function marginableSymbols(market: Market): readonly TradeRecord[] {
  return [...market.instruments.values()]
    .filter(isMarginable)
    .map(({ exchangeCode, symbolCode }) => ({ exchange: exchangeCode, symbol: symbolCode }));
}
