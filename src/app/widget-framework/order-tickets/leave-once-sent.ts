import { DestroyRef, Signal, inject, signal } from '@angular/core';
import { SymbolPair } from '@protocol/price/symbol-key';
import { OrderTicketCommunicationType } from '@app/constants/order-tickets';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { SubmittedStep } from './last-step';

export interface SendingTicket {
  /** Given to its last step, by which it knows its own order again. */
  readonly outletId: string | undefined;
  readonly isInDialog: boolean;
  readonly isMobileDevice: boolean;
  closeDialog(result: SubmittedStep): void;
}

/** What stays in sight after an order. */
interface NextOrder {
  /** The form has its last step in a window beside it. */
  readonly isBeside: () => boolean;
  readonly begin: (symbol: SymbolPair | undefined) => void;
}

/**
 * What every ticket does once its order stands at the brokerage, also when that was found out late: it has done its work
 * and closes, and a form that stays in sight begins the next order. True as soon as its window closes. To be called in the
 * constructor of a ticket.
 */
export function leaveOnceSent(ticket: SendingTicket, { isBeside, begin }: NextOrder): Signal<boolean> {
  const navigationService = inject(NavigationService);
  const isClosing = signal(false);
  const listening = inject(NotificationService).listen(
    NotificationTypes.OrderTicketCommunication,
    message => {
      const isOwn = message?.invokedOutletId === ticket.outletId;
      if (message?.type !== OrderTicketCommunicationType.OrderSubmit || !isOwn) return;
      if (ticket.isInDialog && !isBeside()) {
        isClosing.set(true);
        ticket.closeDialog({ isAccepted: true });
        return;
      }
      begin(message.exgSym);
      if (message.isLate && ticket.isMobileDevice) void navigationService.backToParent();
    },
    true,
  );
  inject(DestroyRef).onDestroy(() => {
    listening.unsubscribe();
  });
  return isClosing.asReadonly();
}
