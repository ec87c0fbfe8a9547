import { CacheCategory } from './cache-category';
import { CacheTtl } from './cache-ttl';
import { DataStoreId } from './data-stores';

/** How a request is served that is handed to the cache with its data. */
export type CachePolicy = 'NetworkOnly' | 'RateLimitedOnly' | 'CacheOrNetwork';

export interface CategorySettings {
  readonly cachePolicy: CachePolicy;
  /** Null: entries never expire. */
  readonly ttl: CacheTtl | null;
  readonly store: DataStoreId;
}

const setting: CategorySettings = { cachePolicy: 'NetworkOnly', ttl: null, store: 'VeltaDefault' };
const answer = { cachePolicy: 'NetworkOnly', store: 'VeltaExtended' } as const;
const kept: CategorySettings = { cachePolicy: 'NetworkOnly', ttl: null, store: 'VeltaPersistant' };

/** Chart answers are stored but never served in place of a request: their keys hold no dates. */
export const categorySettings: Readonly<Record<CacheCategory, CategorySettings>> = {
  [CacheCategory.Default]: setting,
  [CacheCategory.Layout]: setting,
  [CacheCategory.NivraUserSettings]: setting,
  [CacheCategory.HouseKeeping]: setting,
  [CacheCategory.Extended]: { ...answer, ttl: null },
  [CacheCategory.CachedRequests]: { ...answer, cachePolicy: 'CacheOrNetwork', ttl: CacheTtl.cacheOneDay },
  [CacheCategory.RateLimitedRequests]: { ...answer, cachePolicy: 'RateLimitedOnly', ttl: CacheTtl.upToDate },
  [CacheCategory.NonCachedRequests]: { ...answer, ttl: CacheTtl.upToDate },
  [CacheCategory.ChartOneMin]: { ...answer, ttl: CacheTtl.cacheOneMin },
  [CacheCategory.ChartFiveMin]: { ...answer, ttl: CacheTtl.cache5Min },
  [CacheCategory.ChartFifteenMin]: { ...answer, ttl: CacheTtl.cache15Min },
  [CacheCategory.ChartOneHour]: { ...answer, ttl: CacheTtl.cache60Min },
  [CacheCategory.Portfolio]: { ...answer, ttl: CacheTtl.cache5Min },
  [CacheCategory.ChartLayouts]: kept,
  [CacheCategory.Persistant]: kept,
};
