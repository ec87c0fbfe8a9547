import { computed } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { StoreOverviewDataKind } from '@app/constants/investment-store';
import { PreferenceService } from '@app/core/preferences/preference.service';
import { PriceSurroundings } from '@app/stores/market-data/testing';
import { StoreChartDataStore } from './store-chart-data-store';
import { StoreMasterDataStore } from './store-master-data-store';
import { StoreOverviewDataStore } from './store-overview-data-store';

const ANSWER = { MT: 99, TYP: 11, STC: 200 };
const entry = (symbolCode: string) => ({
  exchangeCode: 'NSDQ',
  symbolCode,
  dispCode: symbolCode,
  return: 0.1,
  risk: 0.2,
});

describe('The overview of the investment store', () => {
  let surroundings: PriceSurroundings;
  let index: string;
  // Serves both preferences of the benchmark: the one for the exchange gives US, the other the
  // current index, which makes the key US~SPX5.
  const benchmark = (key: string) => (key.endsWith('exchange') ? 'US' : index);
  // The values are spread last, so a test can replace the successful status by passing its own
  // STC.
  const answer = (part: string, values: object) => {
    surroundings.receive({ ...ANSWER, TKN: `store_overview|${part}`, ...values });
  };

  beforeEach(() => {
    // Set anew each time because a test below switches to another index.
    index = 'SPX5';
    surroundings = new PriceSurroundings();
    const preferences = { provide: PreferenceService, useValue: { getPrefAsString: benchmark } };
    TestBed.configureTestingModule({ providers: [...surroundings.providers, preferences] });
  });

  it('asks for its parts beside the chosen benchmark', () => {
    const store = TestBed.inject(StoreMasterDataStore);
    store.requestOverviewData(StoreOverviewDataKind.AllData);
    store.requestOverviewData(StoreOverviewDataKind.SymbolData, 'NSDQ~WRLD');
    // Symbol data without a key asks for nothing, so these four calls lead to three requests.
    store.requestOverviewData(StoreOverviewDataKind.SymbolData);
    store.requestOverviewDataExtended('(_tcl2 == 51)');
    const sent = surroundings.requests.map(({ parameters: { syms, apm } }) => [
      syms,
      apm?.['CAT'],
      apm?.['BENCHMARK'] ?? apm?.['FNC'],
    ]);
    const overview = ['INSTRUMENT_INFO', 'COMPARISON', 'PERF'];
    expect(sent).toEqual([
      [undefined, overview, 'US~SPX5'],
      [['NSDQ~WRLD'], overview, 'US~SPX5'],
      [undefined, ['MIN_MAX', 'COUNTS'], '(_tcl2 == 51)'],
    ]);
  });

  it('puts its answers together, whatever their order', () => {
    const store = TestBed.inject(StoreMasterDataStore);
    const loaded: boolean[] = [];
    store.$masterDataLoaded.subscribe(isLoaded => loaded.push(isLoaded));
    store.requestOverviewData(StoreOverviewDataKind.AllData);
    store.requestOverviewData(StoreOverviewDataKind.SymbolData, 'NSDQ~B');
    store.requestOverviewDataExtended('(a || b)');
    store.requestOverviewDataExtended('(c)');
    const PERF = { mappings: [{ id: 'S1', value: 'A' }], data: [{ date: 1, S1: 100 }] };
    // The added product answers before the overview. Of its two records only B is kept as added; A
    // is left to the answer of the overview, or it would stand in the comparison twice.
    answer('NSDQ~B', { COMPARISON: [entry('A'), entry('B')], PERF });
    answer('overview', { COMPARISON: [entry('A')], INSTRUMENT_INFO: { 51: { count: 14 } }, PERF });
    // Takes the token from the third request, the one for (a || b). Its term is encoded there, so
    // the bars within it can't be mistaken for the separators of the token.
    const bounds = surroundings.requests[2]?.parameters.token?.replace('store_overview|', '') ?? '';
    answer(bounds, { MIN_MAX: [{ id: '_ytm', min: 0.5, max: 12 }], COUNTS: [] });
    expect(store.masterData.comparison?.map(({ dispCode }) => dispCode)).toEqual(['A', 'B']);
    expect(store.masterData).toMatchObject({ instrumentInfo: { 51: { count: 14 } } });
    // The answer belongs to the first term only; the second one still has its empty start value.
    const ranges = ['(a || b)', '(c)'].map(term => store.bounds.get(term).minMaxValues.map(({ max }) => max));
    expect(ranges).toEqual([[12], []]);
    const charts = TestBed.inject(StoreChartDataStore);
    expect(charts.overviewPerfChartDataSymbol).toEqual([{ symbol: 'NSDQ~B', data: PERF.data }]);
    expect(charts.overviewPerfChartData).toEqual(PERF);
    // C is forgotten before its answer arrives. The late answer must not bring it back, and B has
    // gone with it, which leaves A.
    store.requestOverviewData(StoreOverviewDataKind.SymbolData, 'NSDQ~C');
    store.forgetAdded();
    answer('NSDQ~C', { COMPARISON: [entry('C')] });
    expect(store.masterData.comparison?.map(({ dispCode }) => dispCode)).toEqual(['A']);
    store.clearStore();
    expect(store.masterData).toEqual({});
    // False at the start, true for B, for the overview and for the bounds, then false from
    // clearStore. The late answer for C adds no entry.
    expect(loaded).toEqual([false, true, true, true, false]);
  });

  it('asks once for each part, and again after a failure or beside another index', () => {
    const store = TestBed.inject(StoreMasterDataStore);
    const state = computed(() => store.parts.stateOf('overview'));
    const ask = () => {
      store.requestOverviewData(StoreOverviewDataKind.BenchmarkChanged);
    };
    ask();
    expect(state()).toBe('awaited');
    answer('overview', { STC: -1 });
    expect([state(), store.$masterDataLoaded.value]).toEqual(['failed', false]);
    ask();
    answer('overview', { COMPARISON: [entry('A')] });
    ask();
    // Three calls but two requests: the second call repeats what had failed, the third finds the
    // part already there.
    expect([state(), surroundings.requests.length]).toEqual(['there', 2]);
    index = 'TECH';
    ask();
    expect(surroundings.requests[2]?.parameters.apm?.['BENCHMARK']).toBe('US~TECH');
    // A new index drops only the record of having asked. The old comparison stays on show until
    // the next answer replaces it.
    expect(store.masterData.comparison).toHaveLength(1);
    answer('overview', { STC: -119 });
    // Not each unsuccessful status counts as failed: this one leaves the part as if it had never
    // been asked for.
    expect(state()).toBe('none');
  });

  it('keeps apart what is new and what is traded most', () => {
    const store = TestBed.inject(StoreOverviewDataStore);
    store.requestNewestAddedSymbols();
    expect(surroundings.requests[0]?.parameters).toEqual({ token: 'newest_added_symbols' });
    const SYMS = [{ exchangeCode: 'NSDQ', symbolCode: 'WRLD', dispCode: 'WRLD' }];
    surroundings.receive({ ...ANSWER, TKN: 'newest_added_symbols', SYMS });
    expect(store.newestAddedSymbols).toMatchObject([{ exgStock: 'NSDQ~WRLD', isMetaLoaded: true }]);
    // Nobody has asked for this list, and the answer for the other one must not fill it.
    expect(store.topTradedSymbols).toEqual([]);
  });
});
