import { inject, signal } from '@angular/core';
import { TradeMasterDataTypes } from '@protocol/codes/master-data';
import { TradeRecord } from '@protocol/trade/data';
import { TradeMetaGroups } from '@protocol/trade/groups';
import { InquiryResponseTypes } from '@protocol/trade/response-types';
import { CacheCategory } from '@app/core/cache/cache-category';
import { CacheKeys } from '@app/core/cache/cache-keys';
import { CacheService } from '@app/core/cache/cache.service';
import { TradeStreamingResponseHandler } from '../response-handler/trade-streaming-response-handler';

/** Of the files on the device: they hold texts, so each language has its own. */
export const MASTER_DATA_CATEGORY = CacheCategory.Extended;

/**
 * A file of master data: as the device has kept it, until the back end sends a newer one. After a login it is only asked
 * for when the one on the device is out of date.
 */
export class MasterDataFile {
  private readonly cacheService = inject(CacheService);
  private readonly newest = signal<TradeRecord | null>(null);
  /** Null until there is one. */
  readonly content = this.newest.asReadonly();

  /** To be created with a service, as its fields are. */
  constructor(
    type: TradeMasterDataTypes,
    private readonly token: CacheKeys,
  ) {
    const answers = { group: TradeMetaGroups.Inquiry, types: [InquiryResponseTypes.TradeMasterData] };
    inject(TradeStreamingResponseHandler).registerModelUpdater(answers, ({ data }) => {
      if (data['masterDataType'] === type) this.newest.set(data);
    });
    void this.restore();
  }

  /** Goes back to what the device has. */
  reset(): void {
    this.newest.set(null);
    void this.restore();
  }

  private async restore(): Promise<void> {
    const request = { token: this.token, category: MASTER_DATA_CATEGORY };
    const stored = await this.cacheService.find<{ readonly data: TradeRecord }>(request);
    this.newest.update(newer => newer ?? stored?.data ?? null);
  }
}
