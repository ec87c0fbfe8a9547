import { TestBed } from '@angular/core/testing';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { PriceSurroundings } from '../testing';
import { scorePeer } from './peer-scores';
import { ComparisonEvent, UsProfileDataStore } from './us-profile-data-store';
import { UsProfileDataKind, UsProfileRequestKind } from './us-profile-kinds';

const ACME = ['NSDQ', 'ACME'] as const;
const ANSWER = { MT: 99, TKN: 'NSDQ~ACME', STC: 200 };

describe('UsProfileDataStore', () => {
  let surroundings: PriceSurroundings;
  let store: UsProfileDataStore;

  beforeEach(() => {
    surroundings = new PriceSurroundings();
    TestBed.configureTestingModule({ providers: surroundings.providers });
    store = TestBed.inject(UsProfileDataStore);
  });

  const flagsOf = (kind: UsProfileDataKind) => {
    const flags: boolean[] = [];
    store.getDataLoadedSubsciption(kind, ACME).subscribe(flag => flags.push(flag));
    return flags;
  };

  it('asks for the research on a share once, with the texts of its codes', () => {
    const item = store.getOrAddItem(ACME);
    expect(store.getOrAddItem(ACME)).toBe(item);
    expect(surroundings.requests).toMatchObject([
      { kind: 14, parameters: { exgSym: ACME, token: 'NSDQ~ACME' } },
      { type: PriceMessageTypes.MarketMeta, parameters: { id: 'TREND|AC,AA,AG', exgs: [] } },
    ]);
    expect(surroundings.requests[0]?.parameters.apm?.['CAT']).toHaveLength(16);
    const flags = flagsOf(UsProfileDataKind.All);
    surroundings.receive({
      ...ANSWER,
      TYP: 14,
      ANALYST_VIEW: { consensus: 3, analystCount: 21 },
      FR_VAL: [{ ratio: 'PER', value: 18.4 }],
      PEERS: [{ exchangeCode: 'NYSE', symbolCode: 'P1', consensus: '3' }],
      TECH: { score: [{ score: -2, scoreStatement: '' }], indicators: [] },
    });
    expect(flags).toEqual([false, true]);
    expect(item).toMatchObject({
      isDataLoaded: true,
      analystView: { analystCount: 21 },
      keyRatios: { FR_VAL: [{ value: 18.4 }] },
      peers: [{ name: 'P1', consensus: 3, score: '' }],
      technicalIndicatorData: { score: [{ score: -2, scoreStatement: 'TECH_SCORE__2' }] },
    });
    expect(flagsOf(UsProfileDataKind.All)).toEqual([true]);
    expect(flagsOf(UsProfileDataKind.Profile)).toEqual([false]);
  });

  it('keeps the profile of a company, and asks again after a failure', () => {
    const company = store.getOrAddCompanyProfileData(ACME);
    surroundings.receive({ ...ANSWER, TYP: 16, STC: -1 });
    expect(flagsOf(UsProfileDataKind.Profile)).toEqual([false]);
    expect(store.getOrAddCompanyProfileData(ACME)).toBe(company);
    expect(surroundings.requests.map(({ kind }) => kind)).toEqual([16, 16]);
    surroundings.receive({ ...ANSWER, TYP: 16, OVERVIEW: { name: 'Acme', financialYearEnd: 12 } });
    expect(company).toMatchObject({ isDataLoaded: true, name: 'Acme', financialYearEnd: 12, isin: '' });
  });

  it.each([
    { kind: UsProfileRequestKind.Both, custom: false, apm: { CAT: ['PERFORMANCE', 'TREND'] } },
    { kind: UsProfileRequestKind.TrendOnly, custom: true, apm: { CAT: ['TREND'], TREND_SYM: ['A~B'] } },
    {
      kind: UsProfileRequestKind.PerfomanceChartOnly,
      custom: true,
      apm: { CAT: ['PERFORMANCE'], PERFORMANCE_SYM: ['A~B'] },
    },
  ])('asks for a comparison $apm', ({ kind, custom, apm }) => {
    const request = { customSymbolList: custom, symbolList: ['A~B'], baseSymbol: ACME, period: '1YR' };
    store.requestPerformanceData(request, kind);
    expect(surroundings.requests[0]?.parameters).toEqual({
      ...(!custom && { exgSym: ACME }),
      apm: { ...apm, PERFORMANCE_PRD: '1YR' },
      token: `${custom ? 0 : 1}|NSDQ~ACME|1|${kind}`,
    });
  });

  it('hands on the performance first, then the trend, each with its names', () => {
    const events: ComparisonEvent[] = [];
    store.$comparisonData.subscribe(event => events.push(event));
    const PERFORMANCE = { 'NSDQ|ACME': ['1|1.5', '2|0', '3|x', '20243|-2'] };
    const TREND = [{ exchangeCode: 'NSDQ', symbolCode: 'ACME', week: 1 }];
    const { Both, TrendOnly } = UsProfileRequestKind;
    const request = { customSymbolList: false, baseSymbol: ACME, period: '1YR' };
    for (const kind of [Both, Both, TrendOnly]) store.requestPerformanceData(request, kind);
    surroundings.receive({ ...ANSWER, TKN: `1|NSDQ~ACME|1|${Both}`, TYP: 18, TREND: [] }); // no longer wanted
    surroundings.receive({ ...ANSWER, TKN: `1|NSDQ~ACME|2|${Both}`, TYP: 18, PERFORMANCE, TREND });
    surroundings.receive({ ...ANSWER, TKN: `0|NSDQ~ACME|1|${TrendOnly}`, TYP: 18, TREND: [] });
    const points = [
      { time: 86_400, value: 1.5 },
      { time: 20243 * 86_400, value: -2 },
    ];
    expect(events).toEqual([
      { type: 1, dataMap: new Map([['NSDQ~ACME', points]]), customSymbolList: false },
      { type: 2, data: [{ ...TREND[0], name: 'ACME' }], customSymbolList: false },
      { type: 2, data: [], customSymbolList: true },
    ]);
  });
});

describe('scorePeer', () => {
  const cheap = { PERatio: 8, averagePER: 15, perQ1: 10, perQ2: 20 };
  const low = { PBRatio: 0.5, averagePBR: 2, pbrQ1: 1, pbrQ2: 3 };
  const generous = { DY: 0.09, averageDY: 0.04, dyQ1: 0.02, dyQ2: 0.06 };
  const praised = { exchangeCode: 'NSDQ', symbolCode: 'P', consensus: 4, score: 2 };

  it.each([
    { peer: { ...praised, ...cheap, ...low, ...generous }, valuation: [2, 'ABOVE_AVERAGE'], score: 10 },
    { peer: { ...praised, ...cheap, ...generous }, valuation: [2, 'ABOVE_AVERAGE'], score: 10 },
    { peer: { ...praised, ...generous }, valuation: [1, 'WITHIN_AVERAGE'], score: 9 },
    { peer: { ...praised, ...cheap, PERatio: -8 }, valuation: [0, 'BELOW_AVERAGE'], score: 8 },
    { peer: { ...praised, consensus: 0, score: -2 }, valuation: [0, 'BELOW_AVERAGE'], score: 1 },
    { peer: { ...praised, consensus: '', ...cheap }, valuation: [1, 'WITHIN_AVERAGE'], score: '' },
    { peer: { ...praised, score: 7 }, valuation: [0, 'BELOW_AVERAGE'], score: '' },
  ])('gives $score points for $peer', ({ peer, valuation, score }) => {
    const scored = scorePeer(peer);
    expect([scored.valuationScore, scored.valuationRatio]).toEqual(valuation);
    expect(scored.score).toBe(score);
    expect(scored.technical).toBe(peer.score);
  });
});
