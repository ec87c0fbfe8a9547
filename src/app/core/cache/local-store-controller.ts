import { LoggerService } from '../logging/logger.service';
import { Clock } from '../platform/browser';
import { CacheEntry, CacheRequest, isExpired } from './cache-request';
import { DataStore } from './data-stores';
import { StoreController } from './store-controller';

/** Keeps entries in the browser's key-value storage: one a key, whatever the language. */
export class LocalStoreController implements StoreController {
  private readonly prefix: string;

  constructor(
    dataStore: DataStore,
    private readonly storage: Storage,
    private readonly clock: Clock,
    private readonly loggerService: LoggerService,
  ) {
    this.prefix = `${dataStore.name}/${dataStore.storeName}/`;
  }

  get({ token }: CacheRequest): CacheEntry | null {
    return this.read(this.prefix + token);
  }

  put(request: CacheRequest): void {
    this.storage.setItem(this.prefix + request.token, JSON.stringify(request.toCacheEntry(this.clock.now())));
  }

  remove({ token }: CacheRequest): void {
    this.storage.removeItem(this.prefix + token);
  }

  removeByPrefix(prefix: string): void {
    for (const key of this.keys(prefix)) this.storage.removeItem(key);
  }

  removeAll(): void {
    this.removeByPrefix('');
  }

  garbageCollect(): void {
    try {
      this.keys().forEach(key => {
        this.removeExpired(key);
      });
      this.loggerService.logInfo('Garbage collection completed', 'CacheService');
    } catch (error) {
      const reason = error instanceof Error ? error.message : '';
      this.loggerService.logError(`Garbage collection failed : ${reason}`, 'LocalStoreController');
    }
  }

  private removeExpired(key: string): void {
    const entry = this.read(key);
    if (!entry || !isExpired(entry, this.clock.now())) return;
    this.storage.removeItem(key);
    this.loggerService.logInfo(`Key removed via Garbage Collection Process: ${entry.key}`, 'CacheService');
  }

  private read(key: string): CacheEntry | null {
    try {
      return JSON.parse(this.storage.getItem(key) ?? 'null') as CacheEntry | null;
    } catch {
      return null; // cut or foreign text counts as no entry
    }
  }

  private keys(prefix = ''): string[] {
    const keys = Array.from({ length: this.storage.length }, (_, index) => this.storage.key(index) ?? '');
    return keys.filter(key => key.startsWith(this.prefix + prefix));
  }
}
