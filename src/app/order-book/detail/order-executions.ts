/*
 * Loads the executions of an order and offers them as a list. An effect asks when the order or its
 * filled quantity changes; the answer goes into the store, and `list` reads it from there by the
 * order's id.
 */
import { computed, effect, inject, untracked } from '@angular/core';
import { ExecutionRecord } from '@protocol/trade/history-records';
import { TradeRequests } from '@protocol/trade/requests';
import { OrderListDataStore } from '@app/stores/trading/orders/order-list-data-store';
import { ReportedOrderEntity } from '@app/stores/trading/orders/order-records';
import { LatestInquiry } from '@app/stores/trading/response-handler/latest-inquiry';

/** What has been filled of an order, one by one; asked for again whenever it is filled further. */
export class OrderExecutions {
  private readonly orderListDataStore = inject(OrderListDataStore);

  private readonly inquiry = new LatestInquiry();
  readonly state = this.inquiry.state;
  /**
   * Empty while there is no order, which also keeps the effect from asking.
   */
  private readonly clientOrderId = computed(() => this.order()?.live().clientOrderId ?? '');
  /**
   * A computed of its own, so that other changes of the order, such as its status, don't lead to a
   * request.
   */
  private readonly filledQty = computed(() => this.order()?.live().filledQty);
  readonly list = computed((): readonly ExecutionRecord[] => {
    return this.orderListDataStore.orderExecutionList.get(this.clientOrderId()) ?? [];
  });

  constructor(private readonly order: () => ReportedOrderEntity | undefined) {
    effect(() => {
      // Read just to be tracked: when the quantity goes from 100 to 250, the executions are asked
      // for again.
      this.filledQty();
      if (this.clientOrderId())
        untracked(() => {
          void this.load();
        });
    });
  }

  async load(): Promise<void> {
    // Fixed before the wait, so the answer is stored under the order it was asked for, even if
    // another is shown by then.
    const clientOrderId = this.clientOrderId();
    const data = await this.inquiry.ask(TradeRequests.ExecutionHistory, clientOrderId);
    if (data) this.orderListDataStore.updateExecutions(clientOrderId, data);
  }
}
