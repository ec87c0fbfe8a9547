import { PriceSubscriptionLevels } from '@protocol/codes/market-data';
import { PriceLoginExchange } from '@protocol/price/login';
import { ExchangeLists, exchangeListFields } from './market-fields';

export type PriceExchanges = Readonly<Record<string, Partial<PriceLoginExchange>>>;

const OVERNIGHT_EXCHANGE = 'USON';

/** By the number in the parameters of an exchange. */
const FEED_LEVELS = new Map([
  ['0', { level: PriceSubscriptionLevels.Delayed, list: 'delayedExchangeList' }],
  ['1', { level: PriceSubscriptionLevels.LevelOne, list: 'level1ExchangeList' }],
  ['2', { level: PriceSubscriptionLevels.LevelTwo, list: 'level2ExchangeList' }],
] as const);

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
  const lists: Record<keyof ExchangeLists, string[]> = { ...emptyLists(), exchangeList: Object.keys(exchanges) };
  for (const [code, { PRMS }] of Object.entries(exchanges)) {
    const exchange = store.getOrAddExchange(code);
    if (code === OVERNIGHT_EXCHANGE) describeOvernightExchange(exchange);
    if (isDefaultMarket(PRMS)) {
      lists.defaultExchangeList.push(code);
      exchange.isDefaultMarket = true;
    }
    const feed = feedLevel(PRMS);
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

function feedLevel(parameters = '') {
  const [, level] = parameters.split(',') as [string, ('0' | '1' | '2')?];
  return level && FEED_LEVELS.get(level);
}

function describeOvernightExchange(exchange: ExchangeRecord): void {
  exchange.longDesc = 'US Overnight Exchange';
  exchange.countryCode = 'US Overnight';
}

function emptyLists(): Record<keyof ExchangeLists, string[]> {
  return exchangeListFields() as Record<keyof ExchangeLists, string[]>;
}
