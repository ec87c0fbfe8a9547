import { TestBed } from '@angular/core/testing';
import { Channels } from '@protocol/codes/connections';
import { CorporateActionType } from '@protocol/codes/corporate-actions';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { SymbolPair } from '@protocol/price/symbol-key';
import { isolate } from '@app/core/formatting/isolate';
import { DataStoreUtilService } from '../data-store-util.service';
import { ExchangeDataStore } from '../quotes/exchange-data-store';
import { PriceSurroundings } from '../testing';
import { CorporateActionEntity } from './corporate-action-entity';
import { CorporateActionsDataStore } from './corporate-actions-data-store';

const { CashDividend, FundDividend, Merging, ReverseSplit, StockDividend, StockSplit } = CorporateActionType;
const BANK: SymbolPair = ['GLF', '1010'];
const symbol = { exchangeCode: 'GLF', symbolCode: '1010' };
const dividend = {
  ...symbol,
  corporateActionType: '7',
  dividendAmount: 5,
  currency: 'KWF',
  effectiveDate: '2025-05-12T00:00:00Z',
  paymentDate: '2025-05-26T00:00:00',
};

describe('CorporateActionsDataStore', () => {
  let price: PriceSurroundings;
  let store: CorporateActionsDataStore;

  beforeEach(() => {
    price = new PriceSurroundings();
    TestBed.configureTestingModule({ providers: price.providers });
    store = TestBed.inject(CorporateActionsDataStore);
  });

  const receive = (answer: object) => {
    price.receive({ MT: 53, TKN: 'GLF~1010', ...answer });
  };
  const loadBank = () => {
    TestBed.inject(ExchangeDataStore).getOrAddStock(BANK).setReferenceData({ currency: 'KWF' });
  };
  const isLoaded = (entity: CorporateActionEntity) => {
    let loaded = false;
    entity
      .getDataLoadedObserver()
      .subscribe(value => (loaded = value))
      .unsubscribe();
    return loaded;
  };

  it('asks once for the actions of a symbol', async () => {
    const entity = await store.getCorporateActionsForSymbol(BANK);
    expect(await store.getCorporateActionsForSymbol(BANK)).toBe(entity);
    expect([entity.corprateActions, isLoaded(entity)]).toEqual([[], false]);
    expect(price.requests).toMatchObject([
      {
        subscribe: true,
        channel: Channels.SearchServicesApi,
        type: PriceMessageTypes.CoperateActionsData,
        parameters: { exg: 'GLF', sym: '1010', keys: ['GLF~1010'], requiredFields: { length: 14 } },
      },
    ]);
  });

  it('makes marks of them once the symbol is known, oldest first', async () => {
    price.loadSegments({ CDX: [{ priceCurrency: 'KWF', settlementCurrency: 'KWD', priceFactor: 1000 }] });
    const entity = await store.getCorporateActionsForSymbol(BANK);
    const split = { ...symbol, corporateActionType: 5, splitFactor: 2, effectiveDate: '2024-01-10T00:00:00Z' };
    receive({ CORP_ACT: [dividend, { ...split, effectiveDate: null }, split] });
    expect(isLoaded(entity)).toBe(false);
    expect(price.requests[1]).toMatchObject({ type: PriceMessageTypes.SymbolMeta, parameters: { exgSyms: [BANK] } });
    loadBank();
    expect(isLoaded(entity)).toBe(true);
    expect(entity.corprateActions).toEqual([
      {
        date: '20240110',
        type: StockSplit,
        convertedEffectiveDate: Date.UTC(2024, 0, 10),
        effectiveDate: '10-01-2024',
        paymentDate: '',
        color: 'orange',
        displayLetter: 'S',
        description: 'SPLIT_FACTOR:\n\t\t\t\t\t\t2',
        factor: '2',
        terms: '2',
        announcedDate: '',
        dividendAmount: '',
        dividendPeriod: '',
        displayType: '',
      },
      {
        date: '20250512',
        type: CashDividend,
        convertedEffectiveDate: Date.UTC(2025, 4, 12),
        effectiveDate: '12-05-2025',
        paymentDate: '26-05-2025',
        color: 'blue',
        displayLetter: 'D',
        description: `CASH_DIVIDEND_PAYMENT: ${isolate('5 PRICE_UNIT_KWF')}`,
        dividendAmount: '5 PRICE_UNIT_KWF',
        terms: '5 PRICE_UNIT_KWF',
        announcedDate: '',
        dividendPeriod: '',
        displayType: '',
        factor: '',
      },
    ]);
  });

  it('knows that a symbol has none, and asks again after a failure', async () => {
    const entity = await store.getCorporateActionsForSymbol(BANK);
    receive({ STC: -1 });
    expect(isLoaded(entity)).toBe(false);
    expect(await store.getCorporateActionsForSymbol(BANK)).toBe(entity);
    await store.getCorporateActionsForSymbol(BANK);
    expect(price.requests).toHaveLength(2);
    receive({ STC: -119, NOR: 0 });
    expect([entity.corprateActions, isLoaded(entity)]).toEqual([[], true]);
  });

  it.each([
    { type: StockSplit, color: 'orange', description: 'SPLIT_FACTOR:\n\t\t\t\t\t\t0.25' },
    { type: ReverseSplit, color: 'green', description: 'SPLIT_FACTOR:\n\t\t\t\t\t\t0.25' },
    { type: CashDividend, color: 'blue', description: `CASH_DIVIDEND_PAYMENT: ${isolate('0.5 SAR')}` },
    { type: StockDividend, color: 'orange', description: '1 for 10' },
    { type: FundDividend, color: 'orange', description: '' },
    { type: Merging, color: 'green', description: '' },
  ])('describes the type $type', ({ type, color, description }) => {
    price.localization.language = {
      SPLIT_FACTOR: 'SPLIT_FACTOR',
      CASH_DIVIDEND_PAYMENT: 'CASH_DIVIDEND_PAYMENT',
      STOCK_DIVIDEND_DESC: '|NEW_VALUE| for |OLD_VALUE|',
    };
    const values = { splitFactor: 0.25, dividendAmount: 0.5, newRatio: 1, oldRatio: 10 };
    const record = { ...symbol, ...values, corporateActionType: String(type) };
    expect(store.getCorporateActionColor(type)).toBe(color);
    expect(store.getDescriptionFromCAType(record, 'SAR')).toBe(description);
  });

  it('forgets its texts with the language', async () => {
    const entity = await store.getCorporateActionsForSymbol(BANK);
    TestBed.inject(DataStoreUtilService).clearOnLanguageChange();
    expect(await store.getCorporateActionsForSymbol(BANK)).not.toBe(entity);
    expect(price.requests).toHaveLength(2);
  });
});
