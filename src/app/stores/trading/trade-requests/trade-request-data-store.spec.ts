/*
 * Feeds answers into the store through the test surroundings and checks what it passes on to
 * subscribers and what it keeps.
 */
import { TestBed } from '@angular/core/testing';
import { TradeMetaGroups } from '@protocol/trade/groups';
import { CustomInquiryResponseTypes, FinanceResponseTypes } from '@protocol/trade/response-types';
import { TradingSurroundings } from '../testing';
import { TradeRequestDataStore } from './trade-request-data-store';

describe('TradeRequestDataStore', () => {
  it('announces the answers to transfers, and keeps what the institution asks of them', () => {
    const { answers, providers } = new TradingSurroundings();
    TestBed.configureTestingModule({ providers });
    const store = TestBed.inject(TradeRequestDataStore);
    const statuses: unknown[] = [];
    // Subscribes before the first answer, since the store's Subject doesn't replay earlier ones.
    store.getDataLoadedObserver().subscribe(({ data }) => statuses.push(data['status']));
    // Same group but another type: its 5 must not turn up among the statuses.
    answers.receive(TradeMetaGroups.Finance, FinanceResponseTypes.Deposit, { status: 5 });
    answers.receive(TradeMetaGroups.Finance, FinanceResponseTypes.CashTransfer, { status: 1 });
    // An empty answer is announced too, which gives the undefined in the expected list.
    answers.receive(TradeMetaGroups.Finance, FinanceResponseTypes.CashTransfer, {});
    expect(statuses).toEqual([1, undefined]);
    const config = { purposeOfTransfer: ['Savings'], declarationType: 1 };
    const { InstitutionConfigurations } = CustomInquiryResponseTypes;
    answers.receive(TradeMetaGroups.CustomInquiry, InstitutionConfigurations, config);
    // An empty record must leave the configuration received before it in place.
    answers.receive(TradeMetaGroups.CustomInquiry, InstitutionConfigurations, {});
    expect(store.cashTransferConfigObj).toEqual(config);
    // Without true the store would keep its configuration.
    store.resetDataStores(true);
    expect(store.cashTransferConfigObj).toEqual({});
  });
});
