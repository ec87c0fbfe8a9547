import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';
import { Channels, ResponseStatus } from '@protocol/codes/connections';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { UserState } from '@auth/user-state';
import { CacheParameters } from '../cache/cache-request';
import { CacheService } from '../cache/cache.service';
import { ConfigService } from '../configuration/config.service';
import { DataService } from '../connections/data.service';
import { CONSOLE } from '../platform/browser';
import { fakeConsole } from '../platform/testing';
import { ParsedPriceAnswer } from '../price/parsed-price-answer';
import { PriceAnswerHandlers } from '../price/price-answer-handlers';
import { PriceParameters } from '../price/price-parameters';
import { PriceService } from '../price/price.service';
import { SessionEndService } from '../events/session-end.service';
import { PreferencePeers } from './preference-peers.service';
import { PreferenceService } from './preference.service';
import { Preferences } from './preferences';

/** The server and the device, as far as preferences see them. */
class FakeSurroundings {
  readonly requests: PriceParameters[] = [];
  readonly entries = new Map<string, unknown>();
  readonly loggedIn$ = new Subject<Channels>();
  isLineOpen = true;

  isReady(): boolean {
    return this.isLineOpen;
  }

  sendToPrice(_: boolean, __: Channels, parameters: PriceParameters): void {
    this.requests.push(structuredClone(parameters));
  }

  find({ token }: CacheParameters): Promise<unknown> {
    return Promise.resolve(this.entries.get(token) ?? null);
  }

  put({ token, data }: CacheParameters): Promise<boolean> {
    this.entries.set(token, structuredClone(data));
    return Promise.resolve(true);
  }

  /** The nodes of each save. */
  get saves(): readonly (readonly string[])[] {
    return this.requests.filter(({ apm }) => apm).map(({ apm = {} }) => Object.keys(apm));
  }
}

describe('PreferenceService', () => {
  const userState = UserState.getInstance();
  const saved = { MT: PriceMessageTypes.SavePreferences, path: 'KEY', STC: 200 };
  let surroundings: FakeSurroundings;
  let service: PreferenceService;

  function answer(content: Omit<ParsedPriceAnswer, 'MT'>): void {
    const message = { MT: PriceMessageTypes.SavePreferences, ...content };
    for (const handle of TestBed.inject(PriceAnswerHandlers).find(message)) handle(message);
  }

  function receiveCopy(pref: object = {}): void {
    answer({ isInitialPref: true, pref });
  }

  function start(customisation = ''): void {
    TestBed.resetTestingModule();
    TestBed.configureTestingModule({
      providers: [
        { provide: CONSOLE, useValue: fakeConsole() },
        { provide: CacheService, useValue: surroundings },
        { provide: DataService, useValue: surroundings },
        { provide: PriceService, useValue: surroundings },
        { provide: ConfigService, useValue: { configObj: { buildParams: { customisation } } } },
      ],
    });
    service = TestBed.inject(PreferenceService);
  }

  beforeEach(() => {
    vi.useFakeTimers();
    surroundings = new FakeSurroundings();
    userState.setTadeValues({ userId: 'A' });
    start();
  });

  afterEach(() => {
    userState.clearInstance(true);
    Object.assign(userState, { newProfileServiceEnabled: false, portfolioParams: undefined, preferredSymbol: null });
    vi.useRealTimers();
  });

  describe('setting a value', () => {
    it('counts up the versions of its node and its group', () => {
      service.setStringPref(Preferences.PortfolioAnalysisPeriod, '3MN');
      service.setStringPref(Preferences.SelectedWatchlist, '7');
      expect(service.getPrefAsString('sharedPreferences.version')).toBe('1');
      expect(service.getPrefAsString('sharedPreferences.analysis.version')).toBe('1');
      expect(service.getVersionArray()).toBe('w1,s1,p0');
    });

    it.each([
      [Preferences.SelectedWatchlist, '7', '7', false],
      [Preferences.SearchSelectedExchanges, ['GLF', 'NSDQ'], ['GLF', 'NSDQ'], false],
      [Preferences.SearchSelectedExchanges, ['GLF', 'NSDQ'], ['GLF'], true],
      [Preferences.OrderTicketShowQtyEmpty, false, false, true],
      [Preferences.OrderTicketBuyOrderContract, 0, 0, true],
    ])('%s: %j after %j changes something: %s', (key, before, after, isChange) => {
      service.setPropertyNote(key, service.prefObj, before);
      const versions = service.getVersionArray();
      service.setPropertyNote(key, service.prefObj, after);
      expect(service.getVersionArray() !== versions).toBe(isChange);
    });

    it('makes what is missing on the way, and nothing outside of the preferences', () => {
      service.setStringPref(`${Preferences.FullMarketWatchlist}.GLF.selectedSector`, '10');
      service.setStringPref(`${Preferences.FullMarketWatchlist}.__proto__.selectedSector`, '11');
      expect(service.getPrefAsStringArray(Preferences.FullMarketWatchlist)).toMatchObject({
        GLF: { selectedSector: '10' },
      });
      expect(({} as Record<string, unknown>)['selectedSector']).toBeUndefined();
    });
  });

  it('starts with the defaults of the institution, which count as no change', () => {
    expect(service.getPrefAsBool(Preferences.OrderTicketShowQtyEmpty)).toBe(true); // whatever the institution
    start('CVP.DEMO.QVD');
    expect(service.getPrefAsString(Preferences.PortfolioDefaultCurrency)).toBe('KWD');
    expect(service.getVersionArray()).toBe('w0,s0,p0');
    userState.newProfileServiceEnabled = true;
    expect(service.getVersionArray()).toBe('');
    service.setNumberPref(Preferences.PortfolioDecimalPlaces, 2);
    expect(service.getVersionArray()).toBe('watchList:0,sharedPreferences:1,WEB:0,MOB:0');
  });

  describe('saving', () => {
    const outcomes: ResponseStatus[] = [];

    beforeEach(() => {
      outcomes.length = 0;
      service.$prefUpdateNotify.subscribe(({ responseStatus }) => outcomes.push(responseStatus));
    });

    it('waits for the next flush unless it is urgent, and says when there is nothing to save', () => {
      receiveCopy();
      service.savePreferences(true);
      service.setStringPref(Preferences.SelectedWatchlist, '7');
      service.savePreferences(false);
      expect(surroundings.saves).toEqual([]);
      vi.advanceTimersByTime(30_000);
      expect(surroundings.saves).toEqual([['watchList']]);
      answer(saved);
      service.setStringPref(Preferences.Workspaces, '{}');
      service.savePreferences(true);
      answer(saved);
      expect(surroundings.saves).toEqual([['watchList'], ['WEB']]);
      expect(outcomes).toEqual([ResponseStatus.RequestNotSent, ResponseStatus.Success, ResponseStatus.Success]);
    });

    it('repeats a save that got lost or was refused, but not for ever', () => {
      receiveCopy();
      service.setStringPref(Preferences.Workspaces, '{}');
      service.savePreferences(true);
      answer({ path: 'KEY', STC: -1 });
      vi.advanceTimersByTime(200_000);
      expect(surroundings.saves).toHaveLength(4);
      surroundings.loggedIn$.next(Channels.PriceMeta);
      vi.advanceTimersByTime(10_000);
      answer(saved);
      vi.advanceTimersByTime(100_000);
      expect(surroundings.saves).toHaveLength(5);
    });

    it('keeps one save under way and sends what has changed meanwhile', () => {
      receiveCopy();
      service.setStringPref(Preferences.Workspaces, 'first');
      service.savePreferences(true);
      service.setStringPref(Preferences.Workspaces, 'second');
      service.savePreferences(true);
      expect(surroundings.saves).toHaveLength(1);
      answer(saved);
      expect(surroundings.requests.at(-1)?.apm).toMatchObject({ WEB: { workspaces: { contents: 'second' } } });
    });

    it('sends everything at once when the page may be closing', () => {
      receiveCopy();
      for (const text of ['first', 'second']) {
        service.setStringPref(Preferences.Workspaces, text);
        service.savePreferences(true);
      }
      vi.spyOn(document, 'hidden', 'get').mockReturnValue(true);
      document.dispatchEvent(new Event('visibilitychange'));
      expect(surroundings.saves).toHaveLength(2);
      expect(surroundings.requests.at(-1)?.apm).toMatchObject({ WEB: { workspaces: { contents: 'second' } } });
    });

    it('sends nothing before the server has told what it holds, and then everything', () => {
      service.setStringPref(Preferences.Workspaces, '{}');
      service.savePreferences(true);
      vi.advanceTimersByTime(60_000);
      expect(surroundings.saves).toEqual([]);
      receiveCopy();
      expect(surroundings.saves).toEqual([['watchList', 'sharedPreferences', 'WEB', 'MOB']]);
    });

    it('waits for a line', () => {
      receiveCopy();
      surroundings.isLineOpen = false;
      service.setStringPref(Preferences.Workspaces, '{}');
      service.savePreferences(true);
      vi.advanceTimersByTime(300_000);
      surroundings.isLineOpen = true;
      vi.advanceTimersByTime(30_000);
      expect(surroundings.saves).toHaveLength(1);
    });

    it('leaves lists without an id behind, and choices that were taken back', () => {
      receiveCopy();
      service.setStringPref(`${Preferences.SharedWatchlist}.1.watchListName`, 'Broken');
      service.setStringPref(`${Preferences.SharedWatchlist}.0.sortColumnID`, null);
      service.savePreferences(true);
      const lists = service.getPrefAsStringArray<readonly object[]>(Preferences.SharedWatchlist);
      expect(lists).toHaveLength(1);
      expect(lists?.[0]).not.toHaveProperty('sortColumnID');
    });
  });

  describe("the server's copy", () => {
    it('replaces the nodes that it holds and renames old sort columns', () => {
      const sharedWatchlists = [{ id: '1', propsForMobileWlType: { 0: { sortColumnID: 'lastTradePrice' } } }];
      service.setStringPref(Preferences.Workspaces, 'mine');
      receiveCopy({ watchList: { version: '12', sharedWatchlists } });
      const path = `${Preferences.SharedWatchlist}.0.propsForMobileWlType.0.sortColumnID`;
      expect(service.getPrefAsString(path)).toBe('updatedLastTradePrice');
      expect(service.getPrefAsString(Preferences.Workspaces)).toBe('mine');
      expect(service.getVersionArray()).toBe('w12,s0,p1');
    });

    it.each([
      ['NSDQ~ACME', 'NSDQ', 'ACME'],
      ['ACME', '', ''],
      ['A~B~C', '', ''],
    ])('leaves room for the benchmark %s of the institution', (benchmarkSymbol, exchange, symbol) => {
      userState.portfolioParams = { defaultPeriod: '1YR', benchmarkSymbol, financialRatioBenchmarkList: ['GLF'] };
      receiveCopy({ sharedPreferences: { version: '1', analysis: { portfolio: { defaultPeriod: '3MN' } } } });
      expect(service.getPrefAsString(Preferences.PortfolioAnalysisPeriod)).toBe('3MN');
      expect(service.getPrefAsString(Preferences.PortfolioPerformanceBenchmarkExchange)).toBe(exchange);
      expect(service.getPrefAsString(Preferences.PortfolioPerformanceBenchmarkSymbol)).toBe(symbol);
      expect(service.getPrefAsString(Preferences.PortfolioFinancialRatioDefaultBenchmark)).toBe('GLF');
    });

    it.each([
      [{}, true],
      [{ showQtyEmpty: false }, false],
      [{ buyOrderQuantityOption: 0 }, false],
      [{ sellOrderQuantityOption: 1 }, false],
    ])('leaves quantities empty for who has chosen nothing else: %j', (orderTicket, isEmpty) => {
      receiveCopy({ sharedPreferences: { version: '1', orderTicket } });
      expect(service.getPrefAsBool(Preferences.OrderTicketShowQtyEmpty)).toBe(isEmpty);
    });

    it('is asked for again when it could not be read, and nothing is saved meanwhile', () => {
      Object.assign(userState, { newProfileServiceEnabled: true, isAuthenticated: true });
      service.requestServerCopy();
      answer({ STC: -1 });
      service.setStringPref(Preferences.Workspaces, '{}');
      service.savePreferences(true);
      vi.advanceTimersByTime(10_000);
      expect(surroundings.requests).toHaveLength(2);
      expect(surroundings.saves).toEqual([]);
      answer({ isInitialPref: true, pref: {} });
      expect(surroundings.saves).toHaveLength(1);
    });
  });

  it('keeps on the device what the server did not get, and sends it at the next login', async () => {
    receiveCopy();
    service.setStringPref(Preferences.Workspaces, 'arranged');
    service.savePreferences(true);
    start();
    await service.restoreFromDevice();
    expect(service.getVersionArray()).toBe('w0,s0,p1');
    receiveCopy({ WEB: { version: '0' } });
    vi.advanceTimersByTime(30_000);
    expect(surroundings.requests.at(-1)?.apm).toMatchObject({ WEB: { workspaces: { contents: 'arranged' } } });
  });

  it('never passes what was changed before the login for the preferences of the user', async () => {
    userState.clearSessionData();
    service.setStringPref(Preferences.ActiveTheme, 'LADY');
    service.savePreferences(true);
    userState.setTadeValues({ userId: 'A' });
    await service.restoreFromDevice();
    expect(service.getVersionArray()).toBe('w0,s0,p0'); // else the server would keep its own copy to itself
    receiveCopy();
    vi.advanceTimersByTime(30_000);
    expect(surroundings.saves).toEqual([]);
    expect(service.getPrefAsString(Preferences.ActiveTheme)).toBe('LADY');
  });

  it('leaves a session alone that a phone takes up again', async () => {
    receiveCopy();
    service.savePreferences(true);
    service.setStringPref(Preferences.Workspaces, 'being arranged');
    await service.restoreFromDevice();
    expect(service.getPrefAsString(Preferences.Workspaces)).toBe('being arranged');
  });

  it('keeps the demo environment apart, whose users have the same ids', async () => {
    receiveCopy();
    service.setStringPref(Preferences.Workspaces, 'live');
    service.savePreferences(true);
    start();
    userState.isDemoMode = true;
    await service.restoreFromDevice();
    userState.isDemoMode = false;
    expect(service.getPrefAsString(Preferences.Workspaces)).toBe('');
  });

  it('goes on with what the same user changes in another page, unless it has been changed here too', () => {
    const { saves } = TestBed.inject(PreferencePeers);
    const change = (owner: string, version: string, contents: string) => {
      saves.next({ owner, nodes: { WEB: { version, workspaces: { contents } } } });
      return service.getPrefAsString(Preferences.Workspaces);
    };
    expect(change('A', '4', 'too early')).toBe('');
    receiveCopy({ WEB: { version: '5', workspaces: { contents: 'received' } } });
    expect(change('B', '6', 'of another user')).toBe('received');
    expect(change('A', '5', 'older')).toBe('received');
    expect(change('A', '6', 'newer')).toBe('newer');
    service.savePreferences(true);
    expect(surroundings.saves).toEqual([]); // the other page does that
    service.setStringPref(Preferences.Workspaces, 'own');
    expect(change('A', '9', 'meanwhile')).toBe('own');
    service.savePreferences(false);
    expect(change('A', '10', 'after that')).toBe('after that');
  });

  it('leaves the next user of the page nothing but the theme', async () => {
    receiveCopy({ WEB: { version: '9', display: { activeTheme: 'LADY' }, workspaces: { contents: 'of A' } } });
    service.setStringPref(Preferences.SelectedWatchlist, '7');
    service.savePreferences(false);
    const signals: string[] = [];
    await TestBed.inject(SessionEndService).endSession();
    userState.setTadeValues({ userId: 'B' });
    service.initialPrefResolveListner().subscribe(() => signals.push('copy of B'));
    await service.restoreFromDevice();
    vi.advanceTimersByTime(35_000);
    expect(signals).toEqual([]);
    receiveCopy({ watchList: { version: '2', selectedWatchList: '1' } });
    vi.advanceTimersByTime(35_000);
    expect(signals).toEqual(['copy of B']);
    expect(surroundings.saves).toEqual([]);
    expect(service.getPrefAsString(Preferences.ActiveTheme)).toBe('LADY');
    expect(service.getPrefAsString(Preferences.Workspaces)).toBe('');
    expect(service.getVersionArray()).toBe('w2,s0,p0');
  });

  it.each([
    ['stored', saved, true],
    ['stored, without a status', { path: 'KEY' }, true],
    ['refused', { path: 'KEY', STC: -1 }, false],
  ])('says whether the server has everything (%s)', async (_case, reply, hasAll) => {
    expect(await service.saveNow()).toBe(false); // the server's copy may hold something else
    receiveCopy();
    service.setStringPref(Preferences.SelectedWatchlist, '7');
    service.savePreferences(true);
    service.setStringPref(Preferences.Workspaces, '{}');
    const end = service.saveNow();
    answer(saved);
    expect(surroundings.saves).toEqual([['watchList'], ['WEB']]);
    answer(reply);
    expect(await end).toBe(hasAll);
  });

  it('has saved nothing when the session ends first', async () => {
    receiveCopy();
    service.setStringPref(Preferences.Workspaces, '{}');
    const end = service.saveNow();
    await TestBed.inject(SessionEndService).endSession();
    expect(await end).toBe(false);
  });
});
