import { TestBed } from '@angular/core/testing';
import { PriceSurroundings } from '../testing';
import { SignalDataStore } from './signal-data-store';

describe('SignalDataStore', () => {
  it('asks for the signals of a symbol once and says when they are there', () => {
    const surroundings = new PriceSurroundings();
    TestBed.configureTestingModule({ providers: surroundings.providers });
    const store = TestBed.inject(SignalDataStore);
    const stock = store.stocks.get(['NSDQ', 'ACME']);
    expect(store.stocks.get(['NSDQ', 'ACME'])).toBe(stock);
    expect(surroundings.requests).toMatchObject([{ kind: 2, parameters: { token: 'NSDQ~ACME' } }]);

    const signal = { exchangeCode: 'NSDQ', symbolCode: 'ACME', value: 3, buyIndicatorsLastSession: 'RSI,MACD' };
    const SIGNALS = { recentDailyBullishSignals: [signal], totalSignalCount: 1 };
    surroundings.receive({ MT: 99, TYP: 2, TKN: 'NSDQ', STC: 200, SIGNALS });
    expect(store.stocks.stateOf(['NSDQ', 'ACME'])).toBe('awaited');
    surroundings.receive({ MT: 99, TYP: 2, TKN: 'NSDQ~ACME', STC: 200, SIGNALS });
    expect(store.stocks.stateOf(['NSDQ', 'ACME'])).toBe('there');
    expect(stock.recentDailyBullishSignals).toEqual([signal]);
    expect(stock.recentHourlyBullishSignals).toEqual([]);

    const later = { recentDailyBullishSignals: null, recentDailyBearishSignals: [signal] };
    surroundings.receive({ MT: 99, TYP: 2, TKN: 'NSDQ~ACME', STC: 200, SIGNALS: later });
    expect([stock.recentDailyBullishSignals, stock.recentDailyBearishSignals]).toEqual([[], [signal]]);
    surroundings.receive({ MT: 99, TYP: 2, TKN: 'NSDQ~ACME', STC: 200 });
    expect(stock.recentDailyBearishSignals).toEqual([]);
  });
});
