import { Injectable, inject } from '@angular/core';
import { TradeMasterDataTypes } from '@protocol/codes/master-data';
import { recordsIn } from '@protocol/price/answer-sections';
import { BankRecord, CodeRecord } from '@protocol/trade/master-data-records';
import { CacheKeys } from '@app/core/cache/cache-keys';
import { DataStoreUtilService } from '../../market-data/data-store-util.service';
import { BaseTradeDataStore } from '../base-trade-data-store';
import { MasterDataFile } from './master-data-file';

/** The lists that forms about money and addresses offer. They are the same for all customers. */
@Injectable({ providedIn: 'root' })
export class TradeMasterDataStore extends BaseTradeDataStore {
  private readonly file = new MasterDataFile(TradeMasterDataTypes.MasterData, CacheKeys.masterData);

  constructor() {
    super();
    inject(DataStoreUtilService).onLanguageChange(() => {
      this.file.reset();
    });
  }

  /** Banks to which customers pay in. */
  get destinationBankList(): readonly BankRecord[] {
    return this.listOf('destinationBankList');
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
    return recordsIn<T>(this.file.content()?.[name]);
  }
}
