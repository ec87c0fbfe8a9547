import { CacheEntry, CacheRequest } from './cache-request';

type Result<T> = T | Promise<T>;

/** One data store of the device. What fails throws or rejects; `DbController` makes one of it. */
export interface StoreController {
  get(request: CacheRequest): Result<CacheEntry | null>;
  put(request: CacheRequest): Result<void>;
  remove(request: CacheRequest): Result<void>;
  /** Removes the entries whose key begins with the prefix, in every language. */
  removeByPrefix(prefix: string): Result<void>;
  removeAll(): Result<void>;
  /** Removes expired entries; a failure is only logged. */
  garbageCollect(): Result<void>;
}
