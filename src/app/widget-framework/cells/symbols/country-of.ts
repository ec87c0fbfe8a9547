/*
 * Finds the country of a row by asking one source after another; the first known text wins.
 */
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { isKnownText } from '@app/stores/market-data/quotes/unset-values';
import { SymbolRow } from './symbol-row';

const GLOBAL_EXCHANGE = 'GLOBAL';

/** The country whose flag stands for a row; symbols on "GLOBAL" have that of their home exchange. */
export function countryOf(row: SymbolRow, exchangeDataStore: ExchangeDataStore): string | undefined {
  const { exchangeCode = '', symbolCode = '', baseExchange = '', country, countryCode } = row;
  const isGlobal = exchangeCode === GLOBAL_EXCHANGE;
  if (isGlobal && isKnownText(country)) return country.toLowerCase();
  // From here on a global row is looked up under `baseExchange`, any other under its own exchange.
  const home = isGlobal ? baseExchange : exchangeCode;
  const ofStock = exchangeDataStore.getOrAddStock([home, symbolCode]).country;
  if (isKnownText(ofStock)) return ofStock.toLowerCase();
  const ofExchange = exchangeDataStore.getOrAddExchange(home).countryCode;
  if (isKnownText(ofExchange)) return ofExchange.toLowerCase();
  // The last resort is returned as the row has it, not in lower case, and may be undefined.
  return isGlobal ? countryCode : country;
}
