import { TestBed } from '@angular/core/testing';
import { TradeMetaGroups } from '@protocol/trade/groups';
import { TradeRequests } from '@protocol/trade/requests';
import { AdminServiceResponseTypes } from '@protocol/trade/response-types';
import { EntitlementService } from '@app/core/entitlements/entitlement.service';
import { HoldingSurroundings } from '../portfolio/testing';
import { RecurringPaymentDataStore } from './recurring-payment-data-store';

describe('RecurringPaymentDataStore', () => {
  it('knows the payment of a product as long as the customer is logged in', () => {
    const surroundings = new HoldingSurroundings();
    TestBed.configureTestingModule({ providers: surroundings.allProviders });
    const store = TestBed.inject(RecurringPaymentDataStore);
    const loaded: boolean[] = [];
    store.getdataLoadedRecurringObserver().subscribe(isLoaded => loaded.push(isLoaded));
    const { GetRecurringPaymentExists } = AdminServiceResponseTypes;
    const receive = (data: Readonly<Record<string, unknown>>) => {
      surroundings.answers.receive(TradeMetaGroups.AdminService, GetRecurringPaymentExists, data);
    };
    store.getRecurringSubscriptionData();
    expect(surroundings.tradeRequests[0]?.[0]).toBe(TradeRequests.GetRecurringPaymentExists);
    receive({ recurringPaymentList: [{ recurringPaymentId: '7', exchange: 'NSDQ', symbol: 'ACME' }] });
    receive({}); // a failure says nothing about the payments
    expect(store.checkRecurrentAvailableForSymbol('NSDQ', 'ACME')?.recurringPaymentId).toBe('7');
    expect(store.checkRecurrentAvailableForSymbol('NYSE', 'ACME')).toBeUndefined();
    const acme = { exchangeCode: 'NSDQ', symbolCode: 'ACME' };
    expect(store.isShownForSymbol(acme)).toBe(true);
    TestBed.inject(EntitlementService).addEntitlement('requestsRibbonTab|recurring', 0);
    expect(store.isShownForSymbol(acme)).toBe(false);
    store.resetDataStores(true);
    expect([store.recurringPaymentList, loaded]).toEqual([[], [false, true, false]]);
  });
});
