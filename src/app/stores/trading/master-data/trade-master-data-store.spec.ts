import { TestBed } from '@angular/core/testing';
import { TradeMasterDataTypes } from '@protocol/codes/master-data';
import { TradeMetaGroups } from '@protocol/trade/groups';
import { InquiryResponseTypes } from '@protocol/trade/response-types';
import { CacheKeys } from '@app/core/cache/cache-keys';
import { DataStoreUtilService } from '../../market-data/data-store-util.service';
import { TradingSurroundings } from '../testing';
import { TradeMasterDataStore } from './trade-master-data-store';

describe('TradeMasterDataStore', () => {
  it('offers the lists of the device until newer ones come, and again in another language', async () => {
    const { answers, cache, providers } = new TradingSurroundings();
    const stored = { destinationBankList: [{ bankCode: 'OLD' }], countryList: [{ code: 'KW' }] };
    cache.entries.set(CacheKeys.masterData, { data: stored, version: '1' });
    TestBed.configureTestingModule({ providers });
    const store = TestBed.inject(TradeMasterDataStore);
    await vi.waitFor(() => {
      expect(store.destinationBankList).toEqual([{ bankCode: 'OLD' }]);
    });
    const { MasterData, RuleList } = TradeMasterDataTypes;
    const receive = (masterDataType: TradeMasterDataTypes, lists: object) => {
      const data = { masterDataType, ...lists };
      answers.receive(TradeMetaGroups.Inquiry, InquiryResponseTypes.TradeMasterData, data);
    };
    receive(RuleList, { ruleList: [] });
    expect(store.countryList).toEqual([{ code: 'KW' }]);
    receive(MasterData, { destinationBankList: [{ bankCode: 'NEW' }] });
    expect([store.destinationBankList, store.countryList]).toEqual([[{ bankCode: 'NEW' }], []]);
    TestBed.inject(DataStoreUtilService).clearOnLanguageChange();
    await vi.waitFor(() => {
      expect(store.countryList).toEqual([{ code: 'KW' }]);
    });
  });
});
