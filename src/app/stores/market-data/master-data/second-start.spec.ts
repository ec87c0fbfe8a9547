import 'fake-indexeddb/auto';
import { TestBed } from '@angular/core/testing';
import { CacheCategory } from '@app/core/cache/cache-category';
import { CacheService } from '@app/core/cache/cache.service';
import { TimeIntervals } from '@app/config/time-intervals';
import { SymbolKey } from '@protocol/price/symbol-key';
import { useHeadlessClient } from '../../../../testing/headless-client';
import { ExchangeDataStore } from '../quotes/exchange-data-store';
import { PriceMasterDataStore } from './price-master-data-store';

const { TenSeconds } = TimeIntervals;

/** On real lines, with what the device keeps from one start to the next. */
describe('The reference data of a device', () => {
  const { brokerage, client } = useHeadlessClient();

  afterEach(() => {
    vi.useRealTimers();
  });

  async function start(): Promise<void> {
    TestBed.resetTestingModule();
    await client.logIn('sara');
  }

  /** The symbols that are defined; those of holdings and watchlists may come on top, whenever they are asked for. */
  function defined(): Set<SymbolKey> {
    const stocks = [...TestBed.inject(ExchangeDataStore).stocks()];
    return new Set(stocks.filter(stock => stock.isMetaLoaded).map(stock => stock.exgStock));
  }

  /** What the device knows once it has stored the answers. */
  async function stored(): Promise<Set<SymbolKey>> {
    const store = TestBed.inject(PriceMasterDataStore);
    await vi.waitFor(() => {
      expect(store.awaitedAnswers.size).toBe(0);
    });
    await store.restoreMasterDataFromCache(); // reads after everything that is being written
    return defined();
  }

  it('is whole again at the second start, though lists are missing and answers get lost', async () => {
    await start();
    const whole = await stored();
    expect(whole.size).toBeGreaterThan(1500);
    const cache = TestBed.inject(CacheService);
    for (const token of ['TD|NSDQ', 'CD']) await cache.remove({ token, category: CacheCategory.Extended });
    await client.logOut();

    await brokerage.control('lose', { type: '41', times: 1 });
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'], shouldAdvanceTime: true });
    await start();
    expect(TestBed.inject(PriceMasterDataStore).getCurrencyDecimals('KWD')).toBe(3);
    await vi.advanceTimersByTimeAsync(TenSeconds); // then the client asks again
    await vi.waitFor(() => {
      const known = defined();
      expect([...whole].filter(key => !known.has(key))).toEqual([]);
    });
  }, 60_000);
});
