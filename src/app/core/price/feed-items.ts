import { PriceMessageTypes } from '@protocol/price/message-types';
import { PriceRequestParameters, inPieces, symbolKeys } from '@protocol/price/request';
import { MAX_SYMBOLS_PER_REQUEST, readSymbolKey } from '@protocol/price/symbol-key';

const oneItemOnly: ReadonlySet<PriceMessageTypes> = new Set([
  PriceMessageTypes.DepthByPriceAllRecords,
  PriceMessageTypes.DepthByPriceLimitedRecords,
  PriceMessageTypes.DepthByOrderAllRecords,
  PriceMessageTypes.DepthByOrderLimitedRecords,
  PriceMessageTypes.TimeAndSalesSymbol,
  PriceMessageTypes.TimeAndSalesFullMarket,
]);

/** Types that only answers carry, and the requests that bring them: the server makes no difference between the two. */
const requestedTypes: Readonly<Partial<Record<PriceMessageTypes, PriceMessageTypes>>> = {
  [PriceMessageTypes.SnapshotSymbolCrypto]: PriceMessageTypes.SnapshotSymbol,
  [PriceMessageTypes.SnapshotSymbolOvernight]: PriceMessageTypes.SnapshotSymbol,
  [PriceMessageTypes.CryptoDepth]: PriceMessageTypes.DepthByPriceAllRecords,
  [PriceMessageTypes.CryptoDepthByPriceLimitedRecords]: PriceMessageTypes.DepthByPriceLimitedRecords,
};

export function requestedType(type: PriceMessageTypes): PriceMessageTypes {
  return requestedTypes[type] ?? type;
}

/** The symbol keys or exchange codes that a subscription names, without placeholders. */
export function feedItems(parameters: PriceRequestParameters): readonly string[] {
  const { exgs, exg = '' } = parameters;
  return symbolKeys(parameters)?.filter(key => readSymbolKey(key)) ?? (exgs ?? [exg]).filter(code => code !== '');
}

/** Requests for all the items, each of the size that the server takes. */
export function feedRequests(type: PriceMessageTypes, items: readonly string[]): readonly PriceRequestParameters[] {
  const symbols = items.filter(isSymbolKey);
  const exchanges = items.filter(item => !isSymbolKey(item));
  const size = oneItemOnly.has(type) ? 1 : MAX_SYMBOLS_PER_REQUEST;
  return [...inPieces(symbols, size).map(syms => ({ syms })), ...inPieces(exchanges, size).map(exgs => ({ exgs }))];
}

function isSymbolKey(item: string): boolean {
  return item.includes('~');
}
