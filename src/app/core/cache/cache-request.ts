import { CacheCategory } from './cache-category';
import { CachePolicy, categorySettings } from './category-settings';
import { DataStoreId } from './data-stores';

/** What callers pass to the cache. */
export interface CacheParameters {
  readonly token: string;
  readonly category?: CacheCategory;
  readonly data?: unknown;
  readonly lan?: string;
}

/** An entry as it is stored. */
export interface CacheEntry {
  readonly key: string;
  /** Milliseconds since the epoch. */
  readonly persistTime: number;
  /** Milliseconds; null: never expires. */
  readonly ttl: number | null;
  readonly value: unknown;
  readonly lan: string;
}

export class CacheRequest {
  readonly token: string;
  readonly category: CacheCategory;
  readonly data: unknown;
  readonly language: string;
  readonly cachePolicy: CachePolicy;
  readonly store: DataStoreId;
  readonly ttl: number | null;

  constructor({ token, category, data, lan }: CacheParameters) {
    this.token = token;
    this.category = category && category in categorySettings ? category : CacheCategory.Default;
    this.data = data ?? null;
    this.language = lan ?? 'EN';
    const { cachePolicy, store, ttl } = categorySettings[this.category];
    this.cachePolicy = cachePolicy;
    this.store = store;
    this.ttl = ttl === null ? null : ttl * 1000;
  }

  toCacheEntry(now: number): CacheEntry {
    return { key: this.token, persistTime: now, ttl: this.ttl, value: this.data, lan: this.language };
  }
}

export function isExpired({ ttl, persistTime }: CacheEntry, now: number): boolean {
  return ttl !== null && now > persistTime + ttl;
}
