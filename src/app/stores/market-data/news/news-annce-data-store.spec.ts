/*
 * Plays the price server to the store: a test asks for something or just listens, hands an answer
 * to `surroundings.receive`, and looks at the arrays and records the store gave out before. Since
 * these are filled in place, many tests fetch a list first and read it after the answer. The
 * requests sent are read from `surroundings.requests`, and age and expiry are tried by moving
 * `surroundings.clock` by hand. Answers carry their token in `TKN`, which has to match the
 * question for the state of that question to change.
 */
import { TestBed } from '@angular/core/testing';
import { UserState } from '@auth/user-state';
import { NewsType } from '@app/constants/news';
import { ConfigService } from '@app/core/configuration/config.service';
import { PriceSurroundings } from '../testing';
import { ContentDescriptions } from './content-descriptions.service';
import { HeadlineQuestion } from './headlines';
import { NewsAnnceDataStore } from './news-annce-data-store';

const { News, Ann, NewsAndAnn } = NewsType;
const PICTURE = 'https://prices.example/meta/plugin/NewsDBLoader?FILEID=n1';

describe('NewsAnnceDataStore', () => {
  let surroundings: PriceSurroundings;
  let store: NewsAnnceDataStore;
  const titles = (kind: NewsType, ...keys: string[]) => store.getContent(kind, ...keys).map(({ heading }) => heading);
  // The parameters may stay empty, because the store tells headline questions apart by kind and
  // token alone.
  const question = (token: string, kind: HeadlineQuestion['kind'] = News) => ({ kind, token, parameters: {} });
  // A good answer for the token "All". `NOR` promises 45 items, more than any page here holds, so
  // a list filled from it still expects further pages; tests spread the result to replace single
  // fields.
  const news = (...records: object[]) => ({ MT: 55, TKN: 'All', NOR: 45, STC: 200, NEWS_SEARCH: records });

  beforeEach(() => {
    surroundings = new PriceSurroundings();
    TestBed.configureTestingModule({ providers: surroundings.providers });
    TestBed.inject(ConfigService).configObj = { connectionConfig: { meta: 'prices.example' } };
    UserState.getInstance().metaSession = 'M-1';
    // The store registers its answer handlers while it is built, so it has to exist before the
    // first `receive`.
    store = TestBed.inject(NewsAnnceDataStore);
    // These are the display names that later tests expect: GLF is shown as GULF, KW as Kuwait and
    // SIM as Simulated News.
    surroundings.loadSegments({
      EXG: [{ exchangeCode: 'GLF', dispExgCode: 'GULF' }],
      CNT: [{ countryCode: 'KW', countryName: 'Kuwait' }],
      NEWS_SRC: [{ id: 'SIM', description: 'Simulated News' }],
    });
  });

  it('keeps one list a token, in order of arrival, and updates known items in place', () => {
    const list = store.getContent(News, 'All');
    // Nobody has asked for this list, so no page is awaited and the answer has no `PGI`: the items
    // are appended, not treated as a first page.
    surroundings.receive(news({ id: 'n2', title: 'Two', dateTime: '20250604101500' }, { id: 'n1', title: 'One' }));
    surroundings.receive(news({ id: 'n1', title: 'One, corrected' }, { id: 'n0', title: 'Zero' }));
    // The last argument tells backlog from live. n3 is unknown and live, so it goes to the front,
    // while n2 keeps its place although it is live as well.
    store.processNewsItem(list, { id: 'n3', title: 'Live', dateTime: '' }, false);
    store.processNewsItem(list, { id: 'n2', title: 'Two, corrected', dateTime: '' }, false);
    expect(titles(News, 'All')).toEqual(['Live', 'Two, corrected', 'One, corrected', 'Zero']);
    expect(list[0]).toMatchObject({ type: 'NEWS', headline: 'Live', duration: '' });
  });

  it('knows of each list how far it has come, whatever becomes of the others', () => {
    const { headlines } = store;
    const list = headlines.get(question('All'), ['0']);
    headlines.get(question('GLF~1010'), ['0']);
    headlines.get(question('GLF~1011'), ['0']);
    // A full page of 20 with running ids: `page(0)` gives 0 to 19 and `page(20)` gives 20 to 39,
    // so no id comes twice.
    const page = (from: number) => Array.from({ length: 20 }, (_, index) => ({ id: String(from + index), title: '' }));
    surroundings.receive(news(...page(0)));
    // Neither of these two answers has items. They find their lists through the token and the fact
    // that a news question is waiting under it.
    surroundings.receive({ MT: 99, TYP: 15, TKN: 'GLF~1010', STC: -1 });
    surroundings.receive({ MT: 55, TKN: 'GLF~1011', STC: -119, NOR: 0 });
    // "GLF" has not been asked for at all, and its state still reads "awaited". The store
    // therefore also checks that a question exists before it gives an answer to it.
    expect(['All', 'GLF~1010', 'GLF~1011', 'GLF'].map(token => headlines.stateOf(question(token)))).toEqual([
      'there',
      'failed',
      'none',
      'awaited',
    ]);

    expect(list.nextPage).toBe('1');
    headlines.get(question('All'), ['1']);
    surroundings.receive(news(...page(20)));
    expect(list.nextPage).toBe('2');
    headlines.get(question('All'), ['2']);
    // 45 items were promised, but the third page is empty. The total falls to the 40 that are
    // there, so no further page is offered.
    surroundings.receive({ MT: 55, TKN: 'All', STC: -119, NOR: 0 });
    expect([list.nextPage, list.items.length]).toEqual([undefined, 40]);
    const pages = surroundings.requests.map(({ parameters }) => [parameters.token, parameters.pgi]);
    expect(pages).toEqual([
      ['All', 0],
      ['GLF~1010', 0],
      ['GLF~1011', 0],
      ['All', 1],
      ['All', 2],
    ]);
  });

  it('puts what is new on top when the first page comes again', () => {
    const { headlines } = store;
    const { items } = headlines.get(question('All'), ['0']);
    surroundings.receive({ ...news({ id: 'n2', title: 'Two' }, { id: 'n1', title: 'One' }), PGI: 0 });
    // Kept to prove below that the entity itself survives the second answer, not just a copy with
    // the same id.
    const [two] = items;
    // Five minutes, the time for which headlines are kept; the next `get` asks for them again.
    surroundings.clock.time += 300_000;
    headlines.get(question('All'));
    surroundings.receive({ ...news({ id: 'n3', title: 'Three' }, { id: 'n2', title: 'Two' }), PGI: 0 });
    expect(titles(News, 'All')).toEqual(['Three', 'Two', 'One']);
    expect(items[1]).toBe(two);
  });

  it('leaves no headline out when new ones have come before the next page is wanted', () => {
    const { headlines } = store;
    const list = headlines.get(question('All'), ['0']);
    // The newest comes first; the last one of a page is sent twice.
    const page = (newest: number) =>
      Array.from({ length: 20 }, (_, place) => String(newest - place)).map(id => ({ id, title: id }));
    // Each answer has 21 records for 20 ids. The repeated one arrives last with the title "again"
    // and has to update its item instead of making the list longer.
    const receive = (newest: number) => {
      surroundings.receive(news(...page(newest), { id: String(newest - 19), title: 'again' }));
    };
    receive(100);
    surroundings.clock.time += 300_000;
    headlines.get(question('All'));
    // The page now runs from 103 to 84. Three ids are new, 100 to 84 are known, and 83 to 81 stay
    // below them, which makes 23 items.
    receive(103);
    expect([list.items.length, list.nextPage]).toEqual([23, '1']);
    headlines.get(question('All'), ['1']);
    // Three new headlines have pushed everything down, so the second page begins at 83. It
    // overlaps the list by 83 to 81 and adds 80 to 64, giving 40 without a gap.
    receive(83);
    expect(list.items.map(({ id }) => Number(id))).toEqual(Array.from({ length: 40 }, (_, place) => 103 - place));
    // A first page puts in bare items that have just an id; this proves that each of them was
    // filled afterwards.
    expect(list.items.every(({ heading }) => !!heading)).toBe(true);

    surroundings.clock.time += 300_000;
    headlines.get(question('All'));
    // 200 to 181 shares no id with the list, so there may be headlines between 181 and 103. The
    // old items are dropped, and the next answer continues from 180 down to 161.
    receive(200);
    receive(180);
    expect([list.items.length, list.items.at(-1)?.id, list.nextPage]).toEqual([40, '161', '2']);
  });

  it('says that there is nothing, in whichever way the back end tells so', () => {
    store.headlines.get(question('All'), ['0']);
    // The status is good and the section is present but empty; with no `NOR` either, the emptiness
    // has to be worked out from the list itself.
    surroundings.receive({ ...news(), NOR: undefined });
    expect(store.headlines.stateOf(question('All'))).toBe('none');
  });

  it('takes an answer without items for the kind of list that waits for it', () => {
    const { headlines } = store;
    headlines.get(question('GLF'), ['0']);
    surroundings.receive({ ...news({ id: 'n1', title: 'One' }), TKN: 'GLF' });
    headlines.get(question('GLF', Ann), ['0']);
    // The news question under the same token is already answered, so this can be meant for the
    // announcements alone. Were it given to both, the state of the news could change too.
    surroundings.receive({ MT: 55, TKN: 'GLF', STC: -119, NOR: 0 });
    expect([headlines.stateOf(question('GLF')), headlines.stateOf(question('GLF', Ann))]).toEqual(['there', 'none']);
  });

  it('describes announcements by age and exchange', () => {
    const record = { id: 'a7', title: 'Dividend', lastUpdated: '20250604111500', exchangeCode: 'GLF' };
    surroundings.receive({ MT: 55, TKN: 'GLF', NOR: 1, ANNS: [record] });
    const [item] = store.getContent(Ann, 'GLF');
    expect(item).toMatchObject({ type: 'ANNS', heading: 'Dividend', imgURL: 'uni-announcements' });
    expect(item?.footer).toBe('3 hours ago | GULF');

    surroundings.clock.time += 3_600_000;
    // The footer is text worked out earlier and doesn't follow the clock by itself; an hour later
    // it has to be renewed.
    if (item) TestBed.inject(ContentDescriptions).renewAge(item);
    expect(item?.footer).toBe('4 hours ago | GULF');
  });

  it('tells the id of its session to the price server alone', () => {
    // In turn: a picture of the configured price host, one of another host, the same without
    // encryption, and none. The session is added to the first alone, and the third is left out
    // altogether.
    const pictures = [PICTURE, 'https://elsewhere.example/p.png', 'http://elsewhere.example/p.png', ''];
    surroundings.receive(news(...pictures.map((image, id) => ({ id: String(id), title: '', image }))));
    expect(store.getContent(News, 'All').map(({ imgURL, imgURLSmall }) => [imgURL, imgURLSmall])).toEqual([
      [`${PICTURE}&LANG=EN&22=M-1&SIZE=M`, `${PICTURE}&LANG=EN&22=M-1&SIZE=S`],
      [pictures[1], pictures[1]],
      ['', ''],
      ['', ''],
    ]);
  });

  it('gathers the items of combined lists once each', () => {
    const page = (...ids: string[]) => ({
      MT: 42,
      TKN: 'fd|GLF~1010|NEWS|0',
      NEWS: ids.map(id => ({
        id,
        type: id.startsWith('a') ? 'ANNS' : 'NEWS',
        title: id,
        lastUpdated: '20250604111500',
      })),
    });
    surroundings.receive(page('n1', 'a1'));
    // a1 comes a second time, so it must stay single both in the list of the symbol and in the
    // combined content list.
    surroundings.receive(page('a1', 'n2'));
    expect(titles(NewsAndAnn, 'GLF', '1010')).toEqual(['n1', 'a1', 'n2']);
    expect(store.getContentList().map(({ id }) => id)).toEqual(['n1', 'a1', 'n2']);
  });

  it('asks for a full text once, opens its links in a new window and names its source', () => {
    const { details } = store;
    const one = { id: 'n1', type: 'NEWS', language: 'AR' } as const;
    const record = details.get(one);
    // One link has no target and the other has a different one; both must end up with "_blank",
    // hence the two matches.
    const body = '<p><a href="https://a.example/">A</a> <a href="https://b.example/" target="_self">B</a></p>';
    const detail = {
      MT: 99,
      TYP: 17,
      TKN: 'n1',
      STC: 200,
      NEWS_DETAILS: [{ id: 'n1', header: 'One', body, source: 'SIM' }],
    };
    surroundings.receive(detail);
    expect(record.body.match(/target="_blank"/g)).toHaveLength(2);
    expect(record).toMatchObject({ headline: 'One', sourceName: 'Simulated News' });
    // The second `get` gives the same record and sends nothing, as the single request below
    // confirms.
    expect(details.get(one)).toBe(record);
    expect(surroundings.requests.map(({ parameters }) => parameters)).toEqual([
      { token: 'n1', prm: 'n1', apm: { CAT: ['NEWS_DETAILS'] } },
    ]);

    // An announcement may have the id of a news item. The type is part of the key, so the missing
    // announcement leaves the news text untouched.
    details.get({ ...one, type: 'ANNS' });
    surroundings.receive({ MT: 44, TKN: 'n1', STC: -119 });
    expect([details.stateOf(one), details.stateOf({ ...one, type: 'ANNS' })]).toEqual(['there', 'none']);
  });

  it('shows a text with a link in a drawing, whatever else its source leaves out', () => {
    // An anchor inside a drawing is an SVG element, whose `target` property is read-only, unlike
    // that of an HTML anchor; the attribute has to be written instead.
    const body = '<p>Read on</p><svg><a href="https://a.example/"><text>Chart</text></a></svg>';
    const record = store.details.get({ id: 'n1', type: 'NEWS', language: 'AR' });
    // Null is not undefined, so default values in destructuring don't replace it; each text has to
    // be turned into an empty string on its own.
    const texts = { header: null, summary: null, source: null };
    surroundings.receive({ MT: 99, TYP: 17, TKN: 'n1', STC: 200, NEWS_DETAILS: [{ id: 'n1', body, ...texts }] });
    expect(record).toMatchObject({ headline: '', summary: '', sourceName: '-' });
    expect(record.body).toContain('<p>Read on</p><svg><a href="https://a.example/" target="_blank">');
  });

  it('names the countries of the filter, each once', () => {
    const lists: unknown[] = [];
    // The subject hands out the store's own array, which later answers refill, so each state is
    // copied.
    store.$newsFilterCountryListLoaded.subscribe(list => lists.push([...list]));
    const codes = ['GO', 'KW', 'KW', '', 'XX'];
    const answer = { MT: 99, TYP: 20, TKN: 'news_cnt_lst' };
    store.requestNewsFilterCountryList();
    // A failure brings no codes and therefore emits nothing, which is why one entry is expected in
    // `lists` at the end. It also leaves the way open to ask again.
    surroundings.receive({ ...answer, STC: -1 });
    expect(store.countries.stateOf('news_cnt_lst')).toBe('failed');
    store.requestNewsFilterCountryList();
    surroundings.receive({ ...answer, NEWS_COUNTRY_LIST: codes.map(countryList => ({ countryList })) });
    expect(lists).toEqual([
      [
        { countryCode: 'GO', countryName: 'GLOBAL', selected: false },
        { countryCode: 'KW', countryName: 'Kuwait', selected: false },
        { countryCode: 'XX', countryName: 'XX', selected: false },
      ],
    ]);
  });

  it('forgets everything when the language changes, but keeps the lists that screens hold', () => {
    const list = store.getContent(News, 'All');
    surroundings.receive(news({ id: 'n1', title: 'One' }));
    store.clearAnnData();
    expect(list).toEqual([]);
    // Both are needed: the array is empty, and it is still the one that the store will fill next,
    // so a screen that holds it sees the new items.
    expect(store.getContent(News, 'All')).toBe(list);
  });
});
