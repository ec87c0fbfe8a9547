import { Directive, inject } from '@angular/core';
import { OrderTicketEntity } from '@app/stores/trading/orders/order-ticket-entity';
import { OrderDraft } from '@app/stores/trading/tickets/order-draft';
import { OrderEntityRegistry, RegistryLifetime, TicketKey } from '@app/stores/trading/tickets/order-entity-registry';
import { BaseWidgetComponent } from '../widget/base-widget.component';
import { leaveBySteps } from './leave-by-steps';

/** A widget with an order of its own. What it does with it is put together from the objects in `stores/trading/tickets`. */
@Directive()
export abstract class OrderTicketBase extends BaseWidgetComponent {
  /** The key under which the registry holds the order. */
  orderTicketType: TicketKey | undefined;

  readonly draft = new OrderDraft();

  constructor() {
    super();
    inject(RegistryLifetime);
    leaveBySteps(this.dialogPlace.dialogRef, {
      order: () => this.orderEntity,
      isPage: () => !!this.isSingleWidget,
    });
  }

  get orderEntity(): OrderTicketEntity {
    return this.draft.order;
  }

  get invokeAsPopup(): boolean {
    return !!this.popupData;
  }

  protected override onInit(): void {
    // Two dialogs must not share an order.
    if (this.isInDialog) this.outletId ??= `popup-${this.dialog.nextDialogId()}`;
    this.initOrder();
  }

  protected override onDestroy(): void {
    if (this.orderTicketType !== undefined) OrderEntityRegistry.remove(this.orderTicketType, this.orderEntity);
    this.orderEntity.clearEntity();
  }

  protected initOrder(): void {
    this.orderTicketType ??= this.uniqueId;
    this.draft.order = OrderEntityRegistry.getInstance(this.orderTicketType);
  }
}

export { OrderTicketBase as OrderTicketBaseDirective };
