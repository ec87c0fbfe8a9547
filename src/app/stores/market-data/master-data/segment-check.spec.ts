/*
 * Checks which segments SegmentCheck asks for over repeated logins on one simulated device.
 * Confirmed versions go into an in-memory cache that all checks started on the device share, while
 * the requests and the count of file loads begin anew with each start. A login reads the versions
 * first, then compares system segments and exchanges, and the tests read the outcome as short
 * request texts.
 */
import { Channels } from '@protocol/codes/connections';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { PriceRequestParameters } from '@protocol/price/request';
import { MasterDataServices } from './master-data-services';
import { SegmentCheck } from './segment-check';

/** Master data, cache and price service of one device; the cache outlives a restart. */
class FakeDevice {
  readonly cached: Record<string, unknown> = {};
  requests: PriceRequestParameters[] = [];
  filesLoaded = 0;
  readonly missed = new Set<string>();

  start(): SegmentCheck {
    this.requests = [];
    this.filesLoaded = 0;
    const cacheService = {
      // A missing token must give null, not undefined: the versions count as empty only when they
      // are exactly null, and only then are the data files loaded.
      find: ({ token }: { token: string }) => Promise.resolve(this.cached[token] ?? null),
      put: ({ token, data }: { token: string; data?: unknown }) => {
        this.cached[token] = data;
        return Promise.resolve(true);
      },
    } as MasterDataServices['cacheService'];
    const services: MasterDataServices = {
      cacheService,
      loggerService: { logInfo: () => undefined },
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
    };
    return new SegmentCheck(services, () => '7');
  }

  /** The segments that are asked for, each request as "kind|segments" and its exchanges. */
  get asked(): string[] {
    // System requests carry no exchanges, so just their id remains; the id "EXCH|TD" with GLF and
    // NSDQ becomes "EXCH|TD GLF NSDQ".
    return this.requests.map(({ id, exgs }) => [id, ...(exgs ?? [])].join(' '));
  }
}

describe('SegmentCheck', () => {
  const offered = { EXG: 4, CD: 2 };
  const EXCHANGES = { GLF: { VERS: { TD: 7 } }, NSDQ: { VERS: { TD: 3 } } };
  let device: FakeDevice;
  let check: SegmentCheck;

  async function login(): Promise<string[]> {
    check = device.start();
    await check.readVersions();
    return compare();
  }

  async function compare(): Promise<string[]> {
    await check.checkSystem(offered);
    await check.checkExchanges(EXCHANGES);
    return device.asked;
  }

  beforeEach(() => (device = new FakeDevice()));

  it('takes the data files and asks for everything on a new device', async () => {
    expect(await login()).toEqual(['SYS|EXG,CD', 'EXCH|TD GLF NSDQ']);
    expect(device.filesLoaded).toBe(1);
  });

  it('asks again for what never arrived, was lost on the device or has no version', async () => {
    await login();
    await check.confirm('EXG');
    await check.confirm('TD', 'GLF');
    expect(await login()).toEqual(['SYS|CD', 'EXCH|TD NSDQ']);
    // One confirmed version, EXG 4, is enough for the system versions not to be empty, so no files
    // are loaded although CD is still lacking.
    expect(device.filesLoaded).toBe(0);

    await check.confirm('CD');
    await check.confirm('TD', 'NSDQ');
    expect(await login()).toEqual([]);

    // All versions match by now, yet a segment marked as missed is asked for regardless of its
    // version.
    device.missed.add('EXG').add('TD|GLF');
    expect(await login()).toEqual(['SYS|EXG', 'EXCH|TD GLF']);
  });

  it('asks for what only another page has received, which was opened at the same time', async () => {
    const other = device.start();
    await other.checkSystem(offered);
    check = device.start();
    await check.readVersions();
    // These versions reach the cache after the second check has read it, so that one still knows
    // none and asks for everything.
    for (const segment of ['EXG', 'CD']) await other.confirm(segment);
    expect(await compare()).toEqual(['SYS|EXG,CD', 'EXCH|TD GLF NSDQ']);
  });
});
