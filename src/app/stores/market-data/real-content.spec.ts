import 'fake-indexeddb/auto';
import { TestBed } from '@angular/core/testing';
import { filter, firstValueFrom } from 'rxjs';
import { AlertOperation, AlertTypeCode } from '@protocol/codes/alerts';
import { CommonDataRequestKind } from '@protocol/codes/common-data';
import { Channels } from '@protocol/codes/connections';
import { ScreenerResultField } from '@protocol/codes/research';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { SymbolPair } from '@protocol/price/symbol-key';
import { StoreOverviewDataKind } from '@app/constants/investment-store';
import { NewsType } from '@app/constants/news';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { isolate } from '@app/core/formatting/isolate';
import { PriceParameters } from '@app/core/price/price-parameters';
import { PriceService } from '@app/core/price/price.service';
import { useMarketLines } from '../../../testing/market-lines';
import { AlertsDataStore } from './alerts/alerts-data-store';
import { FdPagesDataStore } from './fundamentals/fd-pages-data-store';
import { NewsAnnceDataStore } from './news/news-annce-data-store';
import { StoreFixedIncomeProfileDataStore } from './profiles/store-fixed-income-profile-data-store';
import { StoreProfileDataStore } from './profiles/store-profile-data-store';
import { UsProfileDataStore } from './profiles/us-profile-data-store';
import { UsProfileDataKind, UsProfileRequestKind } from './profiles/us-profile-kinds';
import { ResearchDataStore } from './research/research-data-store';
import { ScreenerDataStore } from './screener/screener-data-store';
import { SignalDataStore } from './signals/signal-data-store';
import { StoreMasterDataStore } from '@app/stores/store-lists/store-master-data-store';
import { StoreOverviewDataStore } from '@app/stores/store-lists/store-overview-data-store';
import { StoreWatchListDataStore } from '@app/stores/store-lists/store-watch-list-data-store';

const { Alerts } = CommonDataRequestKind;
const ACME: SymbolPair = ['NSDQ', 'ACME'];
const BANK: SymbolPair = ['GLF', '1010'];

/** What the simulated brokerage publishes beside prices, on real lines and in the stores. */
describe('News, alerts and research of the brokerage', () => {
  const brokerage = useMarketLines();

  function ask(kind: CommonDataRequestKind, parameters: PriceParameters): void {
    const priceService = TestBed.inject(PriceService);
    priceService.sendToPrice(true, Channels.PriceMeta, parameters, PriceMessageTypes.CommonDataRequest, kind);
  }

  it('lists news and announcements, and shows their full texts', async () => {
    const store = TestBed.inject(NewsAnnceDataStore);
    const period = { SD: '20200101000000', ED: '20991231235959' };
    const question = (kind: NewsType.News | NewsType.Ann, token: string, parameters: PriceParameters) =>
      store.headlines.get({ kind, token, parameters }, ['0']).items;
    const news = question(NewsType.News, 'GLF~1010', { exgSym: BANK, apm: { CAT: ['NEWS_SEARCH'], ...period } });
    const announcements = question(NewsType.Ann, 'GLF', { exgs: ['GLF'], apm: { CAT: ['ANNS'], ...period } });
    await vi.waitFor(() => {
      expect(Math.min(news.length, announcements.length)).toBeGreaterThan(5);
    });
    expect(news[0]).toMatchObject({ type: 'NEWS', heading: expect.stringMatching(/\w/) as string });

    for (const [item] of [news, announcements]) {
      const detail = item && store.details.get(item);
      await vi.waitFor(() => {
        expect(detail).toMatchObject({ id: item?.id, body: expect.stringContaining('_blank') as string });
      });
    }

    const countries = firstValueFrom(store.$newsFilterCountryListLoaded);
    store.requestNewsFilterCountryList();
    expect((await countries).map(({ countryCode }) => countryCode)).toContain('GO');
  });

  it('tells when an alert goes off, until the user has seen it', async () => {
    const store = TestBed.inject(AlertsDataStore);
    const popUps: unknown[] = [];
    TestBed.inject(NotificationService).listen(NotificationTypes.AlertPopUp, popUp => popUps.push(popUp), true);
    const alertIds = async () => {
      const answer = firstValueFrom(store.$activeData);
      store.requestAlertsList({ noOfRows: 50 });
      await answer;
      return store.getActiveAlertsList().map(({ alertId }) => alertId);
    };
    const before = await alertIds();

    const { quote } = await brokerage.control<{ quote: { lastTradePrice: number } }>('read', { symbol: 'NSDQ~ACME' });
    const price = Math.ceil(quote.lastTradePrice * 1.02);
    const criteria = { field: 'LAST', operator: 'GREATER_THAN', value: price, period: 'MIN1', expiry: 'ONE_WEEK' };
    const alert = {
      symbolCode: 'ACME',
      exchange: 'NSDQ',
      alertUniverse: 'symbol',
      type: AlertTypeCode.StocksPrices,
      values: JSON.stringify(criteria),
      channels: ['PUSH'],
    };
    ask(Alerts, { token: AlertOperation.Save, apm: { MTYPE: AlertOperation.Save, PARAM: alert } });
    await vi.waitFor(async () => {
      expect(await alertIds()).toHaveLength(before.length + 1);
    });

    await brokerage.control('price', { symbol: 'NSDQ~ACME', price: price + 1 });
    await vi.waitFor(() => {
      expect(popUps).toHaveLength(1);
    });
    const [{ data }] = popUps as [{ readonly data: readonly string[] }];
    const [now, wanted] = [price + 1, price].map(value => isolate(`${value} USD`));
    expect(data.slice(0, 2)).toEqual([`${isolate('ACME')}: Last is ${now}`, `Your alert: Last at or above ${wanted}`]);
    expect(await alertIds()).toEqual(before);
    const unseen = firstValueFrom(
      store.$dataLoaded.pipe(filter(({ responseData }) => !!responseData?.isSeenTriggeredData)),
    );
    store.requestAlertsList({ isNotificationList: true, isSeen: false, noOfRows: 50 });
    await unseen;
    const [notification] = store.getNotificationList();
    expect(notification?.alertObj.symbolCode).toBe('ACME');

    const notificationId = notification?.notificationId;
    const seen = firstValueFrom(
      store.$dataLoaded.pipe(filter(({ responseData }) => !!responseData?.isAcknowledgementSuccess)),
    );
    await store.acknowledge(notificationId ?? '');
    expect((await seen).responseData?.notoficationId).toBe(notificationId);
  });

  it('opens the fundamental data and the research on a share', async () => {
    const pages = TestBed.inject(FdPagesDataStore);
    const company = pages.getOrAddStock(ACME);
    await firstValueFrom(pages.dataLoadedObserver.pipe(filter(Boolean)));
    expect(company.incomeStatementData).not.toEqual([]);

    const research = TestBed.inject(ResearchDataStore);
    const question = { SD: '20200101000000', ED: '20991231235959', EXG: ['GLF'] };
    const reports = research.getResearchData(question);
    await vi.waitFor(() => {
      expect(research.reports.stateOf(question)).toBe('there');
    });
    expect(reports.dataArray.length).toBeGreaterThan(0);

    const signals = TestBed.inject(SignalDataStore);
    const symbol = signals.stocks.get(ACME);
    await vi.waitFor(() => {
      expect(signals.stocks.stateOf(ACME)).toBe('there');
    });
    const all = [...symbol.recentDailyBullishSignals, ...symbol.recentDailyBearishSignals];
    expect(all.every(({ symbolCode, value }) => symbolCode === 'ACME' && value > 0)).toBe(true);
  });

  it('knows what analysts say of a company and its peers', async () => {
    const store = TestBed.inject(UsProfileDataStore);
    const share = store.getOrAddItem(ACME);
    const company = store.getOrAddCompanyProfileData(ACME);
    for (const kind of [UsProfileDataKind.All, UsProfileDataKind.Profile]) {
      await firstValueFrom(store.getDataLoadedSubsciption(kind, ACME).pipe(filter(Boolean)));
    }
    expect(share.analystView?.analystCount).toBeGreaterThan(0);
    expect(share.peers.length).toBeGreaterThan(2);
    expect(share.keyRatios.FR_VAL).not.toEqual([]);
    expect(company.isDataLoaded).toBe(true);
    const comparison = firstValueFrom(store.$comparisonData);
    const request = { customSymbolList: false, baseSymbol: ACME, period: '1YR' };
    store.requestPerformanceData(request, UsProfileRequestKind.PerfomanceChartOnly);
    const event = await comparison;
    expect(
      event.type === UsProfileRequestKind.PerfomanceChartOnly && event.dataMap.get('NSDQ~ACME')?.length,
    ).toBeGreaterThan(200);
  });

  it('finds shares by the rules of the screener', async () => {
    const store = TestBed.inject(ScreenerDataStore);
    const results = firstValueFrom(store.getScreenerResultNotification());
    store.getScreenerResults({ RULES: new Map(), COUNTRIES: [], SECTOR_GICS_SELECTOR: '*', PAGE_INDEX: 0 });
    const answer = await results;
    expect('SCREENER' in answer && answer.SCREENER?.[0]).toHaveProperty(ScreenerResultField.exchange);
  });

  it('offers the products of the investment store', async () => {
    const lists = TestBed.inject(StoreWatchListDataStore);
    const list = firstValueFrom(lists.$dataLoadedObserver);
    lists.sendWatchlistRequest(20, 0, '1', '_minInvest', '(_tcl2 == 51)', '');
    const { stockEntitylist, numberOfRecords } = await list;
    expect(stockEntitylist).toHaveLength(20);
    expect(numberOfRecords).toBe(40);

    const products = TestBed.inject(StoreProfileDataStore);
    const product = products.getOrAddItem([stockEntitylist[0]?.exchange ?? '', stockEntitylist[0]?.symbol ?? '']);
    await vi.waitFor(() => {
      expect(product.isDataLoaded).toBe(true);
    });

    const bonds = TestBed.inject(StoreFixedIncomeProfileDataStore);
    const bond = bonds.getOrAddItem(['BOND', 'B1']);
    await firstValueFrom(bond.getDataLoadedObs().pipe(filter(Boolean)));
    expect(bond.lastPercentage).toBeGreaterThan(0);

    const overview = TestBed.inject(StoreMasterDataStore);
    overview.requestOverviewData(StoreOverviewDataKind.AllData);
    overview.requestOverviewDataExtended();
    await vi.waitFor(() => {
      expect(overview.masterData.comparison?.length).toBeGreaterThan(3);
      expect(overview.bounds.get('').countValues.length).toBeGreaterThan(3);
    });
    const promoted = TestBed.inject(StoreOverviewDataStore);
    promoted.requestTopTradedSymbols();
    await vi.waitFor(() => {
      expect(promoted.topTradedSymbols).toHaveLength(5);
    });
  });
});
