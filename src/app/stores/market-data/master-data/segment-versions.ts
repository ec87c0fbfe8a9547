import { CacheCategory } from '@app/core/cache/cache-category';
import { CacheKeys } from '@app/core/cache/cache-keys';
import { MasterDataServices } from './master-data-services';

type Versions = Readonly<Record<string, number>>;

/**
 * Versions of the master-data segments that this page has. A version is written only after its segment has been applied
 * and stored: an answer that got lost is asked for again.
 */
export class SegmentVersions {
  private known: Versions | null = null;
  private offered: Versions = {};

  constructor(
    private readonly key: CacheKeys.priceSysVer | CacheKeys.priceMetaVer,
    private readonly services: MasterDataServices,
  ) {}

  get isEmpty(): boolean {
    return this.known === null;
  }

  /** To be called before the segments are read: what another page stores later, this one doesn't have. */
  async load(): Promise<void> {
    const { cacheService } = this.services;
    this.known = await cacheService.find<Versions>({ token: this.key, category: CacheCategory.Extended });
  }

  /** The segments could not be read. */
  forget(): void {
    this.known = null;
  }

  /** The wanted segments that this page lacks, or has in another version than the server offers. */
  findChanged(wanted: readonly string[], offered: Versions): string[] {
    this.offered = offered;
    const missed = this.services.priceMasterDataStore.setMissedSegments;
    return wanted.filter(
      segment => missed.has(segment) || !(segment in offered) || this.known?.[segment] !== offered[segment],
    );
  }

  /** To be called when a segment from the server has been applied and stored. */
  async confirm(segment: string): Promise<void> {
    const version = this.offered[segment];
    if (version === undefined) return;
    this.known = { ...this.known, [segment]: version };
    await this.services.cacheService.put({ token: this.key, category: CacheCategory.Extended, data: this.known });
  }
}
