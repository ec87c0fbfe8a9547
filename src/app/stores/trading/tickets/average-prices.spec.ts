import { TestBed } from '@angular/core/testing';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { OptionStrategyType } from '@protocol/codes/options';
import { ExchangeDataStore } from '../../market-data/quotes/exchange-data-store';
import { TradingDesk } from '../submission/testing';
import { AveragePrices, FilledOrder } from './average-prices.service';

const { FixedIncome, Options } = AssetClassTypes;
const { LongStrangle } = OptionStrategyType;
const inDinars = { exchange: 'GLF', currency: 'KWD', filledQty: 800, filledValue: 190 };
const inDollars = { exchange: 'NSDQ', currency: 'USD', filledQty: 2, filledValue: 860 };

describe('AveragePrices', () => {
  it.each<[string, FilledOrder & { readonly exchange: string }, object, number | undefined]>([
    ['as the brokerage tells it', { ...inDinars, averagePrice: 237.4 }, {}, 237.4],
    ['in fils, of a value in dinars', inDinars, {}, 237.5],
    ['of one share, where a contract is for a hundred', inDollars, { assetClass: Options, lotSize: 100 }, 4.3],
    ['of no contract, where two are ordered together', { ...inDollars, optionStrategy: LongStrangle }, {}, undefined],
    ['of no bond, whose interest is in the value', inDollars, { assetClass: FixedIncome }, undefined],
    ['of no value in other money', { ...inDinars, currency: 'USD' }, {}, undefined],
    ['of no value that is rounded more than the price', inDollars, { decimalPlaces: 4 }, undefined],
    ['of nothing that is filled', { ...inDinars, filledQty: 0, filledValue: 0 }, {}, undefined],
    ['of no value that is missing', { ...inDinars, filledValue: undefined }, {}, undefined],
  ])('tells the price %s', (_, { exchange, ...order }, symbol, expected) => {
    new TradingDesk().list('1010', { decimalPlaces: 1, ...symbol }, exchange);
    const stockEntity = TestBed.inject(ExchangeDataStore).getOrAddStock([exchange, '1010']);
    expect(TestBed.inject(AveragePrices).of({ ...order, stockEntity })).toBe(expected);
  });
});
