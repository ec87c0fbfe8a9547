import { TestBed } from '@angular/core/testing';
import { CommonDataRequestKind } from '@protocol/codes/common-data';
import { ExchangeDataStore } from '../quotes/exchange-data-store';
import { StockEntity } from '../quotes/stock-entity';
import { PriceSurroundings } from '../testing';
import { ContractSpecificationDataStore } from './contract-specification-data-store';

describe('ContractSpecificationDataStore', () => {
  let price: PriceSurroundings;
  let store: ContractSpecificationDataStore;
  let gold: StockEntity;

  beforeEach(() => {
    price = new PriceSurroundings();
    TestBed.configureTestingModule({ providers: price.providers });
    store = TestBed.inject(ContractSpecificationDataStore);
    gold = TestBed.inject(ExchangeDataStore).getOrAddStock(['STCFD', 'XAU']);
  });

  const receive = (TKN: string) => {
    const CONTRACT_SPEC = [{ exchangeCode: 'STCFD', symbolCode: 'XAU', tradingHours: '0000-2400', lotSize: 100 }];
    price.receive({ MT: 99, TYP: 11, TKN, STC: 200, CONTRACT_SPEC });
  };

  it('asks once for the terms of a symbol and tells when they are there', () => {
    const specification = store.getOrAddContractSpecification(gold);
    expect(store.getOrAddContractSpecification(gold)).toBe(specification);
    expect(price.requests).toMatchObject([
      {
        kind: CommonDataRequestKind.Store,
        parameters: { exgSym: ['STCFD', 'XAU'], token: 'cfd_contract_specification' },
      },
    ]);
    receive('store_overview');
    expect([specification.tradingHours, store.specifications.stateOf(gold)]).toEqual(['-', 'awaited']);
    receive('cfd_contract_specification');
    expect(specification).toMatchObject({ tradingHours: '0000-2400', lotSize: 100, exchangeCode: 'STCFD' });
    expect(store.specifications.stateOf(gold)).toBe('there');
  });

  it('shows the live prices of the symbol beside the terms, and leaves the symbol as it is', () => {
    const specification = store.getOrAddContractSpecification(gold);
    const updates: unknown[] = [];
    gold.setReferenceData({ tcl1: 10, lotSize: 1, decimalPlaces: 2 });
    specification.getUpdatedValues().subscribe(stock => updates.push(stock));
    receive('cfd_contract_specification');
    gold.setValues({ lastTradePrice: 2300.5 });
    specification.financingType = 'IN_POINTS';
    expect(specification).toMatchObject({ lastTradePrice: 2300.5, tcl1: 10, exgStock: 'STCFD~XAU', lotSize: 100 });
    expect(updates).toEqual([gold]);
    expect(specification.live()).toBe(specification);
    expect(gold).toMatchObject({ lotSize: 1, financingType: '-' });
  });
});
