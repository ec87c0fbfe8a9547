import 'fake-indexeddb/auto';
import { TestBed } from '@angular/core/testing';
import { Observable, filter, firstValueFrom, map } from 'rxjs';
import { Channels } from '@protocol/codes/connections';
import { ChartPeriod } from '@protocol/codes/market-data';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { SymbolPair, symbolKey } from '@protocol/price/symbol-key';
import { ChartTimeWindowMode } from '@app/constants/charts';
import { DepthDisplayLevels } from '@app/constants/market-screens';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { PriceAuthHandlerService } from '@app/core/price/login/price-auth-handler.service';
import { PriceService } from '@app/core/price/price.service';
import { BrokerageProcess } from '../../../testing/brokerage-process';
import { MarketLines } from '../../../testing/market-lines';
import { ChartDataStore } from './charts/chart-data-store';
import { SupportAndResistanceDataStore } from './charts/support-and-resistance-data-store';
import { ContractSpecificationDataStore } from './contracts/contract-specification-data-store';
import { DepthDataStore } from './depth/depth-data-store';
import { OptionDataStore } from './options/option-data-store';
import { ExchangeDataStore } from './quotes/exchange-data-store';
import { TopStockDataStore } from './top-stocks/top-stock-data-store';
import { TimeAndSalesDataStore } from './trades/time-and-sales-data-store';

const { ShowAllLevels, ShowFiveLevels } = DepthDisplayLevels;
const ACME: SymbolPair = ['NSDQ', 'ACME'];
const BANK: SymbolPair = ['GLF', '1010'];

interface Level {
  readonly price: number;
  readonly quantity: number;
}

/** The brokerage's own figures of a symbol. */
interface Figures {
  readonly depth: { readonly bids: readonly Level[]; readonly asks: readonly Level[] };
  readonly trades: readonly { readonly sequence: number; readonly price: number; readonly quantity: number }[];
  readonly quote: { readonly lastTradePrice: number; readonly volume: number };
}

/** The stores against the simulated brokerage, on real lines. */
describe('Market data of the brokerage', () => {
  let brokerage: BrokerageProcess;
  let lines: MarketLines;

  beforeAll(async () => {
    brokerage = await BrokerageProcess.start();
  }, 30_000);

  afterAll(() => {
    brokerage.stop();
  });

  beforeEach(async () => {
    lines = new MarketLines(brokerage.host);
    TestBed.configureTestingModule({ providers: [...lines.providers] });
    await lines.open();
  });

  afterEach(() => {
    lines.close();
    expect(lines.log.lines.filter(line => line.includes('Failed'))).toEqual([]);
  });

  const nonEmpty = <T>(lists: Observable<readonly T[]>) =>
    firstValueFrom(lists.pipe(filter(({ length }) => length > 0)));

  it('is the same in the stores, when the market comes to rest and after a lost line', async () => {
    const depthStore = TestBed.inject(DepthDataStore);
    const tradeStore = TestBed.inject(TimeAndSalesDataStore);
    const priceService = TestBed.inject(PriceService);
    const symbols = [ACME, BANK, ['NSDQ', 'WRLD'] as const];
    for (const exgSym of symbols) {
      depthStore.subscribeForStockUpdate(exgSym, true, ShowAllLevels);
      depthStore.subscribeForStockUpdate(exgSym, true, ShowFiveLevels);
      priceService.sendToPrice(true, Channels.Price, { exgSym }, PriceMessageTypes.DepthByPriceAllRecords);
      priceService.sendToPrice(true, Channels.Price, { exgSym }, PriceMessageTypes.DepthByPriceLimitedRecords);
      priceService.sendToPrice(true, Channels.Price, { exgSym }, PriceMessageTypes.SnapshotSymbol);
      tradeStore.subscribeRealtimeTimeAndSales(true, exgSym);
    }

    const shown = (exgSym: SymbolPair, level: DepthDisplayLevels, side: 0 | 1) =>
      depthStore
        .getDepthByPriceSymbol(exgSym, level)
        .displayPoints.map(pair => pair[side])
        .filter(({ depthQtyRaw }) => depthQtyRaw > 0)
        .map(({ depthValueRaw, depthQtyRaw }) => [depthValueRaw, depthQtyRaw]);
    const compare = async () => {
      for (const exgSym of symbols) {
        const { depth, trades, quote } = await brokerage.control<Figures>('read', { symbol: symbolKey(...exgSym) });
        const levels = (side: readonly Level[]) => side.map(({ price, quantity }) => [price, quantity]);
        for (const [side, expected] of [levels(depth.bids), levels(depth.asks)].entries()) {
          expect(shown(exgSym, ShowAllLevels, side as 0 | 1)).toEqual(expected);
          expect(shown(exgSym, ShowFiveLevels, side as 0 | 1)).toEqual(expected.slice(0, 5));
        }
        const kept = tradeStore.getTimeAndSalesDataArray(exgSym).slice(0, trades.length).toReversed();
        const figures = kept.map(trade => [trade.tradeSequence, trade.lastTradePrice, trade.lastQty]);
        expect(figures).toEqual(trades.map(({ sequence, price, quantity }) => [sequence, price, quantity]));
        const { lastTradePrice, volume } = quote;
        expect(TestBed.inject(ExchangeDataStore).getOrAddStock(exgSym)).toMatchObject({ lastTradePrice, volume });
      }
    };

    await brokerage.control('market', { rate: 2000 });
    await vi.waitFor(() => {
      expect(tradeStore.getTimeAndSalesDataArray(ACME).length).toBeGreaterThan(60);
    }, 10_000);
    await brokerage.control('market', { rate: 0 });
    await vi.waitFor(compare, 5000);

    TestBed.inject(NotificationService).listen(
      NotificationTypes.FailedEstablishConnection,
      () => TestBed.inject(PriceAuthHandlerService).authenticateConnection().subscribe(),
      true,
    );
    await brokerage.control('drop', { user: 'sara', channel: 'Price' });
    await brokerage.control('market', { rate: 2000 });
    const { quote } = await brokerage.control<Figures>('read', { symbol: 'NSDQ~ACME' });
    await vi.waitFor(
      () => {
        const { volume } = TestBed.inject(ExchangeDataStore).getOrAddStock(ACME);
        expect(volume).toBeGreaterThan(quote.volume);
      },
      { timeout: 15_000, interval: 100 },
    );
    await brokerage.control('market', { rate: 0 });
    await vi.waitFor(compare, 5000);
  }, 40_000);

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
    const { quote } = await brokerage.control<Figures>('read', { symbol: 'NSDQ~ACME' });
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
    const chain = firstValueFrom(options.getOptionStoreUpdate(...ACME));
    options.requestAdjustedOptionChainMeta(ACME);
    const { dataMap = {}, expDatesList } = await chain;
    const rows = dataMap[expDatesList[0] ?? '']?.optionDataObj ?? [];
    expect(rows.length).toBeGreaterThan(5);
    expect(rows.every(({ callObject, putObject }) => callObject.strikePrice === putObject.strikePrice)).toBe(true);

    const contracts = TestBed.inject(ContractSpecificationDataStore);
    const gold = TestBed.inject(ExchangeDataStore).getOrAddStock(['STCFD', 'XAU']);
    const loaded = firstValueFrom(contracts.dataLoadedObserver);
    const specification = contracts.getOrAddContractSpecification(gold);
    expect(await loaded).toBe('STCFD~XAU');
    expect(specification.tradingHours).toMatch(/^\d{4}-\d{4}$/);

    const topStocks = TestBed.inject(TopStockDataStore);
    topStocks.requestTopStocks(['GLF']);
    await firstValueFrom(topStocks.$dataLoaded.pipe(filter(Boolean)));
    await vi.waitFor(() => {
      expect(topStocks.getTopActiveByVolume()[0]?.exchangeCode).toBe('GLF');
    });
  });
});
