import 'fake-indexeddb/auto';
import { TestBed } from '@angular/core/testing';
import { Channels } from '@protocol/codes/connections';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { SymbolPair } from '@protocol/price/symbol-key';
import { CacheCategory } from '../cache/cache-category';
import { CacheService } from '../cache/cache.service';
import { DataService } from '../connections/data.service';
import { SessionEndService } from '../events/session-end.service';
import { ParsedPriceAnswer } from './parsed-price-answer';
import { PriceParameters } from './price-parameters';
import { PriceRequestGenerator } from './price-request-generator';
import { PriceService } from './price.service';
import { StreamingUtilService } from './streaming-util.service';
import { useFakeLines } from '../../../testing/fake-lines';

const { SnapshotSymbol, DepthByPriceAllRecords, TimeAndSalesSymbol, TimeAndSalesFullMarket } = PriceMessageTypes;
const ACME: SymbolPair = ['NSDQ', 'ACME'];
const BOLT: SymbolPair = ['NSDQ', 'BOLT'];
const subscribed = (symbols: string, type = 10) => `{"MT":${type},"RT":1,"SYM":"${symbols}"}`;
const released = (symbols: string, type = 10) => `{"MT":${type},"RT":0,"SYM":"${symbols}"}`;

describe('PriceService', () => {
  const sockets = useFakeLines([Channels.Price, Channels.PriceMeta]);
  let priceService: PriceService;
  let dataService: DataService;

  beforeEach(() => {
    priceService = TestBed.inject(PriceService);
    dataService = TestBed.inject(DataService);
  });

  /** Gives what leaves on the socket after the login. */
  function logIn(channel: Channels): string[] {
    dataService.sendToWs({ channel, data: 'login' }, true);
    const socket = sockets.last;
    socket.accept();
    socket.sent.length = 0;
    dataService.confirmLogin(channel);
    return socket.sent;
  }

  function take(parameters: PriceParameters, type = SnapshotSymbol): void {
    priceService.sendToPrice(true, Channels.Price, parameters, type);
  }

  function release(parameters: PriceParameters, type = SnapshotSymbol): void {
    priceService.sendToPrice(false, Channels.Price, parameters, type);
  }

  describe('feeds', () => {
    it.each([
      ['5 s', SnapshotSymbol, 5000],
      ['5 s', DepthByPriceAllRecords, 5000],
      ['2 s', TimeAndSalesSymbol, 2000],
      ['no time', TimeAndSalesFullMarket, 0],
    ])('end %s after their release (type %#)', (_name, type, delayMs) => {
      const sent = logIn(Channels.Price);
      const parameters = type === TimeAndSalesFullMarket ? { exgs: ['GLF'] } : { exgSym: ACME };
      release(parameters, type);
      if (delayMs) {
        vi.advanceTimersByTime(delayMs - 1);
        expect(sent).toEqual([]);
        vi.advanceTimersByTime(1);
      }
      expect(sent).toHaveLength(1);
    });

    it('are sent at once for every holder and end when the last one has let go', () => {
      const sent = logIn(Channels.Price);
      take({ exgSyms: [ACME, BOLT] });
      take({ exgSyms: [ACME] });
      expect(sent.splice(0)).toEqual([subscribed('NSDQ~ACME,NSDQ~BOLT'), subscribed('NSDQ~ACME')]);
      release({ exgSyms: [ACME, BOLT] });
      vi.advanceTimersByTime(5000);
      expect(sent.splice(0)).toEqual([released('NSDQ~BOLT')]);
      release({ exgSyms: [ACME] });
      vi.advanceTimersByTime(5000);
      expect(sent).toContain(released('NSDQ~ACME'));
    });

    it('go on when they are taken up again in time, however quickly the symbols change', () => {
      const sent = logIn(Channels.Price);
      take({ exgSyms: [ACME] });
      for (let change = 0; change < 5; change++) {
        release({ exgSyms: [ACME] });
        vi.advanceTimersByTime(1000);
        take({ exgSyms: [ACME] });
      }
      vi.advanceTimersByTime(10_000);
      expect(sent.filter(text => text === released('NSDQ~ACME'))).toEqual([]);
      release({ exgSyms: [ACME] });
      release({ exgSyms: [ACME] });
      vi.advanceTimersByTime(10_000);
      expect(sent.filter(text => text === released('NSDQ~ACME'))).toHaveLength(1);
    });

    it('of the types that only answers carry count as the ones that bring them', () => {
      const sent = logIn(Channels.Price);
      take({ exgSyms: [ACME] });
      take({ exgSyms: [ACME] }, PriceMessageTypes.SnapshotSymbolCrypto);
      release({ exgSyms: [ACME] }, PriceMessageTypes.SnapshotSymbolCrypto);
      vi.advanceTimersByTime(5000);
      expect(sent).toEqual([subscribed('NSDQ~ACME'), subscribed('NSDQ~ACME')]);
    });

    it('of placeholders are never asked for', () => {
      const sent = logIn(Channels.Price);
      take({
        exgSyms: [
          ['NSDQ', ''],
          ['DEFAULT', 'DEFAULT'],
          ['DEFAULT_DUMMY', 'X'],
        ],
      });
      take({ exgSym: ['', ''] }, DepthByPriceAllRecords);
      take({ exg: 'NSDQ', sym: '' });
      expect(sent).toEqual([]);
    });

    it('are taken up again after each login, in requests that the server takes', () => {
      const many = Array.from({ length: 150 }, (_, index): SymbolPair => ['GLF', String(index)]);
      take({ exgSyms: many });
      take({ exgSym: ACME }, DepthByPriceAllRecords);
      take({ exgSym: BOLT }, DepthByPriceAllRecords);
      take({ exgs: ['GLF', 'NSDQ'] }, PriceMessageTypes.ExchangeAndSubmarket);
      const sent = logIn(Channels.Price);
      const symbolCounts = sent.slice(0, 2).map(text => text.split(',GLF').length);
      expect(symbolCounts).toEqual([100, 50]);
      expect(sent.slice(2)).toEqual([
        subscribed('NSDQ~ACME', 20),
        subscribed('NSDQ~BOLT', 20),
        '{"MT":14,"RT":1,"EXG":"GLF,NSDQ"}',
      ]);
      release({ exgSym: BOLT }, DepthByPriceAllRecords);
      sockets.last.drop();
      expect(logIn(Channels.Price)).toHaveLength(4);
      vi.advanceTimersByTime(5000);
      expect(sockets.last.sent).not.toContain(released('NSDQ~BOLT', 20));
    });

    it('of one user are not taken up for the next', async () => {
      take({ exgSyms: [ACME] });
      await TestBed.inject(SessionEndService).endSession();
      expect(logIn(Channels.Price)).toEqual([]);
    });
  });

  describe('reference data', () => {
    const ask = (exgSyms: SymbolPair[], token?: string) => {
      priceService.sendToPrice(false, Channels.PriceMeta, { exgSyms, token }, PriceMessageTypes.SymbolMeta);
    };

    it('of symbols is asked for once, in one request for many askers', async () => {
      const sent = logIn(Channels.PriceMeta);
      ask([ACME]);
      ask([BOLT, ['DEFAULT', 'DEFAULT']]);
      ask([ACME]);
      await vi.waitFor(() => expect(sent).toEqual(['{"MT":40,"TKN":"1","LAN":"EN","SYM":"NSDQ~ACME,NSDQ~BOLT"}']));
    });

    it('that the device knows is replayed instead', async () => {
      const known: ParsedPriceAnswer = {
        MT: PriceMessageTypes.SymbolMeta,
        SYMS: [{ exchangeCode: 'NSDQ', symbolCode: 'KNOWN' }],
      };
      const request = { token: 'wl|NSDQ|KNOWN', category: CacheCategory.CachedRequests, data: known };
      await TestBed.inject(CacheService).put(request);
      const replayed: unknown[] = [];
      TestBed.inject(StreamingUtilService)
        .getRestResponseStream()
        .subscribe(item => replayed.push(item));
      const sent = logIn(Channels.PriceMeta);
      ask(
        [
          ['NSDQ', 'KNOWN'],
          ['NSDQ', 'NEW'],
        ],
        'wl',
      );
      await vi.waitFor(() => expect(sent).toEqual(['{"MT":40,"TKN":"wl","LAN":"EN","SYM":"NSDQ~NEW"}']));
      expect(replayed).toEqual([{ data: known }]);
    });

    it.each([
      ['fundamentals', { exgSym: ACME, segs: ['EARN'] }, 'fd|NSDQ~ACME|EARN|0'],
      ['other pages of the same symbol', { exgSym: ACME, segs: ['RTA'], pgi: 2 }, 'fd|NSDQ~ACME|RTA|2'],
      ['news, which grow old', { exgSym: ACME, segs: ['NEWS'] }, null],
    ])('is served from the device for %s', (_name, parameters, token) => {
      const get = vi.spyOn(TestBed.inject(CacheService), 'get');
      priceService.sendToPrice(false, Channels.PriceMeta, parameters, PriceMessageTypes.FDPages);
      expect(get.mock.calls.map(([request]) => request.token)).toEqual(token ? [token] : []);
    });

    it('waits for its line, but a save of preferences does not', () => {
      const apm = { WEB: { version: '2' } };
      const save = { apm, operation: 'KEY', mode: 'UPDATE' };
      priceService.sendToPrice(true, Channels.PriceMeta, save, PriceMessageTypes.SavePreferences);
      priceService.sendToPrice(true, Channels.PriceMeta, { id: 'a7' }, PriceMessageTypes.AnnouncementDetail);
      expect(logIn(Channels.PriceMeta)).toEqual(['{"MT":44,"TKN":"1","LAN":"EN","PRM":"a7"}']);
    });
  });

  it.each([
    ['an empty first copy', {}, { pref: {}, isInitialPref: true }],
    ['a copy', { WEB: { version: '1' } }, { pref: { WEB: { version: '1' } }, isInitialPref: true }],
    ['the answer to a save', { path: 'KEY', STC: 200 }, {}],
    ['a failed read', { STC: -1 }, {}],
  ])('marks the copy of the preferences: %s', (_name, sections, marks) => {
    const data = { MT: PriceMessageTypes.SavePreferences, ...sections };
    expect(priceService.amendPriceResponses({ data })).toEqual({ data: { ...data, ...marks } });
  });

  it('has one generator of requests', () => {
    expect(PriceRequestGenerator.getInstance().generateRequest({ MT: 43 })).toBe('{"MT":43}');
    expect(() => new PriceRequestGenerator()).toThrow('Instantiation failed');
  });
});
