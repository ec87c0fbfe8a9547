/*
 * Exercises the HTTP services through one TestWorld, mostly by logging in, requesting an address
 * and comparing the answer with the market or with what was stored before. Several tests also open
 * a line to /meta, because picture requests need a price session's id and because article and
 * report addresses come from answers on that line. The world is shared and closed only at the end,
 * so trades, layouts and preferences made by one test remain for those after it.
 */
import { CommonDataRequestKind } from '@protocol/codes/common-data';
import { Message, TestWorld } from '../price-server/testing/test-world';
import { ContactKind } from '../sessions/contact-codes';

describe('HTTP services', () => {
  const world = new TestWorld();
  afterAll(() => world.close());
  const { bearer } = world.logIn('700123');
  // Passing undefined as the token selects the default bearer; it does not send a request without
  // one.
  const get = async (address: string, token: string | undefined = bearer) => world.request('GET', address, token);
  // Chart answers hold their bars under HIST; the intraday test also reads those under REMAIN.
  const barsOf = async (address: string, section = 'HIST') =>
    ((await get(address)).body as Message)[section] as readonly Readonly<Record<string, number>>[];

  it.each([
    '/search/symbols?q=a',
    '/search/chart/history?exg=NSDQ&sym=ACME',
    '/search/preferences',
    '/profile/chart-layouts',
  ])('ask for a live session: %s', async address => {
    expect(await get(address, 'invented')).toMatchObject({ status: 401, body: { status: 'FAIL' } });
  });

  it('draw charts that agree with the quote', async () => {
    const quote = world.market.quote('NSDQ~ACME');
    // Rows arrive newest first, so index 0 is the running day, whose close is the last trade so
    // far.
    const [today, yesterday] = await barsOf('/search/chart/history?exg=NSDQ&sym=ACME&rows=2&sort=TRANSACTION_DATE');
    expect(today).toMatchObject({
      openPrice: quote?.openPrice,
      closePrice: quote?.lastTradePrice,
      volume: quote?.volume,
    });
    expect(yesterday?.['closePrice']).toBe(quote?.previousClosePrice);
    const address = '/search/chart/intraday?exg=NSDQ&sym=ACME&period=1DY&frequency=1HR';
    const [candles, rest] = [await barsOf(address), await barsOf(address, 'REMAIN')];
    // The hourly candles and the remainder must add up to the day's volume: a trade missing from
    // both, or counted in both, breaks the sum.
    const volume = [...candles, ...rest].reduce((sum, bar) => sum + (bar['volume'] ?? 0), 0);
    expect(volume).toBe(quote?.volume);
    // With Infinity as the fallback, a missing second candle fails the comparison instead of
    // passing it.
    expect(candles[0]?.['date']).toBeGreaterThan(candles[1]?.['date'] ?? Infinity);
  });

  it('show what a contract is worth, also where nobody has traded it', async () => {
    const contracts = world.market.symbolsOf('OPRA').filter(({ extra }) => extra['underlingStock'] === 'ACME');
    const deep = contracts.toSorted(
      (one, other) => Number(one.extra['strikePrice']) - Number(other.extra['strikePrice']),
    );
    // The contracts are sorted by strike price, so this is the call with the lowest strike, where
    // the share price minus the strike comes nearest to the whole worth.
    const call = deep.find(({ extra }) => extra['optionType'] === 1);
    const address = `/search/chart/intraday?exg=OPRA&sym=${encodeURIComponent(call?.symbolCode ?? '')}&period=1DY`;
    const [bar] = await barsOf(`${address}&frequency=1HR&IS_OPT=1&OCT=MP`);
    const [share] = await barsOf('/search/chart/intraday?exg=NSDQ&sym=ACME&period=1DY&frequency=1HR');
    const worth = (share?.['closePrice'] ?? 0) - Number(call?.extra['strikePrice']);
    // With a share at 100 and a strike of 60 the worth is 40, and a close between 39 and 41
    // passes.
    expect(Math.abs((bar?.['closePrice'] ?? 0) - worth)).toBeLessThan(1);
    const { high52, lifeTimeHigh } = world.market.quote(call?.key ?? '') ?? {};
    expect(lifeTimeHigh).toBe(high52);
  });

  it('show prices before a split as they were paid when asked for', async () => {
    const split = world.market
      .symbolsOf('NSDQ')
      .map(({ key, symbolCode }) => ({
        symbolCode,
        action: world.market.corporateActions(key).find(each => each.splitFactor),
      }))
      .find(each => each.action);
    // The many rows are there to reach back before the split, since the ratio below is taken from
    // the oldest bar of each series.
    const address = `/search/chart/history?exg=NSDQ&sym=${split?.symbolCode ?? ''}&rows=1000&prm=`;
    const [adjusted, paid] = [await barsOf(`${address}A`), await barsOf(`${address}L`)];
    // If the oldest close was paid at 200 and is adjusted to 100, the ratio is 2 and has to match
    // the split factor to within 0.05.
    const ratio = (paid.at(-1)?.['closePrice'] ?? 0) / (adjusted.at(-1)?.['closePrice'] ?? 1);
    expect(ratio).toBeCloseTo(split?.action?.splitFactor ?? 0, 1);
    // No split follows the newest bar, so both series must agree on it.
    expect(paid[0]).toEqual(adjusted[0]);
  });

  it('hide late exchanges behind their delay in charts too', async () => {
    const { key, symbolCode } = world.market.symbolsOf('SND')[0] ?? { key: '', symbolCode: '' };
    // Moves the price by 2 percent first; without a fresh trade the delayed and the current price
    // could be equal, and the check below would prove nothing.
    world.market.tradeTo(key, (world.market.quote(key)?.lastTradePrice ?? 0) * 1.02);
    const [today] = await barsOf(`/search/chart/history?exg=SND&sym=${symbolCode}&rows=1`);
    expect(today?.['closePrice']).not.toBe(world.market.quote(key)?.lastTradePrice);
  });

  it('keep chart layouts and preferences of each customer', async () => {
    const layouts = { normalLayouts: [{ id: 1 }], studyTemplates: [] };
    await world.request('POST', '/profile/chart-layouts', bearer, layouts);
    expect((await get('/profile/chart-layouts')).body).toEqual(layouts);
    // A second customer has stored no layouts, so a 404 here shows that the first customer's are
    // not shared.
    expect(await get('/profile/chart-layouts', world.logIn('700124').bearer)).toMatchObject({ status: 404 });
    const save = { DAT: { TYP: 'UPDATE', PRM: 'KEY', APM: { WEB: { version: '9' } } } };
    expect((await world.request('POST', '/search/preferences', bearer, save)).body).toEqual({ path: 'KEY', STC: 200 });
    // The stored version 9 is returned because the request says that the caller holds version 8 of
    // WEB.
    expect((await get('/search/preferences?versions=WEB:8')).body).toMatchObject({ WEB: { version: '9' } });
    // The body is sent as a string that breaks off in the middle of the JSON, to reach the answer
    // for unreadable input.
    expect(await world.request('POST', '/search/preferences', bearer, '{"DAT"')).toMatchObject({ status: 400 });
  });

  it('give pictures of companies to price sessions only', async () => {
    const line = world.connect('/meta');
    // Field 22 of the login answer carries the session id, which the picture addresses repeat as
    // their parameter of the same name.
    const id = String(line.logIn(world.logIn('700123').priceToken)['22']);
    expect(await get(`/meta/companylogo?CID=C17&TYPE=S&22=${id}`)).toMatchObject({
      headers: { 'Content-Type': 'image/svg+xml' },
    });
    expect(await get('/meta/companylogo?CID=C17&TYPE=S&22=M-1')).toMatchObject({ status: 401 });
    expect(await get('/image/companylogo?EXG=NSDQ&SYM=NOBODY')).toMatchObject({ status: 404 });
    const picture = (article: string) => get(`/meta/plugin/NewsDBLoader?FILEID=${article}&LANG=EN&22=${id}&SIZE=M`);
    expect(await picture('n200')).toMatchObject({ headers: { 'Content-Type': 'image/svg+xml' } });
    expect(await picture('n199')).toMatchObject({ status: 404 });
  });

  it('serve the documents that research answers name, and no other file', async () => {
    const reports = world.connect('/meta').ask({ MT: 99, TYP: 0 })['RESEARCH'] as readonly Message[];
    // The answer names a full URL, while the test world is asked by path, so the host is cut off.
    const { pathname } = new URL(String(reports[0]?.['url']));
    // The class [^] matches line breaks too, so the pattern spans the whole document from its
    // header to its end mark.
    expect(String((await get(pathname)).body)).toMatch(/^%PDF-1\.4[^]*%%EOF\n$/);
    expect(await get('/reports/../seed/users.json')).toMatchObject({ status: 404 });
  });

  it('lead from the news to the whole article, in the language of its reader', async () => {
    const line = world.connect('/meta');
    const detail = { MT: 99, TYP: CommonDataRequestKind.DetailMarketNews, PRM: 'n200', LAN: 'AR' };
    const [article] = line.ask(detail)['NEWS_DETAILS'] as readonly Message[];
    // The query part is kept along with the path, so the page is requested exactly as the news
    // answer names it.
    const { pathname, search } = new URL(String(article?.['url']));
    const page = await get(pathname + search);
    expect(String(page.body)).toContain(`<h1>${String(article?.['header'])}</h1>`);
    expect(String(page.body)).toContain('dir="rtl"');
    expect(await get('/articles/n0')).toMatchObject({ status: 404 });
  });

  it('confirm a mail address once, with the right code', async () => {
    const { contacts } = world.environment.access;
    const code = contacts.issue('700123', ContactKind.Email, 'sara@velta.example');
    // The code parameter k2 stands last and empty, so each request can append its own value.
    const address = '/verifyDetails?origin=velta&type=1&k1=700123&k3=sara%40velta.example&k2=';
    // The order of these steps is the test: a wrong code confirms nothing and leaves the issued
    // one usable, the right code works once, and its repetition fails without undoing the
    // confirmation.
    expect(await get(`${address}000`)).toMatchObject({ status: 400 });
    expect(contacts.isConfirmed('700123', ContactKind.Email, 'sara@velta.example')).toBe(false);
    expect(await get(address + code)).toMatchObject({ status: 200 });
    expect(await get(address + code)).toMatchObject({ status: 400 });
    expect(contacts.isConfirmed('700123', ContactKind.Email, 'sara@velta.example')).toBe(true);
  });
});
