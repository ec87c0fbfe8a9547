import { OrderTicketMode } from '@app/constants/order-tickets';
import { OrderTicketEntity } from '@app/stores/trading/orders/order-ticket-entity';

/** Brings an order back to its form, whatever step it was in. Consent is given for one submission only. */
export function endSteps(order: OrderTicketEntity): void {
  const isInDialog = order.orderOperationModes === OrderTicketMode.oneStopOrderConfirmationMode;
  Object.assign(order, {
    consentEnabled: false,
    isConfirmationMode: false,
    isConsentMode: false,
    isDisclaimerMode: false,
    isOrderSubmitted: false,
    ...(isInDialog && { orderOperationModes: OrderTicketMode.normalMode }),
  });
}

/** The user reads or confirms the order, or it is on its way: nothing but he may change it. */
export function isInStep(order: OrderTicketEntity): boolean {
  return order.isOrderSubmitted || order.isConfirmationMode || order.isConsentMode || order.isDisclaimerMode;
}
