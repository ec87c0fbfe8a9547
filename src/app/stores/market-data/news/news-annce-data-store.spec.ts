import { TestBed } from '@angular/core/testing';
import { UserState } from '@auth/user-state';
import { NewsType } from '@app/constants/news';
import { ConfigService } from '@app/core/configuration/config.service';
import { PriceSurroundings } from '../testing';
import { NewsAnnceDataStore } from './news-annce-data-store';

const { News, Ann, NewsAndAnn } = NewsType;
const PICTURE = 'https://prices.example/meta/plugin/NewsDBLoader?FILEID=n1';

describe('NewsAnnceDataStore', () => {
  let surroundings: PriceSurroundings;
  let store: NewsAnnceDataStore;
  const titles = (kind: NewsType, ...keys: string[]) => store.getContent(kind, ...keys).map(({ heading }) => heading);
  const news = (...records: object[]) => ({ MT: 55, TKN: 'All', NOR: 45, STC: 200, NEWS_SEARCH: records });

  beforeEach(() => {
    surroundings = new PriceSurroundings();
    TestBed.configureTestingModule({ providers: surroundings.providers });
    TestBed.inject(ConfigService).configObj = { connectionConfig: { meta: 'prices.example' } };
    UserState.getInstance().metaSession = 'M-1';
    store = TestBed.inject(NewsAnnceDataStore);
    surroundings.loadSegments({
      EXG: [{ exchangeCode: 'GLF', dispExgCode: 'GULF' }],
      CNT: [{ countryCode: 'KW', countryName: 'Kuwait' }],
      NEWS_SRC: [{ id: 'SIM', description: 'Simulated News' }],
    });
  });

  it('keeps one list a token, in order of arrival, and updates known items in place', () => {
    const list = store.getContent(News, 'All');
    surroundings.receive(news({ id: 'n2', title: 'Two', dateTime: '20250604101500' }, { id: 'n1', title: 'One' }));
    surroundings.receive(news({ id: 'n1', title: 'One, corrected' }, { id: 'n0', title: 'Zero' }));
    store.processNewsItem(list, { id: 'n3', title: 'Live', dateTime: '' }, false);
    store.processNewsItem(list, { id: 'n2', title: 'Two, corrected', dateTime: '' }, false);
    expect(titles(News, 'All')).toEqual(['Live', 'Two, corrected', 'One, corrected', 'Zero']);
    expect(list[0]).toMatchObject({ type: 'NEWS', headline: 'Live', duration: '' });
    expect(store.getPageCount()).toBe(2);
    expect(store.newsDataLoadedObserver.value).toBe(true);
  });

  it('says that there is nothing, and keeps what it has', () => {
    surroundings.receive(news({ id: 'n1', title: 'One' }));
    surroundings.receive({ MT: 55, TKN: 'All', STC: -119, NOR: 0 });
    expect(store.newsDataLoadedObserver.value).toBe(false);
    expect(titles(News, 'All')).toEqual(['One']);
    expect(store.getPageCount()).toBe(0);
  });

  it('takes an answer without items for the list that its token names', () => {
    store.clearAnnFilterData(Ann, 'GLF');
    surroundings.receive(news({ id: 'n1', title: 'One' }));
    surroundings.receive({ MT: 55, TKN: 'GLF', STC: -119, NOR: 0 });
    expect(store.newsDataLoadedObserver.value).toBe(true);
  });

  it('describes announcements by age and exchange', () => {
    const record = { id: 'a7', title: 'Dividend', lastUpdated: '20250604111500', exchangeCode: 'GLF' };
    surroundings.receive({ MT: 55, TKN: 'GLF', NOR: 1, ANNS: [record] });
    const [item] = store.getContent(Ann, 'GLF');
    expect(item).toMatchObject({ type: 'ANNS', heading: 'Dividend', imgURL: 'uni-announcements' });
    expect(item?.footer).toBe('3 HOURS AGO | GULF');
    expect(store.annceDataLoadedObserver.value).toBe(true);
    expect(store.newsDataLoadedObserver.value).toBe(false);
  });

  it('tells the id of its session to the price server alone', () => {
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
    surroundings.receive(page('a1', 'n2'));
    expect(titles(NewsAndAnn, 'GLF', '1010')).toEqual(['n1', 'a1', 'n2']);
    expect(store.getContentList().map(({ id }) => id)).toEqual(['n1', 'a1', 'n2']);
  });

  it('opens the links of a full text in a new window and names its source', () => {
    const loaded: unknown[] = [];
    store.contentDetailLoadedObserver.subscribe(({ sourceName }) => loaded.push(sourceName));
    const body = '<p><a href="https://a.example/">A</a> <a href="https://b.example/" target="_self">B</a></p>';
    const detail = (source: string) => ({
      MT: 99,
      TYP: 17,
      NEWS_DETAILS: [{ id: 'n1', header: 'One', body, source }, {}],
    });
    surroundings.receive(detail('SIM'));
    surroundings.receive(detail('?'));
    const record = store.getOrAddContentDetail('n1', News);
    expect(record.body.match(/target="_blank"/g)).toHaveLength(2);
    expect(record).toMatchObject({ headline: 'One', isDataLoaded: true });
    expect(loaded).toEqual(['Simulated News', '-']);
    expect(store.getOrAddContentDetail('n1', Ann).isDataLoaded).toBe(false);
  });

  it('names the countries of the filter, each once', () => {
    const lists: unknown[] = [];
    store.$newsFilterCountryListLoaded.subscribe(list => lists.push([...list]));
    const codes = ['GO', 'KW', 'KW', '', 'XX'];
    surroundings.receive({ MT: 99, TYP: 20, NEWS_COUNTRY_LIST: codes.map(countryList => ({ countryList })) });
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
    expect(store.getContent(News, 'All')).toBe(list);
    expect(store.newsDataLoadedObserver.value).toBe(false);
  });
});
