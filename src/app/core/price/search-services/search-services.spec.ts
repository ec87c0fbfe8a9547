import 'fake-indexeddb/auto';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { Channels } from '@protocol/codes/connections';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { SearchType } from '@app/constants/market-screens';
import { ConfigService } from '../../configuration/config.service';
import { isolatePercentages } from '../../formatting/isolate';
import { CONSOLE } from '../../platform/browser';
import { fakeConsole } from '../../platform/testing';
import { SessionEndService } from '../../events/session-end.service';
import { PriceParameters } from '../price-parameters';
import { PriceService } from '../price.service';
import { StreamingUtilService } from '../streaming-util.service';
import { SearchResult, VeltaSearchService, searchText } from './velta-search.service';

const { SymbolSearch, ChartHistoryData, ChartIntradayData, CoperateActionsData, SavePreferences } = PriceMessageTypes;
const HEADER = { VER: 'CORVANE_JSON_1.0', CHANNEL: -1, LNG: 'EN', RES_STS: 0, STS: -1, INST_ID: '', INST_CODE: '' };

describe('Search services', () => {
  let http: HttpTestingController;
  let published: unknown[];

  beforeEach(() => {
    TestBed.configureTestingModule({
      providers: [provideHttpClientTesting(), { provide: CONSOLE, useValue: fakeConsole() }],
    });
    http = TestBed.inject(HttpTestingController);
    TestBed.inject(ConfigService).searchServicesUrl = 'https://host/search/';
    published = [];
    TestBed.inject(StreamingUtilService)
      .getRestResponseStream()
      .subscribe(item => published.push(item));
  });

  function send(type: PriceMessageTypes, parameters: PriceParameters) {
    TestBed.inject(PriceService).sendToPrice(true, Channels.SearchServicesApi, parameters, type);
    return http.expectOne(() => true);
  }

  it.each<[string, PriceMessageTypes, PriceParameters, string, readonly string[]]>([
    [
      'a symbol search, with everything that the user typed',
      SymbolSearch,
      {
        keys: ['A&B#1 C+D|%'],
        exgs: ['GLF', 'NSDQ'],
        apm: { AST: [1, 8] },
        token: '0|app|A&B#1 C+D|%',
        pgi: 0,
        pgs: 50,
      },
      'symbols?q=A%26B%231+C%2BD%7C%25&exg=GLF%2CNSDQ&ast=1%2C8&pgi=0&pgs=50&lan=EN',
      ['0', 'app', 'A&B#1 C+D|%'],
    ],
    [
      'a chart of days',
      ChartHistoryData,
      {
        exg: 'NSDQ',
        sym: 'ACME',
        prm: 'L',
        endDate: '20250604',
        rows: 200,
        sortField: 'TRANSACTION_DATE',
        token: '1_E|17',
      },
      'chart/history?exg=NSDQ&sym=ACME&prm=L&end=20250604&rows=200&sort=TRANSACTION_DATE',
      ['NSDQ~ACME~1_E~L', '17'],
    ],
    [
      'a chart of minutes',
      ChartIntradayData,
      { exg: 'NSDQ', sym: 'ACME', period: '1DY', frequency: '5MN', mode: '1', requiredFields: ['date', 'closePrice'] },
      'chart/intraday?exg=NSDQ&sym=ACME&period=1DY&frequency=5MN&mode=1&fields=date%2CclosePrice',
      ['NSDQ~ACME~5MN~1DY'],
    ],
  ])('answer %s', async (_name, type, parameters, address, TKN) => {
    const request = send(type, parameters);
    expect(request.request.urlWithParams).toBe(`https://host/search/${address}`);
    request.flush({ STC: '200', HIST: [] }); // some write it so
    await vi.waitFor(() => expect(published).toEqual([[{ MT: type, TKN, STC: 200, HIST: [] }]]));
  });

  it('give corporate actions the names that the stores read', async () => {
    const request = send(CoperateActionsData, { exg: 'GLF', sym: '1010', keys: ['GLF~1010'] });
    expect(request.request.urlWithParams).toBe('https://host/search/corporate-actions?key=GLF%7E1010');
    request.flush({ CORP_ACT: [{ SOURCE_ID: 'GLF', TICKER_ID: '1010', DIVIDEND_AMOUNT: 5 }] });
    const CORP_ACT = [{ exchangeCode: 'GLF', symbolCode: '1010', dividendAmount: 5 }];
    await vi.waitFor(() => expect(published).toEqual([[{ MT: CoperateActionsData, TKN: ['GLF~1010'], CORP_ACT }]]));
  });

  it('publish a failure, so that nobody waits for ever', async () => {
    send(ChartHistoryData, { exg: 'NSDQ', sym: 'ACME', prm: 'A', token: '1_E' }).flush('', {
      status: 503,
      statusText: '',
    });
    const failure = { MT: ChartHistoryData, TKN: ['NSDQ~ACME~1_E~A'], STC: -1 };
    await vi.waitFor(() => expect(published).toEqual([[failure]]));
  });

  it('bring nothing of a user who has left meanwhile', async () => {
    const request = send(SavePreferences, { versions: '', mode: 'GET' });
    await TestBed.inject(SessionEndService).endSession();
    expect(request.cancelled).toBe(true);
    expect(published).toEqual([]);
  });

  it('read and save preferences, and never take a failed read for an empty copy', async () => {
    const read = send(SavePreferences, { versions: 'WEB:8', mode: 'GET' });
    expect(read.request.urlWithParams).toBe('https://host/search/preferences?versions=WEB%3A8');
    read.flush(null, { status: 500, statusText: '' });
    await vi.waitFor(() => expect(published).toEqual([{ data: { MT: SavePreferences, STC: -1 } }]));
    const apm = { WEB: { version: '9' } };
    const save = send(SavePreferences, { apm, operation: 'KEY', mode: 'UPDATE' });
    expect(JSON.parse(save.request.body as string)).toEqual({
      HED: HEADER,
      DAT: { TYP: 'UPDATE', PRM: 'KEY', APM: apm },
    });
    save.flush({ path: 'KEY', STC: 200 });
    await vi.waitFor(() => expect(published[1]).toEqual({ data: { MT: SavePreferences, path: 'KEY', STC: 200 } }));
  });

  describe('behind the symbol search', () => {
    let searchService: VeltaSearchService;
    let results: SearchResult[];
    const spin = vi.fn();

    beforeEach(() => {
      searchService = TestBed.inject(VeltaSearchService);
      results = [];
      searchService.getSearchResultResponseStream().subscribe(result => results.push(result));
      searchService.setSearchConfig({ searchTypesList: [SearchType.SymbolSearch], token: 'app-search' });
    });

    it('find a name that was copied from the page', () => {
      const name = '\u0635\u0643\u0648\u0643 4.5% 2030';
      expect(searchText(isolatePercentages(name))).toBe(name);
    });

    it('look up the text at which the user pauses', () => {
      vi.useFakeTimers();
      for (const query of ['a', 'ac', 'acm']) {
        const parameters = { query, pageCount: 0, exchangeList: ['NSDQ'], TCLS: ['3~18~0'], ignoreOthers: true };
        searchService.requestTCLSearchResults({}, parameters, spin, new Event('input'));
        vi.advanceTimersByTime(99);
      }
      expect(spin).not.toHaveBeenCalled();
      vi.advanceTimersByTime(1);
      vi.useRealTimers();
      const { request } = http.expectOne(() => true);
      const query = 'q=ACM&exg=NSDQ&tcls=3%7E18%7E0&ignoreOthers=true&pgi=0&pgs=30&lan=EN';
      expect(request.urlWithParams).toBe(`https://host/search/symbols?${query}`);
      expect(spin).toHaveBeenCalledOnce();
    });

    it('tell answers from failures', async () => {
      const searchParams = { query: 'acm', pageCount: 1 };
      for (const assetClasses of [[1], [8]]) {
        searchService.requestSubItemSearchResult(SearchType.SymbolSearch, { searchParams, assetClasses });
      }
      const [good, bad] = http.match(() => true);
      good?.flush({ STC: -119, NOR: 0 });
      bad?.flush('', { status: 500, statusText: '' });
      await vi.waitFor(() => expect(results).toHaveLength(2));
      expect(results.map(({ searchType, TKN }) => [searchType, TKN])).toEqual([
        [SearchType.SymbolSearch, ['0', 'app-search', 'ACM']],
        [undefined, ['0', 'app-search', 'ACM']],
      ]);
    });
  });
});
