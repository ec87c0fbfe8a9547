import { of } from 'rxjs';
import { Channels } from '@protocol/codes/connections';
import { PriceSubscriptionLevels } from '@protocol/codes/market-data';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { PriceRequestParameters } from '@protocol/price/request';
import { ExchangeRecord } from './exchange-lists';
import { MasterDataServices } from './master-data-services';
import { UserState } from './user-state';

const userState = UserState.getInstance();

function newExchange(): ExchangeRecord {
  return {
    longDesc: '',
    countryCode: '',
    isDefaultMarket: false,
    priceSubscriptionLevel: PriceSubscriptionLevels.Delayed,
  };
}

class FakeExchangeStore {
  readonly exchanges: Record<string, ExchangeRecord> = {};
  getOrAddExchange = (code: string) => (this.exchanges[code] ??= newExchange());
  getExchange = (code: string) => this.exchanges[code];
}

/** Master data, cache and price service of one device; the cache outlives a restart. */
class FakeDevice {
  readonly cached: Record<string, unknown> = {};
  requests: PriceRequestParameters[] = [];
  filesLoaded = 0;
  readonly missed = new Set<string>();

  start(): void {
    this.requests = [];
    this.filesLoaded = 0;
    userState.connectServices({
      cacheService: {
        get: ({ token }: { token: string }) => of(this.cached[token] ?? null),
        find: ({ token }: { token: string }) => Promise.resolve(this.cached[token] ?? null),
        put: ({ token, data }: { token: string; data?: unknown }) => {
          this.cached[token] = data;
          return Promise.resolve(true);
        },
      } as MasterDataServices['cacheService'],
      loggerService: { logInfo: () => undefined, logError: () => undefined },
      priceService: {
        sendToPrice: (_subscribe, channel, parameters, type) => {
          expect([channel, type]).toEqual([Channels.PriceMeta, PriceMessageTypes.MarketMeta]);
          this.requests.push(parameters);
        },
      },
      priceMasterDataStore: {
        entitledMetaTags: { SYS: ['EXG', 'CD'] },
        isMasterDataDirty: false,
        awaitedAnswers: new Set(),
        setMissedSegments: this.missed,
        restored: Promise.resolve(),
        loadMasterDataFromDataFiles: () => this.filesLoaded++,
      },
    });
  }

  /** The segments that are asked for, each request as "kind|segments" and its exchanges. */
  get asked(): string[] {
    return this.requests.map(({ id, exgs }) => [id, ...(exgs ?? [])].join(' '));
  }
}

describe('UserState', () => {
  beforeEach(() => {
    userState.isNativeReconnection = false;
    userState.clearInstance(true);
  });

  it('is one object for the page', () => {
    expect(() => new UserState()).toThrow('Instantiation failed');
    expect(UserState.getInstance()).toBe(userState);
  });

  it('sorts the exchanges by market flag and feed level', () => {
    const store = new FakeExchangeStore();
    const EXCHANGES = {
      GLF: { PRMS: '1,2' },
      NSDQ: { PRMS: '0,0' },
      NYSE: { PRMS: '1' },
      USON: {},
      US: { PRMS: '0,1' },
    };
    userState.setPriceMasterDataValues({ EXCHANGES }, store);
    expect(userState).toMatchObject({
      exchangeList: ['GLF', 'NSDQ', 'NYSE', 'USON', 'US'],
      defaultExchangeList: ['GLF', 'NYSE'],
      delayedExchangeList: ['NSDQ'],
      level1ExchangeList: ['US'],
      level2ExchangeList: ['GLF'],
      isOvernightTradingEnabledForUser: true,
    });
    expect(store.exchanges['GLF']).toMatchObject({ isDefaultMarket: true, priceSubscriptionLevel: 2 });
    expect(store.exchanges['USON']).toMatchObject({ longDesc: 'US Overnight Exchange', countryCode: 'US Overnight' });

    userState.removeUsExchanges();
    expect(userState.level1ExchangeList).toEqual([]);
    userState.setPriceMasterDataValues({ EXCHANGES: { GLF: { PRMS: '1,2' } } }, store);
    expect(userState.isOvernightTradingEnabledForUser).toBe(false);
  });

  describe('at the end of a session', () => {
    const secrets = { authToken: 'P', refreshToken: 'R', ssoToken: 'S', username: 'a', password: 'b', rovoInstId: '7' };
    const none = Object.fromEntries(Object.keys(secrets).map(name => [name, null]));

    beforeEach(() => {
      const others = { civilID: '55', institutionCode: 'QVD', selectedWatchListType: 7 };
      Object.assign(userState, secrets, others, { isAuthenticated: true });
      userState.setfilterDataMap('orders', { side: '1' });
    });

    it('leaves nothing of the user', () => {
      userState.clearInstance(true);
      expect(userState).toMatchObject({ ...none, isAuthenticated: false, civilID: null, institutionCode: 'QVD' });
      expect(userState.selectedWatchListType).toBeUndefined();
      expect(userState.getfilterDataMap('orders')).toBeUndefined();
    });

    it('keeps the login of a phone that reconnects, and in a partial reset', () => {
      userState.clearInstance(false);
      expect(userState).toMatchObject({ ...secrets, civilID: '55' });
      userState.isNativeReconnection = true;
      userState.clearInstance(true);
      expect(userState).toMatchObject({ ...secrets, civilID: '55' });
    });

    it('never takes the exchanges of the user who has left for those of the next one', () => {
      const seen: string[][] = [];
      const logIn = (...codes: string[]) => {
        userState.isMetaAuthenticated = true;
        const EXCHANGES = Object.fromEntries(codes.map(code => [code, {}]));
        userState.setPriceMasterDataValues({ EXCHANGES }, new FakeExchangeStore());
      };
      logIn('GLF');
      userState.clearInstance(true);
      const early = userState.exchangeListLoaded$.subscribe(() => seen.push([...userState.exchangeList]));
      logIn('NSDQ', 'NYSE');
      early.unsubscribe();
      expect(seen).toEqual([['NSDQ', 'NYSE']]);
    });
  });

  describe('comparing versions of master data', () => {
    const offered = { EXG: 4, CD: 2 };
    const EXCHANGES = { GLF: { VERS: { TD: 7 } }, NSDQ: { VERS: { TD: 3 } } };
    let device: FakeDevice;

    async function login(): Promise<string[]> {
      device.start();
      await userState.validateSysMetaVersion(offered);
      await userState.validateMetaVersion(EXCHANGES);
      return device.asked;
    }

    beforeEach(() => (device = new FakeDevice()));

    it('takes the data files and asks for everything on a new device', async () => {
      expect(await login()).toEqual(['SYS|EXG,CD', 'EXCH|TD GLF NSDQ']);
      expect(device.filesLoaded).toBe(1);
    });

    it('asks again for what never arrived, was lost on the device or has no version', async () => {
      await login();
      await userState.confirmMetaSegment('EXG');
      await userState.confirmMetaSegment('TD', 'GLF');
      expect(await login()).toEqual(['SYS|CD', 'EXCH|TD NSDQ']);
      expect(device.filesLoaded).toBe(0);

      await userState.confirmMetaSegment('CD');
      await userState.confirmMetaSegment('TD', 'NSDQ');
      expect(await login()).toEqual([]);

      device.missed.add('EXG').add('TD|GLF');
      expect(await login()).toEqual(['SYS|EXG', 'EXCH|TD GLF']);
    });
  });

  it.each([
    { cached: { SelectedSymbol: { exchangeCode: 'GLF', symbolCode: '1010' } }, symbol: '1010', storeSymbol: 'WRLD' },
    {
      cached: { StoreSelectedSymbol: { exchangeCode: 'NSDQ', symbolCode: 'BNDX' } },
      symbol: 'ACME',
      storeSymbol: 'BNDX',
    },
  ])('opens with the last symbols, else with the defaults', async ({ cached, symbol, storeSymbol }) => {
    const device = new FakeDevice();
    Object.assign(device.cached, cached);
    device.start();
    userState.preferredSymbol = { exchangeCode: 'NSDQ', symbolCode: 'ACME' };
    expect(await userState.loadDefaultSymbol()).toBe(true);
    expect(userState.defaultSymbol?.symbolCode).toBe(symbol);
    expect(userState.defaultStoreSymbol?.symbolCode).toBe(storeSymbol);
  });
});
