import { computed } from '@angular/core';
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
    const gainers = computed(() => store.getTopGainers(['GLF']));
    expect(gainers()).toEqual([]);
    receiveTopStocks('GLF', {
      topGainers: [
        { ...BANK, value: 0.0523 },
        { ...unnamed, value: 0.125 },
      ],
      topDivendYield: [{ ...BANK, value: 0.045 }],
      topLosers: [],
    });
    expect(gainers()).toEqual([
      { ...BANK, value: '5.23', stockLabel: 'BANK', stockDescription: 'Sample Bank' },
      { ...unnamed, value: '12.5', stockLabel: '-', stockDescription: '2020.GULF' },
    ]);
    expect(store.getTopDivendYield(['GLF'])[0]?.value).toBe('4.5');
    const available = Object.entries(store.availableData(['GLF'])).filter(([, isAvailable]) => isAvailable);
    expect(available.map(([name]) => name)).toEqual(['topGainers', 'topDivendYield']);
  });

  it('parts the indicators of signals', () => {
    store.getRecentHourlyBullishSignals(['GLF']);
    const signal = { ...BANK, value: 3, buyIndicatorsLastSession: 'RSI,MACD', sellIndicatorsLastSession: '' };
    price.receive({
      MT: 99,
      TYP: 2,
      TKN: 'GLF',
      SIGNALS: { recentHourlyBullishSignals: [signal], totalSignalCount: 12 },
    });
    expect(store.getRecentHourlyBullishSignals(['GLF'])).toMatchObject([
      {
        buyIndicatorsLastSessionArray: ['RSI', 'MACD'],
        sellIndicatorsLastSessionArray: [],
        buyIndicatorsPrevSessionArray: [],
        totalSignalCount: 12,
      },
    ]);
  });

  it('keeps the lists of each choice of exchanges, whatever other screens ask for', () => {
    const american = ['NSDQ', 'NYSE'];
    store.getTopGainers(['GLF']);
    store.getTopGainers(american);
    receiveTopStocks('NSDQ,NYSE', { topGainers: [{ exchangeCode: 'NSDQ', symbolCode: 'ACME', value: 1 }] });
    receiveTopStocks('GLF', { topGainers: [{ ...BANK, value: 1 }] });
    const symbols = [['GLF'], american].map(exchanges => store.getTopGainers(exchanges)[0]?.symbolCode);
    expect(symbols).toEqual(['1010', 'ACME']);
    expect(price.requests.map(({ parameters }) => parameters.exgs)).toEqual([['GLF'], american]);
  });
});
