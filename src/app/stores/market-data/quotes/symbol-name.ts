import type { StockEntity } from './stock-entity';
import { isKnownText } from './unset-values';

/** How customers know the symbol; its code until the reference data is there. */
export function symbolName(stock: Pick<StockEntity, 'dispCode' | 'symbolCode'> | undefined): string {
  const { dispCode, symbolCode = '' } = stock ?? {};
  return isKnownText(dispCode) ? dispCode : symbolCode;
}
