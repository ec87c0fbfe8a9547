import { computed, effect, inject, signal, untracked } from '@angular/core';
import { ExecutionRecord } from '@protocol/trade/history-records';
import { TradeRequests } from '@protocol/trade/requests';
import { OrderListDataStore } from '@app/stores/trading/orders/order-list-data-store';
import { ReportedOrderEntity } from '@app/stores/trading/orders/order-records';
import { TradeInquiries } from '@app/stores/trading/response-handler/trade-inquiries.service';
import { DataState } from '@app/widget-framework/data-state/data-state';

/** What has been filled of an order, one by one; asked for again whenever it is filled further. */
export class OrderExecutions {
  private readonly orderListDataStore = inject(OrderListDataStore);
  private readonly tradeInquiries = inject(TradeInquiries);

  private readonly answer = signal<DataState>('awaited');
  readonly state = this.answer.asReadonly();
  private readonly clientOrderId = computed(() => this.order()?.live().clientOrderId ?? '');
  private readonly filledQty = computed(() => this.order()?.live().filledQty);
  readonly list = computed((): readonly ExecutionRecord[] => {
    return this.orderListDataStore.orderExecutionList.get(this.clientOrderId()) ?? [];
  });

  constructor(private readonly order: () => ReportedOrderEntity | undefined) {
    effect(() => {
      this.filledQty();
      if (this.clientOrderId()) untracked(() => void this.load());
    });
  }

  async load(): Promise<void> {
    const [id, filled] = [this.clientOrderId(), this.filledQty()];
    this.answer.set('awaited');
    const outcome = await this.tradeInquiries.ask(TradeRequests.ExecutionHistory, id);
    const isLatest = id === this.clientOrderId() && filled === this.filledQty();
    if (outcome && isLatest) this.answer.set(outcome);
  }
}
