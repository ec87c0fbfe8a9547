import { TestBed } from '@angular/core/testing';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { PriceSurroundings } from '@app/stores/market-data/testing';
import { ChartDataFeed } from './chart-data-feed';

describe('ChartDataFeed', () => {
  afterEach(() => {
    vi.useRealTimers();
  });

  it('hands on two candles of today a second at most, the last one always, and none of yesterday', () => {
    vi.useFakeTimers();
    TestBed.configureTestingModule({ providers: new PriceSurroundings().providers });
    const stock = TestBed.inject(ExchangeDataStore).getOrAddStock(['GLF', '1010']);
    stock.setReferenceData({});
    const day = { openPrice: 250, highPrice: 260, lowPrice: 240 };
    const closes: number[] = [];
    const live = TestBed.inject(ChartDataFeed).subscribeBars(stock);
    const subscription = live.subscribe(({ close }) => closes.push(close));
    stock.setValues({ ...day, lastTradedDate: '20250603', lastTradePrice: 249, volume: 9 });
    for (let price = 250; price < 260; price++) {
      stock.setValues({ ...day, lastTradedDate: '20250604', lastTradePrice: price, volume: price });
      vi.advanceTimersByTime(90);
    }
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
    live.subscribe(({ close }) => closes.push(close)).unsubscribe();
    stock.setValues({ ...day, lastTradedDate: marketDate, lastTradePrice: 255, volume: 1 });
    live.subscribe(({ close }) => closes.push(close)).unsubscribe();
    expect(closes).toEqual([255]);
  });
});
