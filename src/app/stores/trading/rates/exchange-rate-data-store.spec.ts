import { computed } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { TradeMetaGroups } from '@protocol/trade/groups';
import { FinanceResponseTypes } from '@protocol/trade/response-types';
import { TradingSurroundings } from '../testing';
import { CurrencyRateType, ExchangeRateDataStore } from './exchange-rate-data-store';

describe('ExchangeRateDataStore', () => {
  let surroundings: TradingSurroundings;
  let store: ExchangeRateDataStore;
  const receive = (...exchangeRateList: readonly object[]) => {
    surroundings.answers.receive(TradeMetaGroups.Finance, FinanceResponseTypes.ExchangeRate, { exchangeRateList });
  };

  beforeEach(() => {
    surroundings = new TradingSurroundings();
    TestBed.configureTestingModule({ providers: surroundings.providers });
    store = TestBed.inject(ExchangeRateDataStore);
    receive({ buyCurrency: 'USD', targetCurrency: 'EUR', buyRate: 0.9, sellRate: 0.92 });
  });

  it.each([
    { to: 'EUR', from: 'USD', type: undefined, rate: 0.9 },
    { to: 'EUR', from: 'USD', type: CurrencyRateType.SellRate, rate: 0.92 },
    { to: 'EUR', from: 'USD', type: CurrencyRateType.Average, rate: 0.91 },
    { to: 'USD', from: 'EUR', type: undefined, rate: 1 },
    { to: 'USD', from: 'USD', type: CurrencyRateType.SellRate, rate: 1 },
  ])('converts from $from to $to by $rate (rate type $type)', ({ to, from, type, rate }) => {
    expect(store.getCurrencyRate(to, from, type)).toBe(rate);
  });

  it('replaces the rates that an answer names, and whoever shows an amount follows', () => {
    const rates = computed(() => [store.getCurrencyRate('EUR', 'USD'), store.getCurrencyRate('KWD', 'USD')]);
    receive({ buyCurrency: 'USD', targetCurrency: 'KWD', buyRate: 0.305, sellRate: 0.309 });
    expect(rates()).toEqual([0.9, 0.305]);
    receive({ buyCurrency: 'USD', targetCurrency: 'EUR', buyRate: 0.8, sellRate: 0.81 }, { buyCurrency: 'USD' });
    expect(rates()).toEqual([0.8, 0.305]);
  });

  it('warns once of a pair that nobody sent', () => {
    for (let count = 0; count < 3; count++) store.getCurrencyRate('USD', 'EUR');
    expect(surroundings.console.lines.filter(line => line.includes('EUR~USD'))).toHaveLength(1);
  });
});
