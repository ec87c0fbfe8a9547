import { effect, inject, signal, untracked } from '@angular/core';
import { TradeRequests } from '@protocol/trade/requests';
import { injectTexts } from '@app/core/localization/inject-texts';
import { OrderListDataStore } from '@app/stores/trading/orders/order-list-data-store';
import { ReportedOrderEntity } from '@app/stores/trading/orders/order-records';
import { TradeInquiries } from '@app/stores/trading/response-handler/trade-inquiries.service';
import { DataState } from '@app/widget-framework/data-state/data-state';

/** The order that a window or a phone's view was opened for, by its id: as the store has it, or else asked for. */
export class OpenedOrder {
  private readonly orderListDataStore = inject(OrderListDataStore);
  private readonly texts = injectTexts();
  private readonly tradeInquiries = inject(TradeInquiries);

  private readonly found = signal<ReportedOrderEntity | undefined>(undefined);
  private readonly answer = signal<DataState>('awaited');
  readonly order = this.found.asReadonly();
  readonly state = this.answer.asReadonly();

  constructor(private readonly clientOrderId: () => string) {
    effect(() => {
      clientOrderId();
      untracked(() => void this.load());
    });
  }

  async load(): Promise<void> {
    const id = this.clientOrderId();
    if (this.take(id)) return;
    this.answer.set('awaited');
    const outcome = await this.tradeInquiries.ask(TradeRequests.OrderDetail, id);
    if (id !== this.clientOrderId() || this.take(id)) return;
    const isUnknown = outcome?.kind !== 'silent';
    this.answer.set(isUnknown ? { kind: 'refused', reason: this.texts.ORDER_NOT_FOUND } : outcome);
    if (!isUnknown) void outcome.late.then(() => this.take(id));
  }

  private take(id: string): boolean {
    const order = this.orderListDataStore.orderDetailList.get(id);
    const isKnown = !!order?.clientOrderId && id === this.clientOrderId();
    this.found.set(isKnown ? order : undefined);
    if (isKnown) this.answer.set('there');
    return isKnown;
  }
}
