/*
 * Checks the scores, valuation and recommendations that are derived from a company's profile.
 * Every case starts from `company`, which fills a real entity with shared sections and, unless
 * told otherwise, one peer. A case passes only the sections in which it differs, so its input
 * shows what it is about.
 */
import { AnalystSections } from '@protocol/price/research-records';
import { scorePeer } from '@app/stores/market-data/profiles/peer-scores';
import { UsStockProfileEntity } from '@app/stores/market-data/profiles/us-stock-profile-entity';
import { lastAnalystDay, recommendationsOf } from './analyst-recommendations';
import { scoreCompany } from './company-score';
import { markerPlace, valuationRows } from './valuation-rows';

/**
 * Averages and quartiles shared by the peer and the expected results. Yields are in per cent here,
 * while the `DY` ratio in `sections` is a fraction: 0.0321 stands beside 3.21.
 */
const spread = {
  averagePER: 15,
  perQ1: 10,
  perQ2: 20,
  averagePBR: 2,
  pbrQ1: 1,
  pbrQ2: 3,
  averageDY: 4,
  dyQ1: 3.21,
  dyQ2: 5,
};
const ratio = (name: string, value: number, absoluteMinLimit: number, absoluteMaxLimit: number) => ({
  ratio: name,
  value,
  averageValue: value,
  absoluteMinLimit,
  absoluteMaxLimit,
  drawChart: true,
});
const sections: AnalystSections = {
  ANALYST_VIEW: { consensus: 3, analystCount: 10, consensusLastUpdated: '20250603', concensusDisplay: 1 },
  LSR: { strongBuyRecommendations: 4, buy: 3, holdings: 2, sell: 1, strongSellRecommendations: 0 },
  PT: { low: 90, average: 100, high: 110, lastUpdatedDate: '20250604093000' },
  TECH: { score: [{ score: 2, scoreStatement: '' }], indicators: [] },
  FR_VAL: [ratio('PER', 8, 5, 40), ratio('PBR', 0.5, 0.4, 6), ratio('DY', 0.0321, 0, 0.08)],
};

/**
 * A changed section replaces the whole of the shared one: passing `ANALYST_VIEW` with a count
 * alone also removes consensus and date.
 */
function company(changes: AnalystSections = {}, hasPeers = true): UsStockProfileEntity {
  const profile = new UsStockProfileEntity(['NSDQ', 'ACME']);
  profile.setSections({ ...sections, ...changes });
  // The peer's own figures differ from the company's, such as a PER of 30 against 8, so a score
  // that took them over by mistake would not match.
  const peer = { ...spread, exchangeCode: 'NSDQ', symbolCode: 'PEER', consensus: 0, score: -2, PERatio: 30 };
  if (hasPeers) profile.peers = [scorePeer(peer)];
  return profile;
}

describe('the score of a company', () => {
  it('is the one that it has among the peers of others', () => {
    const listed = { ...spread, exchangeCode: 'NSDQ', symbolCode: 'ACME', consensus: 3, score: 2 };
    expect(scoreCompany(company())).toEqual(scorePeer({ ...listed, name: '', PERatio: 8, PBRatio: 0.5, DY: 3.21 }));
    expect(scoreCompany(company())?.score).toBe(8);
  });

  it.each([
    { missing: 'analysts', profile: company({ ANALYST_VIEW: { analystCount: 0, concensusDisplay: 0 } }) },
    {
      missing: 'a consensus to show',
      profile: company({ ANALYST_VIEW: { consensus: 3, analystCount: 9, concensusDisplay: 0 } }),
    },
    { missing: 'indicators', profile: company({ TECH: { score: [], indicators: [] } }) },
    { missing: 'peers', profile: company({}, false) },
  ])('is none without $missing', ({ profile }) => {
    // Without peers there is no result at all, in the other cases one with an empty score; `??`
    // lets one expectation cover both.
    expect(scoreCompany(profile)?.score ?? '').toBe('');
  });
});

describe('the valuation of a company', () => {
  it('has its place between the lowest and the highest, all yields in per cent', () => {
    // The third row is the yield. Its average and quartiles are the peer's, its limits come from
    // the section: 0.08 becomes 8. `toEqual` allows no rounding error, so 0.0321 has to come out
    // as exactly 3.21.
    expect(valuationRows(company())[2]).toEqual({
      ratio: 'DY',
      value: 3.21,
      averageValue: 4,
      quantile1: 3.21,
      quantile2: 5,
      minLimit: 0,
      maxLimit: 8,
    });
  });

  it.each([
    { value: 1, place: 0 },
    { value: 10, place: 33.33 },
    { value: 15, place: 50 },
    { value: 19.99, place: 66.63 },
    { value: 20, place: 66.67 },
    { value: 90, place: 100 },
    { value: NaN, place: 50 },
  ])('puts $value at $place % of the bar', ({ value, place }) => {
    const scale = { averageValue: 15, quantile1: 10, quantile2: 20, minLimit: 5, maxLimit: 40 };
    // Each quartile ends a third of the bar: 10 is at 33.33, 20 at 66.67, and 15, halfway between,
    // at 50. Values outside 5 to 40 stop at the ends, and NaN goes to the middle.
    expect(markerPlace({ ...scale, value })).toBeCloseTo(place, 2);
    // Limits that leave no range put every value in the middle.
    expect(markerPlace({ ...scale, value, minLimit: 0, maxLimit: 0 })).toBe(50);
  });
});

describe('what analysts recommend', () => {
  it('is counted from the best to the worst, as of the last change', () => {
    expect(recommendationsOf(company()).map(({ percentage }) => percentage)).toEqual([40, 30, 20, 10, 0]);
    // The price target is newer here; its time of day is cut off. In the next case it is older,
    // and the day of the consensus wins.
    expect(lastAnalystDay(company())).toBe('20250604');
    expect(lastAnalystDay(company({ PT: { low: 1, average: 2, high: 3, lastUpdatedDate: '20250601' } }))).toBe(
      '20250603',
    );
  });

  it('is nothing without analysts', () => {
    // The counts are present but zero, so the empty result is due to the number of analysts, by
    // which the percentages would be divided.
    const silence = { strongBuyRecommendations: 0, buy: 0, holdings: 0, sell: 0, strongSellRecommendations: 0 };
    expect(recommendationsOf(company({ ANALYST_VIEW: { analystCount: 0 }, LSR: silence }))).toEqual([]);
  });
});
