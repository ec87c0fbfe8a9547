import { Channels } from '@protocol/codes/connections';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { PriceExchanges } from '@auth/exchange-lists';
import { CacheKeys } from '@app/core/cache/cache-keys';
import { MasterDataServices } from './master-data-services';
import { SegmentVersions } from './segment-versions';

const TICKER_SEGMENT = 'TD';
const CATEGORY = 'SegmentCheck';

/** Compares the segment versions of the server with those on the device and asks for what changed. */
export class SegmentCheck {
  private readonly systemVersions: SegmentVersions;
  private readonly exchangeVersions: SegmentVersions;
  /** What the last login said. */
  private system: Readonly<Record<string, number>> = {};
  private exchanges: PriceExchanges = {};

  constructor(
    private readonly services: MasterDataServices,
    private readonly institutionId: () => string | undefined,
  ) {
    this.systemVersions = new SegmentVersions(CacheKeys.priceSysVer, services);
    this.exchangeVersions = new SegmentVersions(CacheKeys.priceMetaVer, services);
  }

  /** To be called before the segments themselves are read. */
  async readVersions(): Promise<void> {
    await Promise.all([this.systemVersions.load(), this.exchangeVersions.load()]);
  }

  /** The device has no segments that can be used. */
  forgetVersions(): void {
    this.systemVersions.forget();
    this.forgetTickers();
  }

  forgetTickers(): void {
    this.exchangeVersions.forget();
  }

  async checkSystem(offered: Readonly<Record<string, number>>): Promise<void> {
    const { loggerService, priceMasterDataStore } = this.services;
    this.system = offered;
    loggerService.logInfo('Loading sys meta versions from cache', CATEGORY);
    await priceMasterDataStore.restored;
    loggerService.logInfo('Loading sys meta versions from cache completed', CATEGORY);
    if (this.systemVersions.isEmpty) void priceMasterDataStore.loadMasterDataFromDataFiles();
    const changed = this.systemVersions.findChanged(priceMasterDataStore.entitledMetaTags.SYS, offered);
    if (changed.length) this.request('SYS', changed, []);
  }

  /** Each exchange has ticker definitions of its own; their versions are kept under "TD|" and the exchange. */
  async checkExchanges(exchanges: PriceExchanges): Promise<void> {
    this.exchanges = exchanges;
    await this.services.priceMasterDataStore.restored;
    const changed = this.exchangeVersions.findChanged(Object.keys(exchanges).map(tickerKey), tickerVersions(exchanges));
    const codes = changed.map(key => key.slice(tickerKey('').length));
    if (codes.length) this.request('EXCH', [TICKER_SEGMENT], codes);
  }

  /** Asks again for what has not arrived since the last login. */
  async repeat(): Promise<void> {
    await this.checkExchanges(this.exchanges);
    await this.checkSystem(this.system);
  }

  /** Notes that a segment from the server stands on the device; ticker definitions name their exchange. */
  async confirm(segment: string, exchangeCode?: string): Promise<void> {
    if (exchangeCode === undefined) await this.systemVersions.confirm(segment);
    else await this.exchangeVersions.confirm(tickerKey(exchangeCode));
  }

  private request(kind: 'SYS' | 'EXCH', segs: readonly string[], exgs: readonly string[]): void {
    const { priceMasterDataStore, priceService } = this.services;
    const id = `${kind}|${segs.join(',')}`;
    priceMasterDataStore.awaitedAnswers.add(id);
    priceMasterDataStore.isMasterDataDirty = true;
    const parameters = { id, exgs, segs, apm: { INST_CODE: this.institutionId() } };
    priceService.sendToPrice(false, Channels.PriceMeta, parameters, PriceMessageTypes.MarketMeta);
  }
}

function tickerKey(exchangeCode: string): string {
  return `${TICKER_SEGMENT}|${exchangeCode}`;
}

function tickerVersions(exchanges: PriceExchanges): Record<string, number> {
  const versions: Record<string, number> = {};
  for (const [code, { VERS }] of Object.entries(exchanges)) {
    const version = VERS?.[TICKER_SEGMENT];
    if (version !== undefined) versions[tickerKey(code)] = version;
  }
  return versions;
}
