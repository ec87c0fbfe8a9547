import { computed } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { SymbolPair } from '@protocol/price/symbol-key';
import { ExchangeDataStore } from '../quotes/exchange-data-store';
import { PriceSurroundings } from '../testing';
import { rootSeriesKey } from './option-chain';
import { OptionDataStore, OptionStoreUpdate } from './option-data-store';

const ACME: SymbolPair = ['NSDQ', 'ACME'];
const JUNE = '20250620';
const JULY = '20250718';

function row(strikePrice: number, optionDate = JUNE, term = 'M', rootSymbol = 'ACME') {
  const contract = (letter: string, optionType: number) => ({
    exchangeCode: 'OPRA',
    symbolCode: `${rootSymbol}\\25${letter}${optionDate.slice(6)}\\${strikePrice}`,
    optionType,
    strikePrice,
    optionDate,
  });
  return { optionDate, term, rootSymbol, strikePrice, call: contract('F', 1), put: contract('R', 2) };
}

describe('OptionDataStore', () => {
  let price: PriceSurroundings;
  let store: OptionDataStore;
  let heard: OptionStoreUpdate[];

  beforeEach(() => {
    price = new PriceSurroundings();
    TestBed.configureTestingModule({ providers: price.providers });
    store = TestBed.inject(OptionDataStore);
    const updates: OptionStoreUpdate[] = [];
    heard = updates;
    store.getOptionStoreUpdate(...ACME).subscribe(update => updates.push(update));
    store.requestAdjustedOptionChainMeta(ACME);
  });

  const DATES = [
    { optionDate: JUNE, term: 'W' },
    { optionDate: JUNE, term: 'M' },
    { optionDate: JULY, term: 'M' },
  ];
  const receive = (answer: object) => {
    price.receive({ MT: 47, TKN: 'NSDQ~ACME', STC: 200, ...answer });
  };
  const strikes = (expiry: string, term: 0 | 1, root: string) =>
    store.getOptionDataMap().get('NSDQ~ACME')?.dataMap[expiry]?.[term]?.[`OPRA~${root}`]?.strikePriceList;

  it('files the contracts of each expiry by term and root, by ascending strike', () => {
    receive({ DATES, ROWS: [row(105), row(95), row(100, JUNE, 'W'), row(100, JUNE, 'M', 'ACME1')] });
    receive({ DATES, ROWS: [row(110, JULY)] });
    expect(strikes(JUNE, 1, 'ACME')).toEqual([95, 105]);
    expect(strikes(JUNE, 1, 'ACME1')).toEqual([100]);
    expect(strikes(JUNE, 0, 'ACME')).toEqual([100]);
    expect(strikes(JULY, 1, 'ACME')).toEqual([110]);
    expect(heard.at(-1)).toMatchObject({ basePath: 'NSDQ~ACME', expDatesList: [JUNE, JULY] });
    expect(heard.at(-1)?.dataMap?.[JUNE]?.optionDataObj).toHaveLength(4);
  });

  it('describes the expiries, also a date that has two', () => {
    receive({ DATES, ROWS: [] });
    const entries = store.getOptionDataMap().get('NSDQ~ACME')?.optChainExpDatesList;
    expect(entries?.map(({ expTerm }) => expTerm)).toEqual([`${JUNE}~W`, `${JUNE}~M`, `${JULY}~M`]);
    expect(entries?.[0]).toMatchObject({ date: '20 Jun 2025', remDays: expect.stringMatching(/^1[56] DAYS/) });
  });

  it('uses the entities of contracts and underlying, and an empty one where a strike has no put', () => {
    const { put: _, ...onlyCall } = row(100);
    const { call: __, ...onlyPut } = row(105);
    receive({ DATES, ROWS: [onlyCall, onlyPut] });
    expect(strikes(JUNE, 1, 'ACME')).toEqual([100, 105]);
    const [entity] = store.getOptionDataMap().get('NSDQ~ACME')?.dataMap[JUNE]?.optionDataObj ?? [];
    const exchanges = TestBed.inject(ExchangeDataStore);
    expect(entity?.callObject).toBe(exchanges.getOrAddStock(['OPRA', onlyCall.call.symbolCode]));
    expect(entity?.baseObject).toBe(exchanges.getOrAddStock(ACME));
    expect(entity?.callObject.isMetaLoaded).toBe(true);
    expect(entity && rootSeriesKey(entity.callObject)).toBe('OPRA~ACME');
    expect(entity?.putObject).toMatchObject({ strikePrice: 100, symbolCode: '', isMetaLoaded: false });
  });

  it('tells that a symbol has no options, and late listeners what is known', () => {
    receive({ STC: -119, NOR: 0 });
    expect(heard).toEqual([{ basePath: 'NSDQ~ACME', dataMap: undefined, expDatesList: [], optChainExpDatesList: [] }]);
    receive({ DATES, ROWS: [row(100)] });
    receive({ STC: -1 });
    const late: unknown[] = [];
    store.getOptionStoreUpdate(...ACME).subscribe(({ expDatesList }) => late.push(expDatesList));
    expect(late).toEqual([[JUNE, JULY]]);
  });

  it('asks once for each expiry, again after a failure, and tells those who watch where it stands', () => {
    const ofJuly = { underlying: ACME, expiry: JULY };
    const state = computed(() => store.expiries.stateOf(ofJuly));
    store.requestAdjustedOptionChainMeta(ACME, JULY);
    expect(state()).toBe('awaited');
    receive({ TKN: 'NSDQ~ACME|20250718', STC: -1 });
    expect([state(), heard]).toEqual(['failed', []]);
    store.requestAdjustedOptionChainMeta(ACME, JULY);
    receive({ TKN: 'NSDQ~ACME|20250718', DATES, ROWS: [row(100, JULY)] });
    expect(state()).toBe('there');
    store.requestAdjustedOptionChainMeta(ACME, JULY);
    expect(price.requests.map(({ parameters }) => parameters)).toEqual([
      { exgSym: ACME, prm: undefined, token: 'NSDQ~ACME' },
      { exgSym: ACME, prm: JULY, token: 'NSDQ~ACME|20250718' },
      { exgSym: ACME, prm: JULY, token: 'NSDQ~ACME|20250718' },
    ]);
    receive({ STC: -119 });
    expect(store.expiries.stateOf({ underlying: ACME })).toBe('none');
  });

  it('tells what it knows already to those who ask for it', async () => {
    receive({ DATES, ROWS: [row(100)] });
    store.requestAdjustedOptionChainMeta(ACME);
    await vi.waitFor(() => {
      expect(heard).toHaveLength(2);
    });
  });

  it('takes and releases the prices of contracts', () => {
    store.subscribeOptionChainData([['OPRA', 'X']], true);
    store.subscribeOptionChainData([['OPRA', 'X']], false);
    expect(price.requests.slice(1)).toMatchObject([
      { subscribe: true, type: PriceMessageTypes.SnapshotSymbol, parameters: { exgSyms: [['OPRA', 'X']] } },
      { subscribe: false, type: PriceMessageTypes.SnapshotSymbol },
    ]);
  });
});
