import { Injectable, inject } from '@angular/core';
import { LoggerService } from '../logging/logger.service';
import { CLOCK, LOCAL_STORAGE } from '../platform/browser';
import { CacheEntry, CacheRequest, isExpired } from './cache-request';
import { DataStore, DataStoreId, PERSISTENT_STORE, dataStores } from './data-stores';
import { IndexedDbController } from './indexed-db-controller';
import { LocalStoreController } from './local-store-controller';
import { StoreController } from './store-controller';

/** Leads each request to the data store of its category and gives out only what is still valid. */
@Injectable({ providedIn: 'root' })
export class DbController {
  private readonly clock = inject(CLOCK);
  private readonly loggerService = inject(LoggerService);
  private readonly localStorage = inject(LOCAL_STORAGE);
  private readonly stores = new Map(dataStores.map(store => [store.id, this.createController(store)]));

  async get(request: CacheRequest): Promise<CacheEntry | null> {
    try {
      return this.validate(request, await this.getStore(request.store).get(request));
    } catch (error) {
      this.warnNotFound(request);
      throw error;
    }
  }

  async put(request: CacheRequest): Promise<void> {
    await this.getStore(request.store).put(request);
  }

  async remove(request: CacheRequest): Promise<void> {
    await this.getStore(request.store).remove(request);
  }

  async removeByPrefix(store: DataStoreId, prefix: string): Promise<void> {
    await this.getStore(store).removeByPrefix(prefix);
  }

  async removeAll(request: CacheRequest): Promise<void> {
    await this.getStore(request.store).removeAll();
  }

  /** Empties every store but the persistent one. */
  async clean(): Promise<void> {
    const passing = dataStores.filter(({ id }) => id !== PERSISTENT_STORE);
    await Promise.all(passing.map(async ({ id }) => this.getStore(id).removeAll()));
  }

  async garbageCollect(): Promise<void> {
    await Promise.all([...this.stores.values()].map(async store => store.garbageCollect()));
  }

  private getStore(id: DataStoreId): StoreController {
    const store = this.stores.get(id);
    if (!store) throw new Error(`No data store ${id}`);
    return store;
  }

  private validate(request: CacheRequest, entry: CacheEntry | null): CacheEntry | null {
    if (!entry) {
      this.warnNotFound(request);
      return null;
    }
    if (!isExpired(entry, this.clock.now())) return entry;
    const times = `ttl: ${entry.ttl}, persisted: ${entry.persistTime}`;
    this.loggerService.logWarning(`Value for ${entry.key} expired in cache, ${times}`, 'DbController');
    return null;
  }

  private warnNotFound({ token }: CacheRequest): void {
    this.loggerService.logWarning(`value for ${token} not found in cache`, 'DbController');
  }

  private createController(store: DataStore): StoreController {
    return store.driver[0] === 'INDEXEDDB'
      ? new IndexedDbController(store, this.clock, this.loggerService)
      : new LocalStoreController(store, this.localStorage, this.clock, this.loggerService);
  }
}
