/*
 * Checks through a real connection that the answers about companies fit together. The tests ask
 * for the same company by several kinds of request and compare the figures, count how many
 * companies lack certain details, match research reports with the symbol pages, and look at the
 * language of peer names. They share one test world and one connection, and only read from them.
 */
import type { CompanyReportRecord, SectorRatiosRecord } from '@protocol/price/fundamentals-records';
import type {
  AnalystPeerRecord,
  AnalystSections,
  CompanyOverviewRecord,
  ResearchRecord,
} from '@protocol/price/research-records';
import { sharesOf } from '../../content/shares';
import { Message, TestWorld } from '../testing/test-world';

describe('what is told of companies', () => {
  const world = new TestWorld();
  afterAll(() => world.close());
  const line = world.connect('/meta');
  // The request is spread last, so a test can replace the defaults, as the one for Arabic does
  // with LAN.
  const ask = (request: Message): Message => line.ask({ TKN: '1', LAN: 'EN', ...request });
  const research = (SYM: string, ...CAT: readonly string[]) =>
    ask({ MT: 99, TYP: 14, SYM, APM: { CAT } }) as AnalystSections;
  const companies = sharesOf(world.market, ['NSDQ']).map(({ key }) => key);

  it('agrees on the ratios of a company wherever they stand', () => {
    const [peer] = research('NSDQ~ACME', 'PEERS').PEERS ?? [];
    // From here on the peer itself is asked about, so that its figures as a peer can be held
    // against its own answers.
    const key = `${peer?.exchangeCode ?? ''}~${peer?.symbolCode ?? ''}`;
    // Relies on the order of FR_VAL: price to earnings, price to book and dividend yield come
    // first.
    const [per, pbr, dividendYield] = (research(key, 'FR_VAL').FR_VAL ?? []).map(({ value }) => value);
    expect(peer).toMatchObject({ PERatio: per, PBRatio: pbr, DY: dividendYield });
    const OUT = ['_symbol', '_pe', '_pb', '_divYield'];
    // The screener keeps only companies with a positive `_pe`, so the peer must have one to be
    // found. The large page size below keeps its row from landing on a later page.
    const APM = { EXG: [peer?.exchangeCode], OUT, FNC: '(_pe > 0)', SCL: '_pe', ORD: '1' };
    const rows = ask({ MT: 45, PGS: 500, APM })['SCREENER'] as readonly Message[];
    const row = rows.find(({ _symbol }) => _symbol === peer?.symbolCode);
    expect(row).toMatchObject({ _pe: peer?.PERatio, _pb: peer?.PBRatio, _divYield: peer?.DY });
    const [ratios] = ask({ MT: 42, SYM: key, SEG: 'RATIO' })['RATIO'] as readonly SectorRatiosRecord[];
    // The symbol page gives the yield in percent and the peer record as a fraction: 0.025 has to
    // appear as 2.5. The tolerance absorbs the rounding error of the multiplication, and a missing
    // fraction becomes NaN, which matches no number.
    const inPercent = (fraction = NaN): unknown => expect.closeTo(fraction * 100, 6);
    expect(ratios?.symbol).toEqual([peer?.PERatio, peer?.PBRatio, inPercent(peer?.DY)]);
    expect(ratios?.sector).toEqual([peer?.averagePER, peer?.averagePBR, inPercent(peer?.averageDY)]);
  });

  it('knows little of some companies, and says so', () => {
    const told = companies.map(key => ({
      key,
      sections: research(key, 'ANALYST_VIEW', 'PT', 'NEWS_SENTIMENT', 'PEERS', 'FR_VAL'),
      profile: ask({ MT: 99, TYP: 16, SYM: key })['OVERVIEW'] as CompanyOverviewRecord,
    }));
    const perOf = ({ FR_VAL }: AnalystSections) => (FR_VAL ?? [])[0];
    // The fraction of companies for which the test holds, from 0 to 1.
    const part = (isMissing: (each: (typeof told)[number]) => boolean) => told.filter(isMissing).length / told.length;
    const parts = {
      profit: part(({ sections }) => (perOf(sections)?.value ?? 0) < 0),
      analysts: part(({ sections }) => sections.ANALYST_VIEW?.analystCount === 0 && !sections.PT),
      press: part(({ sections }) => sections.NEWS_SENTIMENT?.buzz === undefined),
      peers: part(({ sections }) => sections.PEERS?.length === 0),
      listing: part(({ profile }) => profile.ipoDate === ''),
    };
    // Each gap must occur, but stay the exception. Both bounds are exclusive: of 100 companies,
    // between 3 and 24 may show it.
    for (const value of Object.values(parts)) {
      expect(value).toBeGreaterThan(0.02);
      expect(value).toBeLessThan(0.25);
    }
    // Single companies may have negative price to earnings, as the profit part demands, but the
    // average may not.
    expect(told.every(({ sections }) => (perOf(sections)?.averageValue ?? 0) >= 0)).toBe(true);
  });

  it.each(['NSDQ~ACME', 'GLF~1010'])('has a report of each category on %s, and the call to trade it', SYM => {
    const reports = ask({ MT: 99, TYP: 0, SYM, PGS: 50 })['RESEARCH'] as readonly ResearchRecord[];
    // Sorting makes the order of the reports irrelevant. Comparing the whole list also rules out a
    // second report of the same category.
    expect(reports.map(({ cat }) => cat).sort()).toEqual(['1', '2', '3', '4', '5']);
    const call = reports.find(({ cat }) => cat === '5');
    const pages = ask({ MT: 42, SYM, SEG: 'RTA,RFUND,RTECH' });
    const { action, entryPrice, takeProfit, stopLoss } = call ?? {};
    // Guards the comparison that follows: if the call were missing, its four values would all be
    // undefined.
    expect(entryPrice).toBeGreaterThan(0);
    expect(pages['RTA']).toMatchObject([{ action, entryPrice, takeProfit, stopLoss }]);
    const [fundamental] = pages['RFUND'] as readonly CompanyReportRecord[];
    expect(fundamental?.url).toBe(reports.find(({ cat }) => cat === '1')?.url);
    expect(pages['RTECH']).toHaveLength(1);
  });

  it('names peers in the language of the customer', () => {
    const [peer] = ask({ MT: 99, TYP: 14, LAN: 'AR', SYM: 'NSDQ~ACME', APM: { CAT: ['PEERS'] } })[
      'PEERS'
    ] as readonly AnalystPeerRecord[];
    // The range is the Arabic block of Unicode; one such character is enough.
    expect(peer?.name).toMatch(/[\u0600-\u06ff]/);
  });
});
