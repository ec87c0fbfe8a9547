/*
 * Checks the answers about products, bonds and companies by sending requests over one connection
 * to a simulated server. Much of it compares two answers with each other, or an answer with the
 * market's own quote, so that a figure told in two places cannot drift apart. All tests share one
 * world, which is closed after the last of them.
 */
import type {
  StoreAllocationRecord,
  StoreComparisonRecord,
  StoreCountRecord,
  StoreInstrumentInfo,
  StorePerformanceRecord,
} from '@protocol/price/store-records';
import { Message, TestWorld } from '../testing/test-world';

describe('common data about companies and products', () => {
  const world = new TestWorld();
  afterAll(() => world.close());
  const line = world.connect('/meta');
  // The request is spread last, so a test can replace the usual token or language.
  const ask = (TYP: number, request: Message): Message => line.ask({ MT: 99, TYP, TKN: '1', LAN: 'EN', ...request });
  const quoteOf = (key: string) => world.market.quote(key);

  it('gives the sections of a product that are asked for, with the price of its quote', () => {
    const CAT = ['REAL_TIME', 'TICKERS', 'ASSET_BY_COUNTRY', 'PERFORMANCE'];
    const answer = ask(11, { SYM: 'NSDQ~WRLD', PRD: '1YR', APM: { CAT, PRV: ['WEINVEST'] } });
    // Compares the complete set of keys, so a section that nobody asked for would fail the test as
    // well.
    expect(Object.keys(answer).sort()).toEqual(['MT', 'STC', 'SYM', 'TKN', 'TYP', ...CAT].sort());
    expect(answer).toMatchObject({
      SYM: 'NSDQ~WRLD',
      REAL_TIME: { shortDesc: 'World ETF', lastTradePrice: quoteOf('NSDQ~WRLD')?.lastTradePrice },
      TICKERS: { tcl1: 8, tcl2: 51, currency: 'USD' },
    });
    const parts = answer['ASSET_BY_COUNTRY'] as readonly StoreAllocationRecord[];
    // Compared with a tolerance, since adding up fractions may not give exactly 100.
    expect(parts.reduce((sum, { percentage }) => sum + percentage, 0)).toBeCloseTo(100, 6);
    const days = answer['PERFORMANCE'] as readonly StorePerformanceRecord[];
    // Both lines begin at 0, because they show the return since the first day.
    expect(days[0]).toMatchObject({ strategy: 0, benchmark: 0 });
    // A plain share answers the same request with a single country of 100 per cent, and simply
    // lacks the section on tickers.
    const share = ask(11, { SYM: 'NSDQ~ACME', APM: { CAT } });
    expect([share['ASSET_BY_COUNTRY'], share['TICKERS']]).toEqual([[{ assetClass: 'US', percentage: 100 }], undefined]);
    // When the only section asked for does not exist, the answer carries an error status but still
    // names the symbol.
    expect(ask(11, { SYM: 'NSDQ~ACME', APM: { CAT: ['TICKERS'] } })).toMatchObject({ STC: -119, SYM: 'NSDQ~ACME' });
  });

  it('compares products, the benchmark and what the customer holds', () => {
    const answer = ask(11, { TKN: 'store_overview', APM: { BENCHMARK: 'US~TEC1' } });
    const compared = answer['COMPARISON'] as readonly StoreComparisonRecord[];
    const codes = compared.map(({ dispCode }) => dispCode);
    // The order counts: the two rows for the customer's holdings come first, then the benchmark.
    expect(codes.slice(0, 3)).toEqual(['ALL_HOLDINGS', 'EQUITY_ONLY', 'TEC1']);
    const { mappings, data } = answer['PERF'] as { mappings: { value: string }[]; data: Record<string, number>[] };
    // The mappings must follow the order of the compared rows, as they tell which series belongs
    // to which row.
    expect(mappings.map(({ value }) => value)).toEqual(codes);
    // This series starts at 100, whereas the performance of a single product starts at 0.
    expect(data[0]?.['S3']).toBe(100);
    const etfs = (answer['INSTRUMENT_INFO'] as Record<string, StoreInstrumentInfo>)['51'];
    expect(etfs?.count).toBe(40);
    expect(etfs?.bestReturn).toBeGreaterThan(etfs?.worstReturn ?? 0);
    const counts = answer['COUNTS'] as readonly StoreCountRecord[];
    const ratings = counts.filter(({ type }) => type.startsWith('_rating'));
    expect(ratings.reduce((sum, { count }) => sum + count, 0)).toBe(60);
  });

  it('compares one product more, and gives parts when asked for them', () => {
    // A symbol narrows the comparison to that one product: the expected array has one entry, and
    // its length is compared too.
    const answer = ask(11, { TKN: 'store_overview', SYM: 'NSDQ~BNDX', APM: { CAT: ['COMPARISON'] } });
    expect(answer).toMatchObject({ SYM: 'NSDQ~BNDX', COMPARISON: [{ symbolCode: 'BNDX' }] });
    expect(answer).not.toHaveProperty('PERF');
    expect(ask(11, { TKN: 'newest_added_symbols' })['SYMS']).toHaveLength(5);
  });

  it('agrees on the price and the yield of a bond', () => {
    const answer = ask(13, { TKN: 'BOND~B1', SYM: 'BOND~B1' });
    const price = quoteOf('BOND~B1')?.lastTradePrice ?? 0;
    expect(answer).toMatchObject({ PROFILE: { tcl1: 4, lastPercentage: price, isin: 'XS0000000011' } });
    const { ytm } = answer['PROFILE'] as { ytm: number };
    // Converts in either direction, depending on whether the values hold a price or a yield; they
    // are added beside the category.
    const convert = (values: Message) =>
      ask(13, { TKN: 'ytm_price', SYM: 'BOND~B1', APM: { CAT: ['YTM_PRICE'], ...values } })['YTM_PRICE'];
    // From price to yield the result must equal the profile exactly. The way back only has to come
    // within 0.5 of the price.
    expect((convert({ PRESENT: String(price) }) as { ytm: number }).ytm).toBe(ytm);
    expect((convert({ YTM: String(ytm) }) as { price: number }).price).toBeCloseTo(price, 0);
    // A share has no bond profile, so the same type of request fails for it.
    expect(ask(13, { SYM: 'NSDQ~ACME' })).toMatchObject({ STC: -119 });
  });

  it('lets as many analysts speak as it counts, and knows the peers of a company', () => {
    const CAT = ['ANALYST_VIEW', 'LSR', 'TECH', 'PEERS', 'FR_VAL', 'EARNINGS'];
    const answer = ask(14, { TKN: 'NSDQ~ACME', SYM: 'NSDQ~ACME', APM: { CAT } });
    const voices = Object.values(answer['LSR'] as Record<string, number>);
    const { analystCount } = answer['ANALYST_VIEW'] as { analystCount: number };
    // The voices are added up over all their kinds and must give the count told in another
    // section.
    expect(voices.reduce((sum, count) => sum + count, 0)).toBe(analystCount);
    expect(answer).toMatchObject({ EARNINGS: [], FR_VAL: [{ ratio: 'PER' }, { ratio: 'PBR' }, { ratio: 'DY' }] });
    expect(answer).not.toHaveProperty('PT');
    // Brought into the form of the chart's keys, exchange and symbol parted by a pipe, for the
    // comparison below.
    const peers = (answer['PEERS'] as readonly { exchangeCode: string; symbolCode: string }[]).map(
      ({ exchangeCode, symbolCode }) => `${exchangeCode}|${symbolCode}`,
    );
    const group = ask(18, {
      TKN: '1|NSDQ~ACME',
      SYM: 'NSDQ~ACME',
      APM: { CAT: ['PERFORMANCE'], PERFORMANCE_PRD: '1MO' },
    });
    // Checks the order as well: the company itself, then its peers just as the other answer lists
    // them. Object keys of this form keep the order in which they were added.
    expect(Object.keys(group['PERFORMANCE'] as object)).toEqual(['NSDQ|ACME', ...peers]);
    // With another group in the token the list of the customer is used, and no base symbol is
    // needed.
    const own = ask(18, { TKN: '0|NSDQ~ACME', APM: { CAT: ['TREND'], TREND_SYM: ['GLF~1010'] } });
    expect(own).toMatchObject({ TREND: [{ symbolCode: '1010' }] });
  });

  it('lets the line of a year end with the change of that year', () => {
    const APM = { CAT: ['PERFORMANCE', 'TREND'], PERFORMANCE_PRD: '1YR' };
    const answer = ask(18, { TKN: '1|NSDQ~ACME', SYM: 'NSDQ~ACME', APM });
    // The first row is the company itself, since the group starts with its base.
    const [{ year } = { year: NaN }] = answer['TREND'] as readonly { readonly year: number }[];
    const line = (answer['PERFORMANCE'] as Record<string, readonly string[]>)['NSDQ|ACME'];
    // A point reads day, pipe, per cent. Both figures start 252 bars back and are rounded to two
    // decimals, so they can be compared exactly.
    expect(Number(line?.at(-1)?.split('|')[1])).toBe(year);
  });

  it('hears the same signals of one share as of its exchange', () => {
    const { recentDailyBullishSignals } = ask(2, { EXG: 'GLF' })['SIGNALS'] as Record<string, Message[]>;
    const [strongest] = recentDailyBullishSignals ?? [];
    const key = `GLF~${String(strongest?.['symbolCode'])}`;
    // Asked for alone, the share must give the very record it had among the others, which holds
    // only while a signal does not depend on the rest of the exchange. The list must have just
    // this one entry.
    expect(ask(2, { TKN: key, SYM: key })).toMatchObject({ SIGNALS: { recentDailyBullishSignals: [strongest] } });
  });
});
