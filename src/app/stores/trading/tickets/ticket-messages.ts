import { AssetClassTypes } from '@protocol/codes/instruments';
import { OrderSides } from '@protocol/codes/orders';
import { NotificationTypes } from '@app/core/events/notification-types';
import { FoundContract } from '../../market-data/options/find-contract';
import { OrderTicketEntity } from '../orders/order-ticket-entity';

/** What the ticket for options begins its order from. */
export interface OptionTicketData extends FoundContract {
  readonly exchangeCode: string;
  readonly symbolCode: string;
  /** "YYYYMMDD" */
  readonly selectedExpDate: string;
  readonly orderSide?: OrderSides | undefined;
}

declare module '@app/core/events/notification-payloads' {
  interface NotificationPayloads {
    /** The customer wants to send the order of a ticket. */
    [NotificationTypes.OrderExecution]: { readonly isCryptoOrder: boolean };
    /** The contract that a ticket for options was opened for has been found. */
    [NotificationTypes.OrderTicketDataLoaded]: { readonly type: AssetClassTypes; readonly data: OptionTicketData };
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
