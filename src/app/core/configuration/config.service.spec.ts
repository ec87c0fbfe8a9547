/*
 * Starts the configuration service with faked files and checks which copy ends up in force, and
 * which connections follow from it. A case names the environment and the files; `start` builds a
 * new injector and loads, while `create` stops before loading. The session state and the storage
 * are shared by the whole suite, so they carry over from one start to the next and are reset
 * before each case. That carrying over is what the cases about the cached copy rely on.
 */
import 'fake-indexeddb/auto';
import { TestBed } from '@angular/core/testing';
import { Channels } from '@protocol/codes/connections';
import { Environment } from '@env/environment.model';
import { environment } from '@env/environment';
import { UserState } from '@auth/user-state';
import { CacheKeys } from '../cache/cache-keys';
import { CacheService } from '../cache/cache.service';
import { BUILD_ENVIRONMENT } from '../platform/build-environment';
import { CONSOLE, FETCH, LOCAL_STORAGE } from '../platform/browser';
import { MemoryStorage } from '../platform/memory-storage';
import { FakeFiles, fakeConsole } from '../platform/testing';
import { AppConfig } from './app-config';
import { ConfigService } from './config.service';

/**
 * Must match `baseUrl` below: the service drops the slash at its end and appends
 * `/app-config.json`.
 */
const SERVER_FILE = 'https://inst.example/app-config.json';

const shipped = {
  buildParams: { compatibleAppVersion: '1.0.0', buildFlavour: 'GEN' },
  customisationConfigs: { baseUrl: 'https://inst.example/' },
  connectionConfig: {
    trade: ['a', 'b'],
    tradeDemo: 'demo',
    tradePush: 'push',
    tradeApi: 'api',
    price: 'p0',
    meta: 'm0',
  },
  institutionParams: { institutionCode: 'OLD', loadIpTimeout: 0 },
  registration: { demo: { EN: 'old' } },
  storeConfig: [],
} satisfies AppConfig;

/**
 * Lacks `customisationConfigs` and `storeConfig`, which must survive a merge, and adds
 * `utilityService` and `consentEnabledExchange`, which come in only when the copy is taken whole.
 */
const server = {
  buildParams: { compatibleAppVersion: '1.0.0' },
  connectionConfig: { trade: ['new'] },
  institutionParams: { institutionCode: 'NEW' },
  registration: { actual: { EN: 'new' } },
  utilityService: { ssoRedirector: 'new' },
  consentEnabledExchange: 'GLF',
} satisfies AppConfig;

describe('ConfigService', () => {
  const userState = UserState.getInstance();
  const storage = new MemoryStorage();
  let config: ConfigService;
  let files: FakeFiles;

  /** Starts the application with these files; `storage` is the device, which outlives a start. */
  function start(connectingEnv: Environment['connectingEnv'], contents: Record<string, unknown>): Promise<boolean> {
    create(connectingEnv, contents);
    return config.loadConfig();
  }

  function create(connectingEnv: Environment['connectingEnv'], contents: Record<string, unknown>): void {
    // `contents` is spread last, so a case can put its own file in place of the shipped one.
    files = new FakeFiles({ 'app-config.json': shipped, ...contents });
    // A test module can't be configured again once something was injected from it, so cases with
    // several starts need the reset. It also gives each start a new service with no connections
    // yet.
    TestBed.resetTestingModule().configureTestingModule({
      providers: [
        { provide: BUILD_ENVIRONMENT, useValue: { ...environment, connectingEnv } },
        { provide: CONSOLE, useValue: fakeConsole() },
        { provide: FETCH, useValue: files.fetch },
        { provide: LOCAL_STORAGE, useValue: storage },
      ],
    });
    config = TestBed.inject(ConfigService);
  }

  // The session state is a singleton that no reset of the test module touches; a demo mode left on
  // would change the connections of the next case.
  beforeEach(() => {
    storage.clear();
    userState.isDemoMode = false;
    userState.tradeRestApiEnabled = false;
  });

  it('uses the shipped file alone in development', async () => {
    // The server's copy is on offer here, so the list of requests proves that it isn't even asked
    // for.
    await start('DEV', { [SERVER_FILE]: server });
    expect(config.configObj).toEqual(shipped);
    expect(config.configSynced.value).toBe(false);
    expect(files.requested).toEqual(['app-config.json']);
  });

  // The content is text and not an object, which counts as an unreadable file: loading stops
  // before any configuration is announced.
  it('says that it failed when there is no file at all', async () => {
    expect(await start('DEV', { 'app-config.json': 'a start page' })).toBe(false);
  });

  it('takes whole sections of an equal version in production', async () => {
    await start('PROD', { [SERVER_FILE]: server });
    // Sections are replaced, not merged: `buildParams` loses its flavour 'GEN' and `registration`
    // its demo entry, because the server's sections don't have them.
    expect(config.configObj).toEqual({ ...shipped, ...server });
    expect(config.configSynced.value).toBe(true);
  });

  // Two ways lead to the same result: outside production the versions don't decide, and in
  // production 2.0.0 doesn't fit 1.0.0.
  it.each([
    { env: 'UAT', version: '1.0.0' },
    { env: 'PROD', version: '2.0.0' },
  ] as const)('takes only the connection settings of version $version in $env', async ({ env, version }) => {
    await start(env, { [SERVER_FILE]: { ...server, buildParams: { compatibleAppVersion: version } } });
    const { connectionConfig, institutionParams, registration } = server;
    expect(config.configObj).toEqual({ ...shipped, connectionConfig, institutionParams, registration });
    // Nobody called `loadInstitutionParams` here; taking over the connection settings already
    // hands the institution to the session state.
    expect(userState.institutionCode).toBe('NEW');
  });

  it.each([
    ['is empty', {}],
    ['leads to no trade connection', { ...server, connectionConfig: { price: 'x' } }],
    ['has sections of the wrong shape', { ...server, connectionConfig: 'wss://x', institutionParams: [] }],
  ])('stays with its own connections when the copy of the server %s', async (_, copy) => {
    for (const env of ['UAT', 'PROD'] as const) {
      await start(env, { [SERVER_FILE]: copy });
      expect(config.configObj.connectionConfig).toEqual(shipped.connectionConfig);
      // The hosts a and b are two addresses of the one trade channel, hence a single entry.
      expect(await config.getConnectionConfig()).toHaveLength(1);
    }
  });

  // The flavour keeps a list only if there is one. At the start it is still empty, so the server's
  // hosts get in; the later update finds a list and must leave the very same array in place.
  it('takes the copy of the server also where connections are made only once', async () => {
    const buildParams = { ...shipped.buildParams, buildFlavour: 'Koj' };
    await start('UAT', { 'app-config.json': { ...shipped, buildParams }, [SERVER_FILE]: server });
    expect(config.configObj.connectionConfig).toEqual(server.connectionConfig);
    const connections = await config.getConnectionConfig();
    await config.updateConnectionSettingsConfig({ connectionConfig: { trade: 'later' } });
    expect(config.connections).toBe(connections);
  });

  it('falls back on the cached copy of the same version only', async () => {
    await start('PROD', { [SERVER_FILE]: server });
    // Without a server file, only the copy stored by the first start can bring the 'GLF' that the
    // shipped file lacks.
    await start('PROD', {});
    expect(config.configObj.consentEnabledExchange).toBe('GLF');

    const stale = { ...server, buildParams: { compatibleAppVersion: '9.0.0' } };
    const cache = TestBed.inject(CacheService);
    // Overwrites the good copy under the same key; otherwise the next start would find 'GLF'
    // again.
    await cache.put({ token: CacheKeys.configurationObj, data: JSON.stringify(stale) });
    await start('PROD', {});
    expect(config.configObj).toEqual(shipped);
  });

  it('never has the REST form in force in demo mode', async () => {
    const institutionParams = { tradeRestApiEnabled: true };
    await start('DEV', { 'app-config.json': { ...shipped, institutionParams } });
    const connect = async () => {
      // Has to come first: it sets the REST flag in the session state from which
      // `getConnectionConfig` chooses the form.
      await config.loadInstitutionParams();
      return (await config.getConnectionConfig()).map(({ channel, urls }) => [channel, ...urls]);
    };
    expect(await connect()).toEqual([
      [Channels.Trade, 'wss://push/trade-push'],
      [Channels.TradeRestApi, 'https://api/trade-api'],
    ]);
    // The configuration stays the same. Demo mode alone turns the REST flag off, so the plain form
    // applies and takes `tradeDemo`.
    userState.isDemoMode = true;
    expect(await connect()).toEqual([[Channels.Trade, 'wss://demo/trade']]);
    expect(userState.tradeRestApiForceDisabled).toBe(true);
  });

  // Each login writes its hosts into the configuration in force. The empty text therefore finds p1
  // and p2 there, not the shipped p0.
  it('keeps one entry a price channel over several logins', async () => {
    await start('DEV', {});
    await config.getConnectionConfig();
    config.getPriceConnectionConfig('p1~m1');
    config.getPriceConnectionConfig('p1~m1,p2~m2');
    config.getPriceConnectionConfig(''); // a login without a feed text keeps the hosts
    expect(config.connections.map(({ channel, urls }) => [channel, ...urls])).toEqual([
      [Channels.Trade, 'wss://a/trade', 'wss://b/trade'],
      [Channels.Price, 'wss://p1/price', 'wss://p2/price'],
      [Channels.PriceMeta, 'wss://m1/meta', 'wss://m2/meta'],
    ]);
  });

  it('answers questions as soon as a configuration stands', async () => {
    create('DEV', {});
    // Asked before anything is loaded, so the promise stays open until `loadConfig` announces a
    // configuration.
    const early = config.getConfigVal('registration', 'demo', 'EN');
    await config.loadConfig();
    expect(await early).toBe('old');
    // The shipped file has no such section; the walk along the path ends in undefined instead of
    // throwing.
    expect(await config.getStringConfigVal('utilityService', 'pravo', 'url')).toBeUndefined();
  });
});
