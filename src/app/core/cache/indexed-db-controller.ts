import { DBSchema, IDBPDatabase, IDBPObjectStore, openDB } from 'idb';
import { TimeIntervals } from '@app/config/time-intervals';
import { LoggerService } from '../logging/logger.service';
import { Clock } from '../platform/browser';
import { CacheEntry, CacheRequest, isExpired } from './cache-request';
import { DataStore } from './data-stores';
import { StoreController } from './store-controller';

interface CacheSchema extends DBSchema {
  veltaExtended: { key: [key: string, lan: string]; value: CacheEntry; indexes: { expiring: number } };
}

type Table = IDBPObjectStore<CacheSchema, ['veltaExtended'], 'veltaExtended', 'readwrite'>;

const TABLE = 'veltaExtended';

/** Keeps entries in a table of the indexed database, found by key and language. */
export class IndexedDbController implements StoreController {
  private database: Promise<IDBPDatabase<CacheSchema>> | undefined;

  constructor(
    private readonly dataStore: DataStore,
    private readonly clock: Clock,
    private readonly loggerService: LoggerService,
  ) {}

  async get({ token, language }: CacheRequest): Promise<CacheEntry | null> {
    return (await this.transact(table => table.get([token, language]))) ?? null;
  }

  async put(request: CacheRequest): Promise<void> {
    await this.transact(table => table.put(request.toCacheEntry(this.clock.now())));
  }

  async remove({ token, language }: CacheRequest): Promise<void> {
    await this.transact(table => table.delete([token, language]));
  }

  async removeByPrefix(prefix: string): Promise<void> {
    await this.transact(table => table.delete(IDBKeyRange.bound([prefix], [`${prefix}\uffff`])));
  }

  async removeAll(): Promise<void> {
    await this.transact(table => table.clear());
  }

  async garbageCollect(): Promise<void> {
    try {
      await this.transact(table => this.removeExpired(table));
    } catch (error) {
      this.loggerService.logWarning('Garbage collection failed in IndexedDB', 'IndexedDbController', error);
    }
  }

  /** The index holds only entries with a time to live, so that large master data is not read. */
  private async removeExpired(table: Table): Promise<void> {
    const now = this.clock.now();
    for await (const cursor of table.index('expiring')) {
      if (isExpired(cursor.value, now)) await cursor.delete();
    }
  }

  private async transact<T>(work: (table: Table) => Promise<T>): Promise<T> {
    const database = await (this.database ??= this.openInTime());
    const transaction = database.transaction(TABLE, 'readwrite');
    const answer = Promise.all([work(transaction.store), transaction.done]);
    const [result] = await this.inTime(answer, 'The database does not answer', () => Promise.resolve(database));
    return result;
  }

  private openInTime(): Promise<IDBPDatabase<CacheSchema>> {
    const opening = this.open();
    return this.inTime(opening, 'The database does not open', () => opening);
  }

  /**
   * Browsers sometimes leave a request without an answer: Safari does it when the page was loaded again in the middle of
   * one, until the tab is closed. The application goes on without a cache then. Nobody waits a second time; a database
   * that answers late is taken.
   */
  private inTime<T>(answer: Promise<T>, reason: string, late: () => Promise<IDBPDatabase<CacheSchema>>): Promise<T> {
    return new Promise((resolve, reject) => {
      const timeout = setTimeout(() => {
        const failure = new Error(reason);
        reject(failure);
        this.database = Promise.reject(failure);
        this.database.catch(() => undefined); // whoever asks next hears of it
        answer.then(
          () => (this.database = late()),
          () => undefined,
        );
      }, TimeIntervals.ThreeSeconds);
      answer.then(resolve, reject).finally(() => {
        clearTimeout(timeout);
      });
    });
  }

  private open(): Promise<IDBPDatabase<CacheSchema>> {
    const { name, version } = this.dataStore;
    const forget = () => (this.database = undefined);
    const opening = openDB<CacheSchema>(name, version, {
      upgrade: database => {
        const table = database.createObjectStore(TABLE, { keyPath: ['key', 'lan'] });
        table.createIndex('expiring', 'ttl');
      },
      terminated: forget,
      // A newer application in another tab wants to change the table.
      blocking: (_current, _wanted, event) => {
        (event.target as IDBDatabase).close();
        forget();
      },
    });
    opening.catch(forget); // the next request tries again
    return opening;
  }
}
