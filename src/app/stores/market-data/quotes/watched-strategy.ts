import { OptionStrategyType, hasTwoLegs } from '@protocol/codes/options';
import { SymbolKey, SymbolPair } from '@protocol/price/symbol-key';
import type { StockEntity } from './stock-entity';

/** Two contracts that stand in a watchlist as one row. */
export interface WatchedStrategy {
  readonly strategy: OptionStrategyType;
  /** "OPRA|ACME\27B19\104,OPRA|ACME\27N19\104" */
  readonly keysList: string;
}

/** By which watchlists name it: "OPRA|ACME\27B19\104~OPRA|ACME\27N19\104~3". */
export function strategyKey({ strategy, keysList }: WatchedStrategy): SymbolKey {
  return `${keysList.replace(',', '~')}~${strategy}` as SymbolKey;
}

/** Nothing where the key names a single symbol. */
export function readStrategyKey(key: string): WatchedStrategy | undefined {
  const [first = '', second = '', type] = key.split('~');
  const keysList = [first, second].join();
  const strategy = Number(type) as OptionStrategyType;
  return hasTwoLegs(strategy) && legsIn(keysList).length === 2 ? { strategy, keysList } : undefined;
}

/** By which watchlists name the contracts of an order. */
export function watchedKey(
  strategy: OptionStrategyType,
  contracts: readonly Pick<StockEntity, 'exchangeCode' | 'exgStock' | 'symbolCode'>[],
): SymbolKey | undefined {
  if (!hasTwoLegs(strategy)) return contracts[0]?.exgStock;
  const keysList = contracts.map(({ exchangeCode, symbolCode }) => `${exchangeCode}|${symbolCode}`).join();
  return strategyKey({ strategy, keysList });
}

export function legsIn(keysList: string): readonly SymbolPair[] {
  return keysList.split(',').flatMap(leg => {
    const [exchange, symbol] = leg.split('|');
    return exchange && symbol ? [[exchange, symbol] as const] : [];
  });
}
