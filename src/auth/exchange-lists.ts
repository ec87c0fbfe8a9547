/*
 * Turns the exchanges of a price login into lists of codes: all, default markets, and one list per
 * feed level. Along the way it writes the default flag and the feed level to each exchange's
 * record in the store, which is created if absent. Both are read from one comma-separated
 * parameter string.
 */
import { OVERNIGHT_EXCHANGE, PriceSubscriptionLevels } from '@protocol/codes/market-data';
import { PriceLoginExchange } from '@protocol/price/login';
import { ExchangeLists, exchangeListFields } from './market-fields';

export type PriceExchanges = Readonly<Record<string, Partial<PriceLoginExchange>>>;

interface FeedLevel {
  readonly level: PriceSubscriptionLevels;
  readonly list: keyof ExchangeLists;
}

/** By the number in the parameters of an exchange. */
const FEED_LEVELS: Readonly<Record<string, FeedLevel | undefined>> = {
  '0': { level: PriceSubscriptionLevels.Delayed, list: 'delayedExchangeList' },
  '1': { level: PriceSubscriptionLevels.LevelOne, list: 'level1ExchangeList' },
  '2': { level: PriceSubscriptionLevels.LevelTwo, list: 'level2ExchangeList' },
};

export interface ExchangeRecord {
  longDesc: string;
  countryCode: string;
  isDefaultMarket: boolean;
  priceSubscriptionLevel: PriceSubscriptionLevels;
}

export interface ExchangeStore {
  getOrAddExchange(exchangeCode: string): ExchangeRecord;
  getExchange(exchangeCode: string): ExchangeRecord | undefined;
}

/** Sorts the user's exchanges into lists and notes market and feed level on their entities. */
export function listExchanges(exchanges: PriceExchanges, store: ExchangeStore): ExchangeLists {
  // Takes in every code, also those without a known feed level.
  const lists: Record<keyof ExchangeLists, string[]> = { ...emptyLists(), exchangeList: Object.keys(exchanges) };
  for (const [code, { PRMS }] of Object.entries(exchanges)) {
    const exchange = store.getOrAddExchange(code);
    if (code === OVERNIGHT_EXCHANGE) describeOvernightExchange(exchange);
    exchange.isDefaultMarket = isDefaultMarket(PRMS);
    if (exchange.isDefaultMarket) lists.defaultExchangeList.push(code);
    // "1,2" is a default market with level two; "0,0" is no default market and delayed.
    const feed = FEED_LEVELS[PRMS?.split(',')[1] ?? ''];
    // With parameters missing or a number not in the table, the exchange joins no feed list and
    // its record keeps the level it had.
    if (!feed) continue;
    lists[feed.list].push(code);
    exchange.priceSubscriptionLevel = feed.level;
  }
  return lists;
}

/** "default market flag,feed level" */
export function isDefaultMarket(parameters: string | undefined): boolean {
  return parameters?.split(',')[0] === '1';
}

export function hasOvernightExchange(exchangeList: readonly string[]): boolean {
  return exchangeList.includes(OVERNIGHT_EXCHANGE);
}

function describeOvernightExchange(exchange: ExchangeRecord): void {
  exchange.longDesc = 'US Overnight Exchange';
  exchange.countryCode = 'US Overnight';
}

function emptyLists(): Record<keyof ExchangeLists, string[]> {
  // The cast makes the lists writable. `listExchanges` pushes into them, so each call needs fresh
  // arrays.
  return exchangeListFields() as Record<keyof ExchangeLists, string[]>;
}
