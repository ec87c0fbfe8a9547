import { TestBed } from '@angular/core/testing';
import { OptionType } from '@protocol/codes/options';
import { PriceSurroundings } from '../testing';
import { endedContract } from './ended-contract';
import { ExchangeDataStore } from './exchange-data-store';

describe('Contracts that have ended', () => {
  it.each([
    ['ACME\\26X25\\102', '20261228', 'ACME 25 Dec 102 P', OptionType.Put],
    ['ACME\\27A08\\97.5', '20270109', 'ACME 08 Jan 97.5 C', OptionType.Call],
    ['ACME\\26X25\\102', '20261225', undefined, undefined],
    ['ACME', '20261228', undefined, undefined],
  ])('%s is on %s %s', (code, today, dispCode, optionType) => {
    const { dispCode: name, optionType: type } = endedContract(code, today) ?? {};
    expect([name, type]).toEqual([dispCode, optionType]);
  });

  it('are described as soon as their market is a day ahead', () => {
    TestBed.configureTestingModule({ providers: new PriceSurroundings().providers });
    const exchange = TestBed.inject(ExchangeDataStore).getOrAddExchange('OPRA');
    const stock = exchange.getOrAddStock('ACME\\66X24\\102');
    expect(stock.isMetaLoaded).toBe(false);
    exchange.setValues({ marketDate: '20661227' });
    expect(stock).toMatchObject({ isMetaLoaded: true, lotSize: 100, formattedStrikePrice: '102' });
  });
});
