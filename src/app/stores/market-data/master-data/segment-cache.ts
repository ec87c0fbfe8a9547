import { MasterDataSegment } from '@protocol/codes/master-data-segments';
import { recordsIn } from '@protocol/price/answer-sections';
import { SymbolRecord } from '@protocol/price/records';
import { CacheCategory } from '@app/core/cache/cache-category';
import { CacheKeys } from '@app/core/cache/cache-keys';
import { CacheService } from '@app/core/cache/cache.service';
import { generateKeyWithPipe } from '@app/core/formatting/keys';
import { groupByExchange, mergeByExchange } from './by-exchange';

/** The list of the exchanges whose ticker definitions are on the device. */
const TICKER_EXCHANGES = generateKeyWithPipe(MasterDataSegment.TickerDef, 'EXGS');

/** `null`: the device has nothing of this application yet. */
export type CachedVersion = string | null;

/**
 * The reference data on the device, by language. Each write reads what it adds to, so everything happens in turn: two
 * answers in quick succession would lose one otherwise.
 */
export class SegmentCache {
  private lastTask: Promise<unknown> = Promise.resolve();

  constructor(
    private readonly cacheService: CacheService,
    private readonly appVersion: string,
  ) {}

  /** The application that wrote what is on the device. */
  readVersion(): Promise<CachedVersion> {
    return this.inTurn(() => this.get<string>(CacheKeys.appVersion, CacheCategory.Default));
  }

  read(segment: string): Promise<readonly object[] | null> {
    return this.inTurn(() => this.getRecords(segment));
  }

  readTickerExchanges(): Promise<readonly string[] | null> {
    return this.inTurn(() => this.getExchanges());
  }

  readTickers(exchangeCode: string): Promise<readonly SymbolRecord[] | null> {
    return this.inTurn(() => this.getRecords<SymbolRecord>(tickerKey(exchangeCode)));
  }

  /** Replaces the segment, or with `merge` only what belongs to the exchanges of the records. */
  addToCache(segment: string, records: readonly object[], merge = false): Promise<boolean> {
    return this.inTurn(async () => {
      const known = merge ? await this.getRecords(segment) : null;
      return this.put(segment, known ? mergeByExchange(known, records) : records);
    });
  }

  /** Replaces the definitions of the exchanges in the records; returns those that the device has taken. */
  addTickers(records: readonly SymbolRecord[]): Promise<readonly string[]> {
    return this.inTurn(async () => {
      const known = (await this.getExchanges()) ?? [];
      const byExchange = groupByExchange(records);
      await this.put(TICKER_EXCHANGES, [...new Set([...known, ...byExchange.keys()])]);
      const stored: string[] = [];
      for (const [exchangeCode, tickers] of byExchange) {
        if (await this.put(tickerKey(exchangeCode), tickers)) stored.push(exchangeCode);
      }
      return stored;
    });
  }

  /** After an update of the application: what the old one wrote may have another form. */
  clear(): Promise<void> {
    return this.inTurn(() => this.cacheService.clearStorage());
  }

  private inTurn<T>(task: () => Promise<T>): Promise<T> {
    const result = this.lastTask.then(task);
    this.lastTask = result.catch(() => undefined); // whoever asked hears of it
    return result;
  }

  private get<T>(token: string, category = CacheCategory.Extended): Promise<T | null> {
    return this.cacheService.find<T>({ token, category });
  }

  /** Whatever is no list counts as none, and is asked for again. */
  private async getRecords<T extends object>(token: string): Promise<readonly T[] | null> {
    const records = await this.get(token);
    return Array.isArray(records) ? recordsIn<T>(records) : null;
  }

  private async getExchanges(): Promise<readonly string[] | null> {
    const codes = await this.get(TICKER_EXCHANGES);
    return Array.isArray(codes) ? codes.filter(code => typeof code === 'string') : null;
  }

  private async put(token: string, data: readonly unknown[]): Promise<boolean> {
    await this.cacheService.put({ token: CacheKeys.appVersion, data: this.appVersion });
    return this.cacheService.put({ token, category: CacheCategory.Extended, data });
  }
}

function tickerKey(exchangeCode: string): string {
  return generateKeyWithPipe(MasterDataSegment.TickerDef, exchangeCode);
}
