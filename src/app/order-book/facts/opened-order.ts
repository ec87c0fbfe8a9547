/*
 * Finds the order that a view was opened for and tells how far the search has come. The id leads
 * first to the store; if the order isn't there, it is requested and the store is read a second
 * time. `found` holds the result, and `state` is derived from it and from the inquiry.
 */
import { computed, effect, inject, signal, untracked } from '@angular/core';
import { Params } from '@angular/router';
import { TradeRequests } from '@protocol/trade/requests';
import { injectTexts } from '@app/core/localization/inject-texts';
import { OrderListDataStore } from '@app/stores/trading/orders/order-list-data-store';
import { ReportedOrderEntity } from '@app/stores/trading/orders/order-records';
import { LatestInquiry } from '@app/stores/trading/response-handler/latest-inquiry';
import { DataState } from '@app/widget-framework/data-state/data-state';

interface OrderView {
  readonly popupData: { readonly order: ReportedOrderEntity } | undefined;
  readonly queryParams: Params;
}

/** The order that a window or a phone's view was opened for, by its id: as the store has it, or else asked for. */
export class OpenedOrder {
  private readonly orderListDataStore = inject(OrderListDataStore);
  private readonly texts = injectTexts();

  private readonly found = signal<ReportedOrderEntity | undefined>(undefined);
  private readonly inquiry = new LatestInquiry();
  readonly order = this.found.asReadonly();
  readonly state = computed((): DataState => {
    const state = this.inquiry.state();
    // A found order counts before the state of the inquiry, which may not have been needed at all.
    if (this.found()) return 'there';
    // Waiting, and a refusal of a request that was not sent, are passed on as they are. What
    // remains is told as an order that wasn't found.
    if (state === 'awaited' || (state.kind === 'refused' && state.isUnsent)) return state;
    return { kind: 'refused', reason: this.texts.ORDER_NOT_FOUND };
  });

  constructor(private readonly view: OrderView) {
    effect(() => {
      // Called to be tracked. Loading is untracked, as it reads and sets signals itself.
      this.clientOrderId();
      untracked(() => void this.load());
    });
  }

  /**
   * The popup's order wins over the address of the page; with neither, the id is empty.
   */
  private clientOrderId(): string {
    const { popupData, queryParams } = this.view;
    return popupData?.order.clientOrderId ?? String(queryParams['clientOrderId'] ?? '');
  }

  async load(): Promise<void> {
    if (this.take()) return;
    // The answer itself isn't used: it has to be in the store by the time this resolves, for take
    // to find it.
    await this.inquiry.ask(TradeRequests.OrderDetail, this.clientOrderId());
    this.take();
  }

  /** False when the store doesn't have it. */
  private take(): boolean {
    const order = this.orderListDataStore.orderDetailList.get(this.clientOrderId());
    // An entry can exist before its order has arrived, so it counts once it carries an id.
    const isKnown = !!order?.clientOrderId;
    this.found.set(isKnown ? order : undefined);
    return isKnown;
  }
}
