import { TestBed } from '@angular/core/testing';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { RecurringPaymentDataStore } from '@app/stores/trading/recurring-payments/recurring-payment-data-store';
import { TradeHelperService } from '@app/stores/trading/trade-helper/trade-helper.service';
import { OrderTickets } from './order-tickets.service';
import { ProductPurchases } from './product-purchases.service';
import { RecurringPaymentActions } from './recurring-payment-actions.service';

it.each([
  ['sets up payments for what the customer may buy', true, 1],
  ['opens no form for what he may not buy, or does not want once he knows its risk', false, 0],
])('%s', async (_case, mayBuy, forms) => {
  const openRecurringPaymentFor = vi.fn();
  TestBed.configureTestingModule({
    providers: [
      { provide: DeviceInformationService, useValue: { isMobileDevice: false } },
      { provide: OrderTickets, useValue: {} },
      { provide: ProductPurchases, useValue: { mayBuy: () => Promise.resolve(mayBuy) } },
      { provide: RecurringPaymentDataStore, useValue: {} },
      { provide: TradeHelperService, useValue: { openRecurringPaymentFor } },
    ],
  });
  await TestBed.inject(RecurringPaymentActions).setUp({} as StockEntity);
  expect(openRecurringPaymentFor).toHaveBeenCalledTimes(forms);
});
