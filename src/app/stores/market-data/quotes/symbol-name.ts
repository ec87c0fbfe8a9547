import { isolate } from '@app/core/formatting/isolate';
import type { StockEntity } from './stock-entity';
import { isKnownText } from './unset-values';

/** In words, where there are any: what a beginner has read when he chose it. */
export function longSymbolName(
  stock: Pick<StockEntity, 'longDesc' | 'shortDesc' | 'dispCode' | 'symbolCode'> | undefined,
): string {
  return [stock?.longDesc, stock?.shortDesc].find(isKnownText) ?? symbolName(stock);
}

/** How customers know the symbol; its code until the reference data is there. */
export function symbolName(stock: Pick<StockEntity, 'dispCode' | 'symbolCode'> | undefined): string {
  const { dispCode, symbolCode = '' } = stock ?? {};
  return isKnownText(dispCode) ? dispCode : symbolCode;
}

/** What is ordered, such as "Sample Bank (1041 · GLF)". The name comes first: it gives the direction of the whole text. */
export function orderedSymbolName(
  stock: Pick<StockEntity, 'dispCode' | 'shortDesc' | 'symbolCode'>,
  exchangeCode: string,
): string {
  const [name, code] = [stock.shortDesc, symbolName(stock)];
  const symbol = [code, exchangeCode].join(' · ');
  return isKnownText(name) && name !== code ? `${name} (${isolate(symbol)})` : symbol;
}
