import { OrderSides } from '@protocol/codes/orders';
import { NotificationTypes } from '@app/core/events/notification-types';
import { OrderTicketEntity } from '../orders/order-ticket-entity';

declare module '@app/core/events/notification-payloads' {
  interface NotificationPayloads {
    /** The customer wants to send the order of a ticket. */
    [NotificationTypes.OrderExecution]: { readonly isCryptoOrder: boolean };
    /** The sides that a ticket offers, for the header above it. */
    [NotificationTypes.OTActionList]: {
      readonly orderEntity: OrderTicketEntity;
      readonly orderSidesList: readonly OrderSides[];
    };
    /** A side was chosen in that header. */
    [NotificationTypes.OnHeaderOTActionChange]: { readonly side: OrderSides };
    [NotificationTypes.OTConfirmationData]: {
      readonly isOneStopTrading: boolean;
      readonly isOneStopTradingConfirmation: true;
      readonly orderEntity: OrderTicketEntity;
    };
  }
}
