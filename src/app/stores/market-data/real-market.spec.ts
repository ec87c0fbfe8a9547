import 'fake-indexeddb/auto';
import { TestBed } from '@angular/core/testing';
import { Observable, filter, firstValueFrom, map } from 'rxjs';
import { ChartPeriod } from '@protocol/codes/market-data';
import { SymbolPair } from '@protocol/price/symbol-key';
import { ChartTimeWindowMode } from '@app/constants/charts';
import { BrokerageFigures, FollowedMarket } from '../../../testing/followed-market';
import { useMarketLines } from '../../../testing/market-lines';
import { ChartDataStore } from './charts/chart-data-store';
import { SupportAndResistanceDataStore } from './charts/support-and-resistance-data-store';
import { ContractSpecificationDataStore } from './contracts/contract-specification-data-store';
import { OptionDataStore } from './options/option-data-store';
import { ExchangeDataStore } from './quotes/exchange-data-store';
import { PriceStreamingResponseHandler } from './response-handler/price-streaming-response-handler';
import { TopStockDataStore } from './top-stocks/top-stock-data-store';
import { TimeAndSalesDataStore } from './trades/time-and-sales-data-store';

/** Events a second in all markets: about a tenth reaches the followed symbols, the rest goes to contracts. */
const BUSY = 10_000;
const ANSWERS = 1500;
const ACME: SymbolPair = ['NSDQ', 'ACME'];

/** The stores against the simulated brokerage, on real lines. */
describe('Market data of the brokerage', () => {
  const brokerage = useMarketLines();

  const nonEmpty = <T>(lists: Observable<readonly T[]>) =>
    firstValueFrom(lists.pipe(filter(({ length }) => length > 0)));

  it('is the same in the stores, when the market comes to rest and after a lost line', async () => {
    const market = await FollowedMarket.open(brokerage);
    market.logInAgainWhenLost();
    let answers = 0;
    TestBed.inject(PriceStreamingResponseHandler).appliedAnswers.subscribe(() => answers++);
    const trade = async () => {
      answers = 0;
      await brokerage.control('market', { rate: BUSY });
      await vi.waitFor(() => {
        expect(answers).toBeGreaterThan(ANSWERS);
      });
      await brokerage.control('market', { rate: 0 });
      await vi.waitFor(async () => {
        expect(await market.differences()).toEqual([]);
      });
    };

    await trade();
    await brokerage.control('drop', { user: 'sara', channel: 'Price' });
    await trade();
  }, 60_000);

  it('brings earlier trades behind the newest ones', async () => {
    const store = TestBed.inject(TimeAndSalesDataStore);
    const lengths = store.getLatestTradeEntitySubscription(ACME).pipe(
      filter(({ isReset }) => isReset === true),
      map(() => store.getTimeAndSalesDataArray(ACME).map(({ tradeSequence }) => tradeSequence)),
    );
    const first = firstValueFrom(lengths);
    store.subscribeRealtimeTimeAndSales(true, ACME);
    const newest = await first;
    const second = firstValueFrom(lengths);
    store.requestEarlierTrades(ACME);
    const all = await second;
    expect(all.length).toBeGreaterThan(newest.length);
    expect(all).toEqual(all.toSorted((one, other) => other - one));
    expect(new Set(all).size).toBe(all.length);
  });

  it('draws charts of days and minutes, with corporate actions', async () => {
    const store = TestBed.inject(ChartDataStore);
    const now = Math.floor(Date.now() / 1000);
    const { TimeWindow } = ChartTimeWindowMode;
    const history = await nonEmpty(store.getHistoryData(ACME, 5000, now - 10 * 31_536_000, now, true));
    const times = history.map(({ time }) => time);
    expect(times).toEqual([...new Set(times)].sort((one, other) => one - other));
    const { quote } = await brokerage.control<BrokerageFigures>('read', { symbol: 'NSDQ~ACME' });
    expect(history.at(-1)?.close).toBeCloseTo(quote.lastTradePrice, 0);
    const minutes = await nonEmpty(store.getChartData(ACME, ChartPeriod.OneDay, ChartPeriod.FiveMinutes, TimeWindow));
    expect(minutes.every(({ low, high, open, close }) => low <= Math.min(open, close) && high >= close)).toBe(true);
    const { corprateActions } = await firstValueFrom(store.getCorporateActionDataSubscriber('NSDQ~ACME'));
    expect(corprateActions.every(({ convertedEffectiveDate }) => convertedEffectiveDate > 0)).toBe(true);
    const bands = TestBed.inject(SupportAndResistanceDataStore).getSupportAndResistanceData(
      ...ACME,
      true,
      undefined,
      ChartPeriod.OneDay,
    );
    await vi.waitFor(() => {
      expect(bands?.dataArray[0]?.levelValue).toBeGreaterThan(0);
    });
  });

  it('knows option chains, contracts for difference and the best stocks', async () => {
    const options = TestBed.inject(OptionDataStore);
    const underlying = ACME;
    const { dataMap, expDatesList } = await vi.waitFor(() => {
      const chain = options.expiries.get({ underlying });
      expect(options.expiries.stateOf({ underlying })).toBe('there');
      return chain;
    });
    const rows = dataMap[expDatesList[0] ?? '']?.optionDataObj ?? [];
    expect(rows.length).toBeGreaterThan(5);
    expect(rows.every(({ callObject, putObject }) => callObject.strikePrice === putObject.strikePrice)).toBe(true);

    const contracts = TestBed.inject(ContractSpecificationDataStore);
    const gold = TestBed.inject(ExchangeDataStore).getOrAddStock(['STCFD', 'XAU']);
    const specification = contracts.getOrAddContractSpecification(gold);
    await firstValueFrom(contracts.specifications.isAnswered$(gold).pipe(filter(Boolean)));
    expect(specification.tradingHours).toMatch(/^\d{4}-\d{4}$/);

    const topStocks = TestBed.inject(TopStockDataStore);
    await vi.waitFor(() => {
      expect(topStocks.getTopActiveByVolume(['GLF'])[0]?.exchangeCode).toBe('GLF');
    });
  });
});
