import { TestBed } from '@angular/core/testing';
import { ExchangeDataStore } from '../quotes/exchange-data-store';
import { PriceSurroundings } from '../testing';
import { TopStockDataStore } from './top-stock-data-store';

const BANK = { exchangeCode: 'GLF', symbolCode: '1010' };

describe('TopStockDataStore', () => {
  let price: PriceSurroundings;
  let store: TopStockDataStore;

  beforeEach(() => {
    price = new PriceSurroundings();
    TestBed.configureTestingModule({ providers: price.providers });
    store = TestBed.inject(TopStockDataStore);
  });

  function receiveTopStocks(TKN: string, lists: object): void {
    price.receive({ MT: 99, TYP: 1, TKN, STC: 200, TOPSTOCKS: lists });
  }

  it('names the stocks of each list, writes fractions in per cent and says which lists there are', () => {
    const exchanges = TestBed.inject(ExchangeDataStore);
    exchanges.getOrAddExchange('GLF').setValues({ dispExgCode: 'GULF' });
    exchanges.getOrAddStock(['GLF', '1010']).setReferenceData({ dispCode: 'BANK', longDesc: 'Sample Bank' });
    const unnamed = { exchangeCode: 'GLF', symbolCode: '2020' };
    receiveTopStocks('1', {
      topGainers: [
        { ...BANK, value: 0.0523 },
        { ...unnamed, value: 0.125 },
      ],
      topDivendYield: [{ ...BANK, value: 4.5 }],
      topLosers: [],
    });
    expect(store.getTopGainers()).toEqual([
      { ...BANK, value: '5.23', stockLabel: 'BANK', stockDescription: 'Sample Bank' },
      { ...unnamed, value: '12.5', stockLabel: '-', stockDescription: '2020.GULF' },
    ]);
    expect(store.getTopDivendYield()[0]?.value).toBe(4.5);
    const available = Object.entries(store.availableData).filter(([, isAvailable]) => isAvailable);
    expect(available.map(([name]) => name)).toEqual(['topGainers', 'topDivendYield']);
    expect(store.$dataLoaded.value).toBe(true);
  });

  it('parts the indicators of signals', () => {
    const signal = { ...BANK, value: 3, buyIndicatorsLastSession: 'RSI,MACD', sellIndicatorsLastSession: '' };
    price.receive({
      MT: 99,
      TYP: 2,
      TKN: '1',
      SIGNALS: { recentHourlyBullishSignals: [signal], totalSignalCount: 12 },
    });
    expect(store.getRecentHourlyBullishSignals()).toMatchObject([
      {
        buyIndicatorsLastSessionArray: ['RSI', 'MACD'],
        sellIndicatorsLastSessionArray: [],
        buyIndicatorsPrevSessionArray: [],
        totalSignalCount: 12,
      },
    ]);
    expect(store.availableData).toMatchObject({ recentHourlyBullishSignals: true, recentDailyBullishSignals: false });
  });

  it('leaves the signals of a single symbol to the pages about it', () => {
    const SIGNALS = { recentDailyBullishSignals: [{ ...BANK, value: 3 }], totalSignalCount: 1 };
    price.receive({ MT: 99, TYP: 2, TKN: 'GLF~1010', SIGNALS });
    expect([store.getRecentDailyBullishSignals(), store.$dataLoaded.value]).toEqual([[], false]);
  });

  it('shows only the exchange that was asked for last', () => {
    store.requestTopStocks(['GLF']);
    store.requestTopStocks(['NSDQ', 'NYSE']);
    receiveTopStocks('GLF', { topGainers: [{ ...BANK, value: 1 }] });
    expect([store.getTopGainers(), store.$dataLoaded.value]).toEqual([[], false]);
    receiveTopStocks('NSDQ,NYSE', { topGainers: [{ exchangeCode: 'NSDQ', symbolCode: 'ACME', value: 1 }] });
    expect(store.getTopGainers()).toHaveLength(1);
    store.resetStore();
    expect([store.getTopGainers(), store.availableData.topGainers, store.$dataLoaded.value]).toEqual([
      [],
      false,
      false,
    ]);
  });
});
