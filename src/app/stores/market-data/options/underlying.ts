import { AssetClassTypes } from '@protocol/codes/instruments';
import { SymbolPair } from '@protocol/price/symbol-key';
import { StockEntity } from '../quotes/stock-entity';
import { isKnownText } from '../quotes/unset-values';

/** On which share the contract is; nothing for what is no contract, or not known yet. */
export function underlyingOf(
  contract: Pick<StockEntity, 'underlingStock' | 'underlyingExchange'> | undefined,
): SymbolPair | undefined {
  const { underlingStock, underlyingExchange } = contract ?? {};
  return isKnownText(underlyingExchange) && isKnownText(underlingStock)
    ? [underlyingExchange, underlingStock]
    : undefined;
}

/** The symbol in whose chain a contract stands; any other symbol has a chain of its own. */
export function chainSymbolOf(stock: StockEntity): SymbolPair {
  const { assetClass, exchangeCode, symbolCode, underlingStock } = stock;
  if (assetClass !== Number(AssetClassTypes.Options)) return [exchangeCode, symbolCode];
  return underlyingOf(stock) ?? [exchangeCode, underlingStock];
}
