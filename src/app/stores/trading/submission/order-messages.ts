import { TimeIntervals } from '@app/config/time-intervals';
import { SnackBarPanelClass } from '@app/core/events/notification-payloads';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';

interface Message {
  readonly text: string;
  readonly panelClass: SnackBarPanelClass;
  readonly end: number;
}

/** The gravest first: it colours a message that tells of several orders. */
const gravity: readonly SnackBarPanelClass[] = ['snack-fail', 'snack-warning', 'snack-success'];

/**
 * Tells what became of orders. A new message takes the place of the one on screen, so it repeats what the customer may
 * not have read yet: the refusal of one order must not vanish behind the success of another.
 */
export class OrderMessages {
  private shown: readonly Message[] = [];

  constructor(
    private readonly notificationService: NotificationService,
    private readonly clock: { readonly now: () => number },
  ) {
    this.notificationService.listenAlways(NotificationTypes.SnackBarClosed, () => {
      this.forget();
    });
  }

  tell(text: string, panelClass: SnackBarPanelClass, durationMs: number): void {
    const now = this.clock.now();
    const end = durationMs === TimeIntervals.Infinite ? Infinity : now + durationMs;
    this.shown = [...this.shown.filter(message => message.end > now), { text, panelClass, end }];
    const lasting = Math.max(...this.shown.map(message => message.end - now));
    this.notificationService.notify(NotificationTypes.SnackBar, {
      data: this.shown.length > 1 ? this.shown.map(message => message.text) : text,
      panelClass: gravity.find(name => this.shown.some(message => message.panelClass === name)) ?? panelClass,
      interval: Number.isFinite(lasting) ? lasting : TimeIntervals.Infinite,
    });
  }

  forget(): void {
    this.shown = [];
  }
}
