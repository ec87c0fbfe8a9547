import { TimeIntervals } from '@app/config/time-intervals';
import { SnackBarPanelClass } from '@app/core/events/notification-payloads';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';

interface Message {
  readonly text: string;
  readonly sign: SnackBarPanelClass;
  readonly end: number;
}

/**
 * Tells what became of orders, each with its own sign. Only one thing is on screen at a time, so each new message
 * repeats what the customer may not have read yet of other orders, and takes the place of the former one of its own.
 */
export class OrderMessages {
  /** By the order that they tell of. */
  private readonly shown = new Map<object, Message>();

  constructor(
    private readonly notificationService: NotificationService,
    private readonly clock: { readonly now: () => number },
  ) {
    this.notificationService.listenAlways(NotificationTypes.SnackBarClosed, () => {
      this.forget();
    });
  }

  tell(order: object, text: string, sign: SnackBarPanelClass, durationMs: number): void {
    const now = this.clock.now();
    for (const [other, { end }] of this.shown) if (end <= now || other === order) this.shown.delete(other);
    this.shown.set(order, { text, sign, end: durationMs === TimeIntervals.Infinite ? Infinity : now + durationMs });
    const messages = [...this.shown.values()];
    const lasting = Math.max(...messages.map(({ end }) => end - now));
    this.notificationService.notify(NotificationTypes.SnackBar, {
      data: messages.map(message => message.text),
      signs: messages.map(message => message.sign),
      interval: Number.isFinite(lasting) ? lasting : TimeIntervals.Infinite,
    });
  }

  /** Is not repeated any more. */
  withdraw(order: object | undefined): void {
    if (order) this.shown.delete(order);
  }

  forget(): void {
    this.shown.clear();
  }
}
