import { CacheCategory } from '@app/core/cache/cache-category';
import { CacheKeys } from '@app/core/cache/cache-keys';
import { MasterDataServices } from './master-data-services';

type Versions = Readonly<Record<string, number>>;

/**
 * Versions of the master-data segments on this device. A version is written only after its segment has been applied
 * and stored: an answer that got lost is asked for again.
 */
export class SegmentVersions {
  private stored: Versions = {};
  private offered: Versions = {};

  constructor(
    private readonly key: CacheKeys.priceSysVer | CacheKeys.priceMetaVer,
    private readonly services: MasterDataServices,
  ) {}

  /** Reads what the device has; false when it has nothing yet. */
  async load(): Promise<boolean> {
    const { cacheService } = this.services;
    const versions = await cacheService.find<Versions>({ token: this.key, category: CacheCategory.Extended });
    this.stored = versions ?? {};
    return versions !== null;
  }

  /** The wanted segments that the device lacks, or has in another version than the server offers. */
  findChanged(wanted: readonly string[], offered: Versions): string[] {
    this.offered = offered;
    const missed = this.services.priceMasterDataStore.setMissedSegments;
    return wanted.filter(
      segment => missed.has(segment) || !(segment in offered) || this.stored[segment] !== offered[segment],
    );
  }

  /** To be called when a segment from the server has been applied and stored. */
  async confirm(segment: string): Promise<void> {
    const version = this.offered[segment];
    if (version === undefined) return;
    this.stored = { ...this.stored, [segment]: version };
    await this.services.cacheService.put({ token: this.key, category: CacheCategory.Extended, data: this.stored });
  }
}
