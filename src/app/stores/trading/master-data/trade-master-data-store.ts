import { Injectable, inject, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { TradeMasterDataTypes } from '@protocol/codes/master-data';
import { TradeRecord } from '@protocol/trade/data';
import { TradeMetaGroups } from '@protocol/trade/groups';
import { BankRecord, CodeRecord } from '@protocol/trade/master-data-records';
import { InquiryResponseTypes } from '@protocol/trade/response-types';
import { CacheCategory } from '@app/core/cache/cache-category';
import { CacheKeys } from '@app/core/cache/cache-keys';
import { CacheService } from '@app/core/cache/cache.service';
import { LoggerService } from '@app/core/logging/logger.service';
import { recordsIn } from '@app/core/price/answer-sections';
import { DataStoreUtilService } from '../../market-data/data-store-util.service';
import { BaseTradeDataStore } from '../base-trade-data-store';
import { TradeStreamingResponseHandler } from '../response-handler/trade-streaming-response-handler';

/** The lists that forms about money and addresses offer. They are the same for all customers. */
@Injectable({ providedIn: 'root' })
export class TradeMasterDataStore extends BaseTradeDataStore {
  private readonly cacheService = inject(CacheService);
  private readonly loggerService = inject(LoggerService);
  private readonly lists = signal<TradeRecord | null>(null);

  constructor() {
    super();
    const answers = { group: TradeMetaGroups.Inquiry, types: [InquiryResponseTypes.TradeMasterData] };
    inject(TradeStreamingResponseHandler).registerModelUpdater(answers, ({ data }) => {
      if (data['masterDataType'] === TradeMasterDataTypes.MasterData) this.lists.set(data);
    });
    inject(DataStoreUtilService).onLanguageChange(() => {
      this.lists.set(null);
      void this.restore();
    });
    void this.restore();
  }

  /** Banks to which customers pay in. */
  get destinationBankList(): readonly BankRecord[] {
    return this.listOf('destinationBankList');
  }

  /** Banks at which customers have accounts. */
  get customerBankList(): readonly BankRecord[] {
    return this.listOf('customerBankList');
  }

  get withdrawTypeList(): readonly CodeRecord[] {
    return this.listOf('withdrawTypeList');
  }

  get countryList(): readonly CodeRecord[] {
    return this.listOf('countryList');
  }

  get bookKeeperList(): readonly CodeRecord[] {
    return this.listOf('bookKeeperList');
  }

  private listOf<T extends object>(name: string): readonly T[] {
    return recordsIn<T>(this.lists()?.[name]);
  }

  /** After a login the file is only asked for when the one on the device is out of date. */
  private async restore(): Promise<void> {
    try {
      const request = { token: CacheKeys.masterData, category: CacheCategory.Default };
      const stored = await firstValueFrom(this.cacheService.get<{ readonly data: TradeRecord }>(request));
      this.lists.update(newer => newer ?? stored?.data ?? null);
    } catch (error) {
      this.loggerService.logWarning('Error in loading master data from cache', 'TradeMasterDataStore', error);
    }
  }
}
