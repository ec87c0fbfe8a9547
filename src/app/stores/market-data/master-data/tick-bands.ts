/*
 * Groups tick records into lists of bands, keyed by exchange or by exchange and sub-market; each
 * list keeps the order in which its records came.
 */
import { generateKey } from '@app/core/formatting/keys';
import { PriceTickMap, TickBand } from '../quotes/price-ticks';
import { TickRecord } from './segment-records';

/** Bands without a sub-market hold for the whole exchange. */
export function readTickBands(records: readonly TickRecord[]): PriceTickMap {
  const map = new Map<string, TickBand[]>();
  for (const { exchangeCode, marketID, ...band } of records) {
    const key = marketID ? generateKey(exchangeCode, marketID) : exchangeCode;
    map.set(key, [...(map.get(key) ?? []), band]);
  }
  return map;
}
