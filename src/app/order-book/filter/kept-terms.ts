import { inject } from '@angular/core';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { MobileSearchParams, OrderListDataStore } from '@app/stores/trading/orders/order-list-data-store';

/** What a phone's list was narrowed by: it is built anew when the customer comes back from what he has opened in it. */
export class KeptTerms<Terms> {
  private readonly isMobileDevice = inject(DeviceInformationService).isMobileDevice;
  private readonly orderListDataStore = inject(OrderListDataStore);

  constructor(private readonly list: keyof MobileSearchParams) {}

  keep(terms: Terms): void {
    if (this.isMobileDevice) this.orderListDataStore.mobileSearchParams[this.list] = terms;
  }

  /** Only once: whoever opens the list from elsewhere begins anew. */
  take(): Terms | undefined {
    const { [this.list]: terms, ...others } = this.orderListDataStore.mobileSearchParams;
    this.orderListDataStore.mobileSearchParams = others;
    return terms as Terms | undefined;
  }
}
