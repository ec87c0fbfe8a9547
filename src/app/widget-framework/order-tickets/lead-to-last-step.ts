import { ElementRef, Injector, Signal, inject } from '@angular/core';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { setFields } from '@app/core/live/set-fields';
import { OrderEntity } from '@app/stores/trading/orders/order-entity';
import { OutcomeMessages, aimOf } from '@app/stores/trading/submission/outcome-messages';
import { OrderSubmissions } from '@app/stores/trading/submission/order-submissions.service';
import { OrderField, areToldByFields } from '@app/stores/trading/tickets/order-problems';
import { OrderRules } from '@app/stores/trading/tickets/order-rules.service';
import { leadToWrongField } from '../shared-controls/first-wrong-field';
import { ProductPurchases } from './product-purchases.service';

interface OrderForm {
  readonly order: () => OrderEntity;
  /** What was typed: says in words what is wrong with it, and marks the fields. */
  readonly entry: {
    readonly wrongFields: Signal<ReadonlyMap<OrderField, string>>;
    readonly validateOrder: () => readonly string[];
    /** Also while another window has it. */
    readonly isLocked?: () => boolean;
  };
  /** Why nothing can be ordered here, whatever is typed. */
  readonly obstacle?: () => string | undefined;
  /** Of products of the investment store: the customer was asked for this order whether he may buy it, and wants to. */
  readonly isAsked?: () => boolean;
  /** Only from here on the order stands still: its last step follows, or what must be read before. */
  readonly goOn: () => void;
}

/**
 * What the button of an order does; exercises and treasury bills have their own. The customer reads what holds the order
 * back, or is led to the field that is wrong; only an order that could leave is asked about, and goes on. To be called in
 * the constructor of a ticket.
 */
export function leadToLastStep({ order, entry, obstacle, isAsked = () => true, goOn }: OrderForm): () => Promise<void> {
  const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  const injector = inject(Injector);
  const messages = inject(OutcomeMessages);
  const notificationService = inject(NotificationService);
  const orderRules = inject(OrderRules);
  const orderSubmissions = inject(OrderSubmissions);

  const isReady = () => {
    if (order().isOrderSubmitted || entry.isLocked?.()) return false;
    messages.beginAttempt(aimOf(order()));
    const hindrance = orderSubmissions.hindranceOf(order()) ?? obstacle?.();
    if (hindrance) {
      notificationService.notify(NotificationTypes.SnackBar, { data: hindrance, panelClass: 'snack-warning' });
      return false;
    }
    const data = entry.validateOrder();
    if (!data.length) return true;
    const isSpokenByField = areToldByFields(entry.wrongFields().keys());
    notificationService.notify(NotificationTypes.SnackBar, { data, panelClass: 'snack-fail', isSpokenByField });
    leadToWrongField(() => element, injector);
    return false;
  };

  return async () => {
    if (!isReady()) return;
    if (!isAsked()) {
      const { exchangeCode, side, symbolCode } = order();
      const note = await injector.get(ProductPurchases).mayBuy({ exchangeCode, symbolCode });
      const now = order();
      const isSame = now.exchangeCode === exchangeCode && now.symbolCode === symbolCode && now.side === side;
      if (!note || !isSame) return;
      setFields(now, note);
      if (!isReady()) return; // he may have typed meanwhile
    }
    goOn();
    // With another day, one that may have arrived would leave as a second order.
    if (!orderSubmissions.formerOf(order())) orderRules.renewLastDays(order());
  };
}
