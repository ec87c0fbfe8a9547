import { Injectable, inject } from '@angular/core';
import { WidgetTypes } from '@app/config/views/widget-types';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { RecurringPaymentDataStore } from '@app/stores/trading/recurring-payments/recurring-payment-data-store';
import { TradeHelperService } from '@app/stores/trading/trade-helper/trade-helper.service';
import { OrderTickets } from './order-tickets.service';
import { ProductPurchases } from './product-purchases.service';

/** Buying the same symbol again and again: what its pages and menus offer. */
@Injectable({ providedIn: 'root' })
export class RecurringPaymentActions {
  private readonly orderTickets = inject(OrderTickets);
  private readonly productPurchases = inject(ProductPurchases);
  private readonly recurringPaymentDataStore = inject(RecurringPaymentDataStore);
  private readonly tradeHelperService = inject(TradeHelperService);
  private readonly isPhone = inject(DeviceInformationService).isMobileDevice;

  canSetUp(stock: StockEntity): boolean {
    const isOffered = this.tradeHelperService.recurringPaymentOf(stock) !== undefined;
    return isOffered && this.orderTickets.canOpen(WidgetTypes.RecurringPaymentsCreation);
  }

  /** The customer has a payment for it, and may look at the list. */
  canShow(stock: StockEntity): boolean {
    const isGiven = this.recurringPaymentDataStore.isShownForSymbol(stock);
    return isGiven && this.orderTickets.canOpen(WidgetTypes.RecurringPayments);
  }

  /** Each payment is a purchase: the customer is asked what he is asked before any other. */
  async setUp(stock: StockEntity): Promise<void> {
    if (!(await this.productPurchases.mayBuy(stock))) return;
    await this.tradeHelperService.openRecurringPaymentFor(this.isPhone, stock);
  }

  showList(): void {
    this.tradeHelperService.navigateRecurringPaymentList(this.isPhone);
  }
}
