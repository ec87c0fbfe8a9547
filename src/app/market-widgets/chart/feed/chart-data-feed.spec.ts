/*
 * Checks the feed at both of its ends: the live candle of today and the older days that are loaded
 * on request. Quotes are written straight into a stock of the store, and history is answered
 * through the price surroundings, so the real stores work in between. The cases cover how often a
 * candle is handed on, which day counts as today, and where older days must stop.
 */
import { TestBed } from '@angular/core/testing';
import { tradingViewResolutions } from '@app/config/chart-resolutions';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { PriceSurroundings } from '@app/stores/market-data/testing';
import { BarRequest, ChartDataFeed } from './chart-data-feed';

describe('ChartDataFeed', () => {
  afterEach(() => {
    vi.useRealTimers();
  });

  it('hands on two candles of today a second at most, the last one always, and none of yesterday', () => {
    // Timers are faked before the feed is subscribed to, so that its throttling runs on the time
    // that the test advances.
    vi.useFakeTimers();
    TestBed.configureTestingModule({ providers: new PriceSurroundings().providers });
    const stock = TestBed.inject(ExchangeDataStore).getOrAddStock(['GLF', '1010']);
    stock.setReferenceData({});
    const day = { openPrice: 250, highPrice: 260, lowPrice: 240 };
    const closes: number[] = [];
    const live = TestBed.inject(ChartDataFeed).subscribeBars(stock);
    const subscription = live.subscribe(({ close }) => closes.push(close));
    // This trade is of the day before, so no candle comes of it and 249 is missing below.
    stock.setValues({ ...day, lastTradedDate: '20250603', lastTradePrice: 249, volume: 9 });
    // Quotes come every 90 ms. The first passes at once; 255, set at 450 ms, is the latest when
    // the 500 ms are over, and 259, set at 810 ms, when the next 500 are.
    for (let price = 250; price < 260; price++) {
      stock.setValues({ ...day, lastTradedDate: '20250604', lastTradePrice: price, volume: price });
      vi.advanceTimersByTime(90);
    }
    // Gives the last candle time to come out at the end of its interval.
    vi.advanceTimersByTime(5000);
    expect(closes).toEqual([250, 255, 259]);
    subscription.unsubscribe();
  });

  it.each([
    ['is tomorrow already', '20250605', '20250604'],
    ['is still yesterday', '20250603', '20250602'],
  ])('follows the price where it %s', (_, marketDate, dayBefore) => {
    TestBed.configureTestingModule({ providers: new PriceSurroundings().providers });
    const stock = TestBed.inject(ExchangeDataStore).getOrAddStock(['GLF', '1010']);
    stock.setReferenceData({});
    const closes: number[] = [];
    const live = TestBed.inject(ChartDataFeed).subscribeBars(stock);
    const day = { openPrice: 250, highPrice: 260, lowPrice: 240, marketDate };
    stock.setValues({ ...day, lastTradedDate: dayBefore, lastTradePrice: 249, volume: 9 });
    // A subscriber is sent the present state at once, so it can leave again directly. Here the
    // last trade is older than `marketDate`, and nothing is sent.
    live.subscribe(({ close }) => closes.push(close)).unsubscribe();
    stock.setValues({ ...day, lastTradedDate: marketDate, lastTradePrice: 255, volume: 1 });
    // Now the trade is of the market's own date, which counts before the date of the device, and
    // 255 comes through.
    live.subscribe(({ close }) => closes.push(close)).unsubscribe();
    expect(closes).toEqual([255]);
  });

  it('brings of older days none that the chart has already, whatever day it is for the device', () => {
    const price = new PriceSurroundings();
    TestBed.configureTestingModule({ providers: price.providers });
    const stock = TestBed.inject(ExchangeDataStore).getOrAddStock(['GLF', '1010']);
    const older: unknown[] = [];
    // The chart has the candle of 5 June already, so only those before its 00:00 UTC are wanted.
    const request = { stock, size: tradingViewResolutions['1D'], beforeMs: Date.UTC(2023, 5, 5), isAdjusted: false };
    TestBed.inject(ChartDataFeed)
      .getBars(request as BarRequest)
      .subscribe(answer => older.push(answer));
    // The answer holds 5 June nevertheless, and newest first. The feed drops it, since its time is
    // not below `beforeMs`, and gives the others oldest first.
    const HIST = ['2023-06-05', '2023-06-04', '2023-06-01'].map(date => ({ date, closePrice: 250 }));
    price.receive({ MT: 51, TKN: 'GLF~1010~1_E~L|1', HIST });
    expect(older).toMatchObject([
      { bars: [Date.UTC(2023, 5, 1), Date.UTC(2023, 5, 4)].map(timestamp => ({ timestamp })) },
    ]);
  });
});
