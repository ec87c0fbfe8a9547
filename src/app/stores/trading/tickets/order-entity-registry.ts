import { Injectable, inject } from '@angular/core';
import { OrderTicketType } from '@app/constants/order-tickets';
import { SessionEndService } from '@app/core/events/session-end.service';
import { OrderTicketEntity } from '../orders/order-ticket-entity';

/** Tickets in widgets and dialogs have a key of their own: widget and outlet joined by "~". */
export type TicketKey = OrderTicketType | string;

/** Holds the order of each ticket, so that its form, its header and its steps work on the same one. */
export class OrderEntityRegistry {
  private static readonly orderInstanceMap = new Map<TicketKey, OrderTicketEntity>();
  private static isPopUpNext = true;

  /** The ticket that has asked the back end last. */
  static activeOrderTicketType: TicketKey = OrderTicketType.popUpOrderTicket;

  private constructor() {}

  /** The next one who names no ticket gets the order of the dialog. */
  static set popUpModeSwitched(isSwitched: boolean) {
    OrderEntityRegistry.isPopUpNext = isSwitched;
  }

  static getInstance(ticketType: TicketKey = OrderEntityRegistry.nextType()): OrderTicketEntity {
    const known = OrderEntityRegistry.orderInstanceMap.get(ticketType);
    const order = known ?? new OrderTicketEntity({ orderTicketType: ticketType });
    OrderEntityRegistry.orderInstanceMap.set(ticketType, order);
    OrderEntityRegistry.activeOrderTicketType = ticketType;
    return order;
  }

  static updateInstance(ticketType: TicketKey, order: OrderTicketEntity): void {
    if (ticketType === OrderTicketType.popUpOrderTicket) OrderEntityRegistry.isPopUpNext = true;
    order.orderTicketType = ticketType;
    OrderEntityRegistry.orderInstanceMap.set(ticketType, order);
  }

  /** The ticket has closed; the next one in its place begins with an order of its own. */
  static remove(ticketType: TicketKey, order: OrderTicketEntity): void {
    const { orderInstanceMap } = OrderEntityRegistry;
    if (orderInstanceMap.get(ticketType) === order) orderInstanceMap.delete(ticketType);
  }

  static clear(): void {
    OrderEntityRegistry.orderInstanceMap.clear();
    OrderEntityRegistry.isPopUpNext = true;
    OrderEntityRegistry.activeOrderTicketType = OrderTicketType.popUpOrderTicket;
  }

  private static nextType(): OrderTicketType {
    const { isPopUpNext } = OrderEntityRegistry;
    OrderEntityRegistry.isPopUpNext = false;
    return isPopUpNext ? OrderTicketType.popUpOrderTicket : OrderTicketType.oneStopTradeOrderTicket;
  }
}

/** Empties the registry when the session ends: the next user must find nothing of this one. */
@Injectable({ providedIn: 'root' })
export class RegistryLifetime {
  constructor() {
    inject(SessionEndService).onEnd(() => {
      OrderEntityRegistry.clear();
    });
  }
}
