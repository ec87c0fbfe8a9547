import { TestBed } from '@angular/core/testing';
import { PriceSurroundings } from '../testing';
import { SignalDataStore } from './signal-data-store';

describe('SignalDataStore', () => {
  it('asks for the signals of a symbol once and says when they are there', () => {
    const surroundings = new PriceSurroundings();
    TestBed.configureTestingModule({ providers: surroundings.providers });
    const store = TestBed.inject(SignalDataStore);
    const loaded: boolean[] = [];
    store.getDataLoadedObserver().subscribe(isLoaded => loaded.push(isLoaded));
    const stock = store.getOrAddStock(['NSDQ', 'ACME']);
    expect(store.getOrAddStock(['NSDQ', 'ACME'])).toBe(stock);
    expect(surroundings.requests).toMatchObject([{ kind: 2, parameters: { token: 'NSDQ~ACME' } }]);

    const signal = { exchangeCode: 'NSDQ', symbolCode: 'ACME', value: 3, buyIndicatorsLastSession: 'RSI,MACD' };
    const SIGNALS = { recentDailyBullishSignals: [signal], totalSignalCount: 1 };
    surroundings.receive({ MT: 99, TYP: 2, TKN: 'NSDQ', STC: 200, SIGNALS });
    surroundings.receive({ MT: 99, TYP: 2, TKN: 'NSDQ~ACME', STC: 200, SIGNALS });
    expect(loaded).toEqual([false, false, true]);
    expect(stock.recentDailyBullishSignals).toEqual([signal]);
    expect(stock.recentHourlyBullishSignals).toEqual([]);
  });
});
