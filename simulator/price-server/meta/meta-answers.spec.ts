/*
 * Exercises the reference-data socket from the outside: requests go in as a client would send
 * them, and the answers are held against the published file, the HTTP search or the market's own
 * quotes. One world and one connected line serve all the tests, so a change made by one is seen by
 * those after it. A test that alters shared state therefore puts it back or works with another
 * customer.
 */
import { readFileSync } from 'node:fs';
import { Message, TestLine, TestWorld } from '../testing/test-world';

/** The segments that the shipped configuration asks for. */
function configuredSegments(): readonly string[] {
  // Resolved against the address of this module, so the working directory of the test run does not
  // matter.
  const text = readFileSync(new URL('../../../src/app-config.json', import.meta.url), 'utf8');
  const { metaTags } = JSON.parse(text) as { readonly metaTags: { readonly SYS: readonly string[] } };
  return metaTags.SYS;
}

describe('reference-data socket', () => {
  const world = new TestWorld();
  afterAll(() => world.close());
  const line = world.connect('/meta');
  // Only a cast: a section that is missing comes back as undefined and fails where it is used.
  const rowsOf = (answer: Message, section: string) => answer[section] as readonly Message[];

  it.each(['EN', 'AR'])('answers every configured segment in %s like the published file', async language => {
    const codes = configuredSegments().join(',');
    const answer = line.ask({ MT: 41, TKN: `SYS|${codes}`, LAN: language, SEG: codes });
    const file = await world.request('GET', `/shared-remote-resources/master-data-sys-${language.toLowerCase()}.json`);
    // Written to text and read back, so the file is compared in the form in which the socket's
    // answer arrives.
    const published = JSON.parse(JSON.stringify(file.body)) as Message;
    for (const code of configuredSegments()) {
      expect(answer[code], code).toBeInstanceOf(Array);
      expect(published[code], code).toEqual(answer[code]);
    }
    // A key `"EN":` would mean that some text still holds all its languages instead of the one
    // asked for.
    expect(JSON.stringify(answer)).not.toContain('"EN":');
    expect(published['TKN']).toHaveLength(2);
  });

  it('raises the version of a segment on request, and leaves it out when told so', () => {
    // A function, because the version has to be read anew after the change.
    const versions = () => world.reference.systemVersions()['TZD'] ?? 0;
    const before = versions();
    world.reference.raiseVersion('TZD');
    world.reference.omit('TZD', true);
    // Read while the segment is omitted: omitting it neither counts as a further change nor
    // removes its version.
    expect(versions()).toBe(before + 1);
    expect(line.ask({ MT: 41, TKN: 'SYS|TZD,CNT', SEG: 'TZD,CNT' })).not.toHaveProperty('TZD');
    // Puts the segment back for the tests that follow, which share this world.
    world.reference.omit('TZD', false);
    expect(line.ask({ MT: 41, TKN: 'SYS|TZD', SEG: 'TZD' })).toHaveProperty('TZD');
  });

  it('describes a symbol alike by name, in its exchange and in the search', async () => {
    const [byName] = rowsOf(line.ask({ MT: 40, TKN: '1', SYM: 'NSDQ~ACME' }), 'SYMS');
    const all = rowsOf(line.ask({ MT: 41, TKN: 'EXCH|TD', SEG: 'TD', EXG: 'NSDQ' }), 'TD');
    const found = await world.request('GET', '/search/symbols?q=acme&exg=NSDQ', world.logIn('700123').bearer);
    expect(byName).toMatchObject({ symbolCode: 'ACME', currency: 'USD', assetClass: 1, decimalPlaces: 2 });
    // Whole records are compared, so a field added to only one of the three ways fails here.
    expect(all.find(each => each['symbolCode'] === 'ACME')).toEqual(byName);
    expect(rowsOf(found.body as Message, 'SYMS')[0]).toEqual(byName);
  });

  it('lists the contracts of each expiry by ascending strike', () => {
    const first = line.ask({ MT: 47, TKN: 'x', SYM: 'NSDQ~ACME' });
    const expiries = rowsOf(first, 'DATES');
    // `DATES` has an entry for each pair of date and term, so one date may appear twice; the set
    // leaves it once.
    const dates = [...new Set(expiries.map(each => each['optionDate']))];
    expect(dates.length).toBeGreaterThan(12); // as long as the lists of real shares
    // The second date, because a request without `PRM` already answers with the first and would
    // not show that the choice counts.
    const rows = rowsOf(line.ask({ MT: 47, TKN: 'x', SYM: 'NSDQ~ACME', PRM: dates[1] }), 'ROWS');
    const strikes = rows.map(each => Number(each['strikePrice']));
    // Sorts a copy: `sort` works in place, and the list would otherwise be compared with itself.
    expect(strikes).toEqual([...strikes].sort((one, other) => one - other));
    expect(rows[0]).toMatchObject({ optionDate: dates[1], call: { optionType: 1 }, put: { optionType: 2 } });

    // Two entries for one date mean that weekly and monthly contracts expire together, and its
    // rows must hold both terms.
    const varied = dates.find(date => expiries.filter(each => each['optionDate'] === date).length === 2);
    const series = rowsOf(line.ask({ MT: 47, TKN: 'x', SYM: 'NSDQ~ACME', PRM: varied }), 'ROWS');
    // Contracts under the root `ACME1` have rows of their own, yet still name `ACME` as the
    // underlying.
    const adjusted = series.find(each => each['rootSymbol'] === 'ACME1');
    expect(new Set(series.map(each => each['term']))).toEqual(new Set(['W', 'M']));
    expect(adjusted).toMatchObject({ call: { lotSize: 150, underlingStock: 'ACME' } });
  });

  it('screens shares by rules, sorted and in pages, with the figures of the quotes', () => {
    const request = {
      FNC: '(_price > 100) && (_pctChange > 0)',
      EXG: ['GLF'],
      OUT: ['_symbol', '_price'],
      SCL: '_price',
    };
    // Pages count from 0, so page 1 of size 5 holds the matches at positions 5 to 9. The order `0`
    // is expected to be descending.
    const answer = line.ask({ MT: 45, TKN: '1', PGI: 1, PGS: 5, APM: { ...request, ORD: '0' } });
    // Worked out from the quotes, so the test does not depend on particular prices.
    const expected = world.market
      .symbolsOf('GLF')
      .flatMap(({ key, symbolCode }) => {
        const quote = world.market.quote(key);
        return quote ? [{ _symbol: symbolCode, _price: quote.lastTradePrice, change: quote.perChange }] : [];
      })
      .filter(each => each._price > 100 && each.change > 0)
      .sort((one, other) => other._price - one._price);
    expect(answer).toMatchObject({ STC: 200, PGI: 1, NOR: expected.length });
    const prices = rowsOf(answer, 'SCREENER').map(each => each['_price']);
    // Compares prices only, so symbols of equal price may come in either order.
    expect(prices).toEqual(expected.slice(5, 10).map(each => each._price));
  });

  it('ranks top stocks by the figures of the quotes', () => {
    const lists = line.ask({ MT: 99, TKN: '1', TYP: 1, EXG: 'GLF' })['TOPSTOCKS'] as Record<string, Message[]>;
    const best = Math.max(...world.market.symbolsOf('GLF').map(({ key }) => world.market.quote(key)?.perChange ?? 0));
    // Quotes give the change in percent, the list as a fraction: 2.5 is expected as 0.025.
    expect(lists['topGainers']?.[0]?.['value']).toBeCloseTo(best / 100, 4);
    expect(lists['topLosers']?.every(each => Number(each['value']) < 0)).toBe(true);
  });

  it('finds news and announcements by symbol, period and source, and gives their full text', () => {
    // The times are digits of fixed width from year to second, so comparing them as text below
    // orders them by time.
    const filter = { CAT: ['NEWS_SEARCH'], SD: '20260601000000', ED: '20260604235959', SRC: ['SIM'] };
    const answer = line.ask({ MT: 99, TKN: 'GLF~1010', TYP: 15, LAN: 'AR', SYM: 'GLF~1010', APM: filter });
    const news = rowsOf(answer, 'NEWS_SEARCH');
    // The answer carries message type 55, although 99 was asked.
    expect(answer).toMatchObject({ MT: 55, TKN: 'GLF~1010', STC: 200, NOR: news.length });
    expect(news.every(each => each['source'] === 'SIM' && String(each['dateTime']) > filter.SD)).toBe(true);
    const detail = line.ask({ MT: 99, TKN: 'n', TYP: 17, LAN: 'AR', PRM: news[0]?.['id'] });
    expect(rowsOf(detail, 'NEWS_DETAILS')[0]).toMatchObject({ header: news[0]?.['title'], containsUrl: true });
    const [announcement] = rowsOf(line.ask({ MT: 99, TYP: 15, EXG: 'GLF', APM: { CAT: ['ANNS'] } }), 'ANNS');
    expect(line.ask({ MT: 44, PRM: announcement?.['id'] })).toHaveProperty('ANNS');
  });

  it('finds the news of several countries and categories, which arrive joined', () => {
    const count = (filter: object) => {
      const { NOR } = line.ask({ MT: 99, TKN: 'All', TYP: 15, APM: { CAT: ['NEWS_SEARCH'], ...filter } });
      return Number(NOR);
    };
    const [both = 0, ...each] = ['KW,SA', 'KW', 'SA'].map(COUNTRY_LIST => count({ COUNTRY_LIST }));
    // Without this, three counts of 0 would satisfy the sum below.
    expect(Math.min(...each)).toBeGreaterThan(0);
    // The counts add up only if no item is found under both countries.
    expect(both).toBe(each.reduce((sum, some) => sum + some));
    expect(count({ CATC: 'COMP,MKT' })).toBe(count({ CATC: 'COMP' }) + count({ CATC: 'MKT' }));
  });

  it('keeps preferences: the last save wins, and others hear of what is newer', () => {
    // Another customer, so these saves leave the preferences behind `line` alone.
    const other = world.connect('/meta', '700124');
    expect(other.ask({ MT: 61, TYP: 'UPDATE', PRM: 'KEY', APM: { WEB: { version: '4', theme: 'DARK' } } })).toEqual({
      MT: 61,
      path: 'KEY',
      STC: 200,
    });
    // Labelled with a lower version than the save before, yet its theme wins and the stored
    // version moves on to 5.
    other.ask({ MT: 61, TYP: 'UPDATE', PRM: 'KEY', APM: { WEB: { version: '2', theme: 'LIGHT' } } });
    // Versions are told at login, so each check needs a new line.
    const logIn = (versions: string) =>
      new TestLine(world.environment, '/meta').logIn(world.logIn('700124').priceToken, { 59: versions });
    expect(logIn('w0,s0,p4')).toMatchObject({ WEB: { version: '5', theme: 'LIGHT' } });
    // The customer already holds version 5, so nothing is sent; with 4 the newer preferences came
    // along.
    expect(logIn('w0,s0,p5')).not.toHaveProperty('WEB');
  });
});
