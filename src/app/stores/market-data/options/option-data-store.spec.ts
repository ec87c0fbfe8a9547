/*
 * Tests how answers with option chains are filed, described and asked for. The store runs against
 * simulated price surroundings, which record the requests and deliver the answers. Before each
 * test the next expiry of one underlying is asked for, so an answer with the plain token has a
 * question to belong to. The tests then read the chain through the same question.
 */
import { computed } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { SymbolPair } from '@protocol/price/symbol-key';
import { ExchangeDataStore } from '../quotes/exchange-data-store';
import { PriceSurroundings } from '../testing';
import { rootSeriesKey } from './option-chain';
import { OptionDataStore } from './option-data-store';

const ACME: SymbolPair = ['NSDQ', 'ACME'];
const JUNE = '20250620';
const JULY = '20250718';

/**
 * One strike as the server sends it, by default a monthly contract of June. row(105) gives the
 * call ACME\25F20\105 and the put ACME\25R20\105. The term is not part of the symbol, so a weekly
 * and a monthly row of equal date, root and strike would share their contracts.
 */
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

  beforeEach(() => {
    price = new PriceSurroundings();
    TestBed.configureTestingModule({ providers: price.providers });
    store = TestBed.inject(OptionDataStore);
    // This is the first request in the list that the last test compares.
    store.expiries.get({ underlying: ACME });
  });

  const DATES = [
    { optionDate: JUNE, term: 'W' },
    { optionDate: JUNE, term: 'M' },
    { optionDate: JULY, term: 'M' },
  ];
  // The defaults make a successful answer to the question without a date. What a test passes comes
  // last and so can replace the token or the status.
  const receive = (answer: object) => {
    price.receive({ MT: 47, TKN: 'NSDQ~ACME', STC: 200, ...answer });
  };
  const chain = () => store.expiries.get({ underlying: ACME });
  const strikes = (expiry: string, term: 0 | 1, root: string) =>
    chain().dataMap[expiry]?.[term]?.[`OPRA~${root}`]?.strikePriceList;

  it('files the contracts of each expiry by term and root, by ascending strike', () => {
    // The strikes arrive as 105, 95, so the expected [95, 105] shows the sorting. The strike of
    // 100 appears once as weekly and once under another root, and neither may mix with the monthly
    // ones.
    receive({ DATES, ROWS: [row(105), row(95), row(100, JUNE, 'W'), row(100, JUNE, 'M', 'ACME1')] });
    receive({ DATES, ROWS: [row(110, JULY)] });
    expect(strikes(JUNE, 1, 'ACME')).toEqual([95, 105]);
    expect(strikes(JUNE, 1, 'ACME1')).toEqual([100]);
    expect(strikes(JUNE, 0, 'ACME')).toEqual([100]);
    expect(strikes(JULY, 1, 'ACME')).toEqual([110]);
    expect(chain().expDatesList).toEqual([JUNE, JULY]);
    // All four June rows are counted across terms and roots, and the later answer for July has
    // left them alone.
    expect(chain().dataMap[JUNE]?.optionDataObj).toHaveLength(4);
  });

  it('describes the expiries that are still to come, also a date that has two', () => {
    // The May date lies before today and drops out. June 20 stays twice, because its weekly and
    // monthly expiries are separate choices.
    receive({ DATES: [{ optionDate: '20250516', term: 'M' }, ...DATES], ROWS: [] });
    const entries = chain().optChainExpDatesList;
    expect(entries.map(({ expTerm }) => expTerm)).toEqual([`${JUNE}~W`, `${JUNE}~M`, `${JULY}~M`]);
    expect(entries[0]).toMatchObject({ date: '20 Jun 2025', remDays: '16 days' });
    receive({ DATES: [{ optionDate: '20250604', term: 'W' }], ROWS: [] });
    expect(chain().optChainExpDatesList[0]?.remDays).toMatch(/today/i);
  });

  it('counts the days to an expiry by the calendar of its market: in the evening in America UTC is a day ahead', () => {
    // This is 01:00 UTC on June 5. An offset of -240 minutes makes it 21:00 on June 4 at the
    // market, so an expiry on June 5 is one day away and not today.
    price.clock.time = Date.UTC(2025, 5, 5, 1);
    const market = TestBed.inject(ExchangeDataStore).getOrAddExchange('NSDQ');
    market.setValues({ timeZoneId: 'NSDQ', timeZoneOffset: -240 });
    receive({ DATES: [{ optionDate: '20250605', term: 'W' }], ROWS: [] });
    expect(chain().optChainExpDatesList[0]?.remDays).toBe('1 day');
  });

  it('uses the entities of contracts and underlying, and an empty one where a strike has no put', () => {
    // The first row lacks its put and the second its call. The strike 105 must still be listed,
    // although strikes are read from the call.
    const { put: _, ...onlyCall } = row(100);
    const { call: __, ...onlyPut } = row(105);
    receive({ DATES, ROWS: [onlyCall, onlyPut] });
    expect(strikes(JUNE, 1, 'ACME')).toEqual([100, 105]);
    const [entity] = chain().dataMap[JUNE]?.optionDataObj ?? [];
    const exchanges = TestBed.inject(ExchangeDataStore);
    expect(entity?.callObject).toBe(exchanges.getOrAddStock(['OPRA', onlyCall.call.symbolCode]));
    expect(entity?.baseObject).toBe(exchanges.getOrAddStock(ACME));
    expect(entity?.callObject.isMetaLoaded).toBe(true);
    expect(entity && rootSeriesKey(entity.callObject)).toBe('OPRA~ACME');
    expect(entity?.putObject).toMatchObject({ strikePrice: 100, symbolCode: '', isMetaLoaded: false });
  });

  it('keeps what it knows when a later answer is without data', () => {
    // With nothing known yet, the answer without data leads to the state "none" and an empty
    // chain. The failure further down comes after real data and must not clear the dates.
    receive({ STC: -119, NOR: 0 });
    expect([store.expiries.stateOf({ underlying: ACME }), chain().expDatesList]).toEqual(['none', []]);
    receive({ DATES, ROWS: [row(100)] });
    receive({ STC: -1 });
    expect(chain().expDatesList).toEqual([JUNE, JULY]);
  });

  it('asks once for each expiry, also for the next one by its name, and again after a failure', () => {
    const ofJuly = { underlying: ACME, expiry: JULY };
    const state = computed(() => store.expiries.stateOf(ofJuly));
    store.expiries.get(ofJuly);
    expect(state()).toBe('awaited');
    receive({ TKN: 'NSDQ~ACME|20250718', STC: -1 });
    expect(state()).toBe('failed');
    store.expiries.get(ofJuly);
    receive({ TKN: 'NSDQ~ACME|20250718', DATES, ROWS: [row(100, JULY)] });
    expect(state()).toBe('there');
    // This answer belongs to the question without a date. Its rows are of June, so June counts as
    // answered and the request for it below sends nothing.
    receive({ DATES, ROWS: [row(100)] });
    expect(store.expiries.stateOf({ underlying: ACME, expiry: JUNE })).toBe('there');
    store.expiries.get({ underlying: ACME, expiry: JUNE });
    store.expiries.get(ofJuly);
    // Three requests remain: the one made before the test, July, and July again after its failure.
    expect(price.requests.map(({ parameters }) => parameters)).toEqual([
      { exgSym: ACME, prm: undefined, token: 'NSDQ~ACME' },
      { exgSym: ACME, prm: JULY, token: 'NSDQ~ACME|20250718' },
      { exgSym: ACME, prm: JULY, token: 'NSDQ~ACME|20250718' },
    ]);
  });
});
