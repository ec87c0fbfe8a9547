import { of } from 'rxjs';
import { PriceSubscriptionLevels } from '@protocol/codes/market-data';
import { ExchangeRecord } from './exchange-lists';
import { SessionServices } from './session-services';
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

function withCache(cached: Readonly<Record<string, unknown>>): SessionServices {
  return {
    cacheService: { get: <Value>({ token }: { token: string }) => of((cached[token] ?? null) as Value | null) },
    loggerService: { logInfo: () => undefined, logError: () => undefined },
    priceService: { sendToPrice: () => undefined },
    segmentCheck: { checkSystem: () => Promise.resolve(), checkExchanges: () => Promise.resolve() },
  };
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

  it.each([
    { cached: { SelectedSymbol: { exchangeCode: 'GLF', symbolCode: '1010' } }, symbol: '1010', storeSymbol: 'WRLD' },
    {
      cached: { StoreSelectedSymbol: { exchangeCode: 'NSDQ', symbolCode: 'BNDX' } },
      symbol: 'ACME',
      storeSymbol: 'BNDX',
    },
  ])('opens with the last symbols, else with the defaults', async ({ cached, symbol, storeSymbol }) => {
    userState.connectServices(withCache(cached));
    userState.preferredSymbol = { exchangeCode: 'NSDQ', symbolCode: 'ACME' };
    expect(await userState.loadDefaultSymbol()).toBe(true);
    expect(userState.defaultSymbol?.symbolCode).toBe(symbol);
    expect(userState.defaultStoreSymbol?.symbolCode).toBe(storeSymbol);
  });
});
