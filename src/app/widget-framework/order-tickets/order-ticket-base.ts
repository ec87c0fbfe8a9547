import { Directive, computed, effect, inject } from '@angular/core';
import { Layers } from '@app/core/navigation/layers.service';
import { OrderTicketEntity } from '@app/stores/trading/orders/order-ticket-entity';
import { OrderDraft } from '@app/stores/trading/tickets/order-draft';
import { OrderEntityRegistry, RegistryLifetime, TicketKey } from '@app/stores/trading/tickets/order-entity-registry';
import { BaseWidgetComponent } from '../widget/base-widget.component';

/** A widget with an order of its own. What it does with it is put together from the objects in `stores/trading/tickets`. */
@Directive()
export abstract class OrderTicketBase extends BaseWidgetComponent {
  /** The key under which the registry holds the order. */
  orderTicketType: TicketKey | undefined;

  readonly draft = new OrderDraft();

  constructor() {
    super();
    inject(RegistryLifetime);
    const isAfterForm = computed(() => this.orderEntity.isConfirmationMode);
    const { dialogRef } = this.dialogPlace;
    if (dialogRef) {
      effect(() => {
        dialogRef.disableClose = isAfterForm();
      });
      dialogRef.keydownEvents().subscribe(({ key }) => {
        if (key === 'Escape' && isAfterForm()) this.returnToForm();
      });
    } else
      inject(Layers).follow(
        () => !!this.isSingleWidget && isAfterForm(),
        () => {
          this.returnToForm();
        },
      );
  }

  get orderEntity(): OrderTicketEntity {
    return this.draft.order;
  }

  get invokeAsPopup(): boolean {
    return !!this.popupData;
  }

  protected override onInit(): void {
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

  /** With everything as it was typed. An order on its way must not be left: the customer would send it again. */
  private returnToForm(): void {
    if (this.orderEntity.step !== 'sending') this.orderEntity.step = 'form';
  }
}

export { OrderTicketBase as OrderTicketBaseDirective };
