import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';
import { CommonDataRequestKind } from '@protocol/codes/common-data';
import { Channels } from '@protocol/codes/connections';
import { MarketStatus } from '@protocol/codes/market-data';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { CacheCategory } from '@app/core/cache/cache-category';
import { CacheParameters } from '@app/core/cache/cache-request';
import { CacheService } from '@app/core/cache/cache.service';
import { ConnectionData } from '@app/core/connections/connection';
import { DataService } from '@app/core/connections/data.service';
import { CONSOLE } from '@app/core/platform/browser';
import { fakeConsole } from '@app/core/platform/testing';
import { ParsedPriceAnswer } from '@app/core/price/parsed-price-answer';
import { PriceAnswerHandlers } from '@app/core/price/price-answer-handlers';
import { PriceService } from '@app/core/price/price.service';
import { StreamingUtilService } from '@app/core/price/streaming-util.service';
import { AuthService } from '@app/core/session/auth.service';
import { PriceHelperService } from '../price-helper/price-helper.service';
import { ExchangeDataStore } from '../quotes/exchange-data-store';
import { PriceStreamingResponseHandler } from './price-streaming-response-handler';

const { CachedRequests, ChartFifteenMin, ChartOneHour } = CacheCategory;
const POINT = [{ date: 1 }];

describe('PriceStreamingResponseHandler', () => {
  let socket: Subject<ConnectionData>;
  let logins: Subject<Channels>;
  let replays: Subject<unknown>;
  let stored: CacheParameters[];
  let logged: ReturnType<typeof fakeConsole>;
  let handler: PriceStreamingResponseHandler;

  const receive = (data: string, channel = Channels.Price) => {
    socket.next({ channel, data });
  };
  const receiveAnswer = (answer: object) => {
    receive(JSON.stringify(answer), Channels.PriceMeta);
  };
  const stock = (symbolCode: string) => TestBed.inject(ExchangeDataStore).getOrAddStock(['NSDQ', symbolCode]);
  const errors = () => logged.lines.filter(line => line.includes('Failed'));

  beforeEach(() => {
    socket = new Subject();
    logins = new Subject();
    replays = new Subject();
    stored = [];
    logged = fakeConsole();
    const cache = {
      get: () => new Subject(),
      find: () => new Promise(() => undefined),
      put: (entry: CacheParameters) => stored.push(entry),
      getCacheResponseStream: () => replays,
    };
    TestBed.configureTestingModule({
      providers: [
        { provide: DataService, useValue: { getResponseSteam: () => socket, loggedIn$: logins } },
        { provide: CacheService, useValue: cache },
        { provide: CONSOLE, useValue: logged },
        { provide: PriceService, useValue: {} },
        { provide: AuthService, useValue: {} },
      ],
    });
    handler = TestBed.inject(PriceStreamingResponseHandler);
  });

  it('brings quotes to their entities and to those who wait for the first one', () => {
    const snapshots: unknown[] = [];
    const keys: string[] = [];
    handler.getSymolSnapshotStream().subscribe(({ symbolCode }) => snapshots.push(symbolCode));
    TestBed.inject(ExchangeDataStore)
      .getStockDataUpdateNotify()
      .subscribe(key => keys.push(key));
    receive('{"MT":10,"HED":"4|3|2|11|21","DAT":"NSDQ|ACME|1|101.25|812000"}');
    receive('{"MT":12,"HED":"4|3|11|21","DAT":"NSDQ|ACME|101.3|"}');
    receive('{"MT":10,"SYM":"NSDQ~NONE","STC":-119}');
    expect(stock('ACME')).toMatchObject({ lastTradePrice: 101.3, volume: 812000 });
    expect(stock('ACME')).not.toHaveProperty('MT');
    expect(snapshots).toEqual(['ACME', 'ACME']);
    expect(keys).toEqual(['NSDQ~ACME', 'NSDQ~ACME']);
  });

  it('takes live quotes as they come, but no older one from a list, until a new line counts anew', () => {
    const live = (trades: number, price: number) => {
      receive(`{"MT":10,"HED":"4|3|5|11|23","DAT":"NSDQ|ACME|20250604|${price}|${trades}"}`);
      return stock('ACME').lastTradePrice;
    };
    const listed = (trades: number, lastTradePrice: number) => {
      const SNAP = [{ exchangeCode: 'NSDQ', symbolCode: 'ACME', trades, lastTradePrice }];
      receiveAnswer({ MT: PriceMessageTypes.BacklogSnap, SNAP });
      return stock('ACME').lastTradePrice;
    };
    expect([live(7, 101), live(6, 99), listed(5, 98), listed(6, 102)]).toEqual([101, 99, 99, 102]);
    logins.next(Channels.Price);
    expect(listed(5, 100)).toBe(100);
  });

  it('brings the state of a market to its exchange, that of a sub-market to its own entity', () => {
    receive('{"MT":14,"HED":"4|5|8|61|21","DAT":"GLF|20250604|2|{\\"2\\":\\"0600\\",\\"3\\":\\"0940\\"}|500"}');
    receive('{"MT":14,"HED":"4|66|8|21","DAT":"GLF|PM|3|200"}');
    const store = TestBed.inject(ExchangeDataStore);
    const exchange = store.getOrAddExchange('GLF');
    expect(exchange).toMatchObject({ marketStatus: MarketStatus.Open, marketDate: '20250604', volume: 500 });
    expect([...exchange.availableMarketStatesMap.values()]).toEqual(['0600', '0940']);
    expect(store.getOrAddExchange('GLF`PM')).toMatchObject({ marketStatus: MarketStatus.Close, volume: 200 });
  });

  it('takes over reference data and stores it symbol by symbol', () => {
    const record = (symbolCode: string) => ({ exchangeCode: 'NSDQ', symbolCode, dispCode: symbolCode });
    receiveAnswer({ MT: 40, TKN: 'wl|x', SYMS: ['A', 'B', 'C'].map(record) });
    expect(stock('B')).toMatchObject({ isMetaLoaded: true, dispCode: 'B' });
    expect(stored.map(({ token }) => token)).toEqual(['wl|NSDQ|A', 'wl|NSDQ|B', 'wl|NSDQ|C']);
    expect(stored[1]?.data).toEqual({ MT: 40, TKN: ['wl', 'x'], SYMS: [record('B')] });
  });

  it('takes the sound records of a list that holds others', () => {
    receiveAnswer({
      MT: 40,
      TKN: '1',
      SYMS: [null, 'A', { symbolCode: 'A' }, { exchangeCode: 'NSDQ', symbolCode: 'D' }],
    });
    expect(stock('D').isMetaLoaded).toBe(true);
    expect(stored.map(({ token }) => token)).toEqual(['1|NSDQ|D']);
    expect(errors()).toEqual([]);
  });

  it('leaves what a definition says nothing of', () => {
    const { decimalPlaces, lotSize } = stock('ACME');
    const written = { decimalPlaces: null, lotSize: '', assetClass: '1' };
    receiveAnswer({ MT: 40, TKN: 'x', SYMS: [{ exchangeCode: 'NSDQ', symbolCode: 'ACME', ...written }] });
    expect(stock('ACME')).toMatchObject({ isMetaLoaded: true, decimalPlaces, lotSize, assetClass: 1 });
  });

  it('reads codes and times in whatever form they are written', () => {
    const answers: ParsedPriceAnswer[] = [];
    handler.appliedAnswers.subscribe(answer => answers.push(answer));
    receive('{"MT":"10","HED":"4|3|7|11","DAT":"NSDQ|ACME|64500|101"}');
    receiveAnswer({ MT: '47', ROWS: [{ call: { symbolCode: 1010, tcl1: '8' } }], TNS: [{ lastTradedTime: 5 }] });
    expect(stock('ACME').lastTradedTime).toBe('064500');
    const TNS = [{ lastTradedTime: '000005' }];
    expect(answers[1]).toMatchObject({ MT: 47, ROWS: [{ call: { symbolCode: '1010', tcl1: 8 } }], TNS });
  });

  it('knows answers without a kind by their question or their sections, and tells the log of any other', () => {
    const { UsStockAnalysts, UsCompanyProfile, Alerts } = CommonDataRequestKind;
    const handlers = TestBed.inject(PriceAnswerHandlers);
    const taken: unknown[] = [];
    for (const kind of [UsStockAnalysts, UsCompanyProfile, Alerts] as const) {
      handlers.registerCommonDataHandler(kind, ({ STC }) => taken.push([kind, STC]));
    }
    for (const kind of [UsStockAnalysts, UsCompanyProfile]) handlers.noteQuestion('NSDQ~ACME', kind);
    receiveAnswer({ MT: 99, TKN: 'NSDQ~ACME', STC: 200, OVERVIEW: {} });
    receiveAnswer({ MT: 99, TKN: 'NSDQ~ACME', STC: -1 });
    receiveAnswer({ MT: 99, TKN: 'NOTIF', STC: 200, CONTENT: [] });
    expect(taken).toEqual([
      [UsCompanyProfile, 200],
      [UsStockAnalysts, -1],
      [Alerts, 200],
    ]);
    receiveAnswer({ MT: 99, TKN: 'other', STC: -1 });
    expect(logged.lines.filter(line => line.includes('Nobody takes an answer'))).toHaveLength(1);
  });

  it.each(['wake', 'live', 'setValues', 'exgStock', 'alerts', 'toString', '__proto__'])(
    'takes values only from a record with a member named %s, and the next ones as before',
    name => {
      const member = `"${name}":null`;
      receive(`{"MT":40,"TKN":"1","SYMS":[{"exchangeCode":"NSDQ","symbolCode":"E","lotSize":5,${member}}]}`);
      receive(`{"MT":10,"exchangeCode":"NSDQ","symbolCode":"E","lastTradePrice":1,${member}}`);
      receive('{"MT":10,"HED":"4|3|5|11","DAT":"NSDQ|E|20250604|2"}');
      const known = stock('E').live();
      known.wake();
      expect([known.exgStock, known.lotSize, known.lastTradePrice]).toEqual(['NSDQ~E', 5, 2]);
      expect(errors()).toEqual([]);
    },
  );

  it('cuts a name of megabytes, wherever it comes from', () => {
    const name = 'A'.repeat(5_000_000);
    receiveAnswer({ MT: 40, TKN: '1', SYMS: [{ exchangeCode: 'NSDQ', symbolCode: 'F', longDesc: name }] });
    receive(`{"MT":10,"HED":"4|3|37","DAT":"NSDQ|F|${name}"}`);
    expect(stock('F').longDesc).toHaveLength(1000);
    expect(String(stock('F').dividendYield).length).toBeLessThan(200_000);
  });

  it.each([
    { answer: { MT: 52, TKN: 'NSDQ~A~30MN~1DY~WL', HIST: POINT }, entries: [ChartFifteenMin] },
    { answer: { MT: 52, TKN: 'NSDQ~A~30MN~1DY', HIST: POINT }, entries: [] },
    { answer: { MT: 51, TKN: 'NSDQ~A~1D~L', HIST: POINT }, entries: [ChartOneHour] },
    { answer: { MT: 51, TKN: 'NSDQ~A~1D~L', HIST: [] }, entries: [] },
    { answer: { MT: 42, TKN: 'fd|NSDQ~A', BSHEET: [] }, entries: [CachedRequests] },
    { answer: { MT: 42, TKN: 'fd|NSDQ~A', STC: -119 }, entries: [] },
    { answer: { MT: 99, TYP: 20, TKN: 'news_cnt_lst', STC: 200 }, entries: [CachedRequests] },
    { answer: { MT: 99, TYP: 19, TKN: 'LIST~' }, entries: [] },
  ])('keeps $answer in $entries', ({ answer, entries }) => {
    receiveAnswer(answer);
    expect(stored.map(({ category }) => category)).toEqual(entries);
  });

  it('drops pulses by their text, and leaves other channels alone', () => {
    const answers: unknown[] = [];
    handler.appliedAnswers.subscribe(answer => answers.push(answer));
    for (const pulse of ['{"MT":0}', '"{"MT":"0"}"', '{"MT":"0"}', '{MT: "0"}', '{MT: 0}']) receive(pulse);
    receive('{"MT":10}', Channels.Trade);
    expect(answers).toEqual([]);
    receive('{"MT": 0}');
    expect(answers).toHaveLength(1);
    expect(errors()).toEqual([]);
  });

  it("goes on after a frame that it can't read and a store that fails", () => {
    const handlers = TestBed.inject(PriceAnswerHandlers);
    const taken: unknown[] = [];
    const kind = CommonDataRequestKind.Alerts;
    handlers.registerCommonDataHandler(kind, () => {
      throw new Error('broken store');
    });
    handlers.registerCommonDataHandler(kind, ({ TKN }) => taken.push(TKN));
    receive('{"MT":10,"HED":');
    receiveAnswer({ MT: 99, TYP: kind, TKN: 'LIST~|x' });
    receiveAnswer({ MT: 99, TYP: CommonDataRequestKind.Store, TKN: '1' });
    expect(taken).toEqual([['LIST~', 'x']]);
    expect(errors()).toHaveLength(2);
  });

  it.each(['{"MT":1,"22":"M-81aa"', '{"MT":61,"WEB":M-81aa', 'M-81aa'])(
    'logs no secret of a broken frame (%s)',
    text => {
      receive(text, Channels.PriceMeta);
      expect(errors()).toHaveLength(1);
      expect(logged.lines.join()).not.toContain('M-81aa');
    },
  );

  it("marks the server's copy of the preferences", () => {
    const copies: ParsedPriceAnswer[] = [];
    TestBed.inject(PriceAnswerHandlers).registerPriceHandler(PriceMessageTypes.SavePreferences, copy =>
      copies.push(copy),
    );
    receiveAnswer({ MT: 61 });
    receiveAnswer({ MT: 61, path: 'KEY', STC: 200 });
    expect(copies.map(({ isInitialPref, pref }) => [isInitialPref, pref])).toEqual([
      [true, {}],
      [undefined, undefined],
    ]);
  });

  it('stores lists from HTTP, but neither single answers nor what the device replays', () => {
    const answer = { MT: 40, TKN: ['1'], SYMS: [{ exchangeCode: 'NSDQ', symbolCode: 'A', lotSize: 5 }] };
    const restAnswers = TestBed.inject(StreamingUtilService).getRestResponseStream();
    restAnswers.next({ data: answer });
    replays.next({ ...answer, SYMS: [{ exchangeCode: 'NSDQ', symbolCode: 'B', lotSize: 7 }] });
    replays.next(null);
    expect([stock('A').lotSize, stock('B').lotSize]).toEqual([5, 7]);
    expect(stored).toEqual([]);
    restAnswers.next([answer]);
    expect(stored).toHaveLength(1);
  });

  it('takes the fields of the push server that have a value', () => {
    const values: Record<string, string | null> = { f4: 'NSDQ', f3: 'ACME', f11: '7.5', f21: null };
    const update = (getValue: (field: string) => string | null) => ({
      updateObject: { itemName: '10|NSDQ~ACME', getValue },
      fields: Object.keys(values),
    });
    const { lightStreamerResponseStream$ } = TestBed.inject(PriceHelperService);
    lightStreamerResponseStream$.next(update(field => values[field] ?? null));
    lightStreamerResponseStream$.next(update(() => null));
    expect(stock('ACME').lastTradePrice).toBe(7.5);
    expect(errors()).toEqual([]);
  });
});
