import { AssetClassTypes } from '@protocol/codes/instruments';
import { SymbolPair } from '@protocol/price/symbol-key';
import { StockEntity } from '../quotes/stock-entity';
import { isKnownText } from '../quotes/unset-values';

/** The symbol in whose chain a contract stands; any other symbol has a chain of its own. */
export function underlyingOf(stock: StockEntity): SymbolPair {
  const { assetClass, exchangeCode, symbolCode, underlyingExchange, underlingStock } = stock;
  if (assetClass !== Number(AssetClassTypes.Options)) return [exchangeCode, symbolCode];
  return [isKnownText(underlyingExchange) ? underlyingExchange : exchangeCode, underlingStock];
}
