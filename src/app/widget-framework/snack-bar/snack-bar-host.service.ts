import { DOCUMENT, Injectable, inject } from '@angular/core';
import { MatSnackBar } from '@angular/material/snack-bar';
import { Subscription } from 'rxjs';
import { TimeIntervals } from '@app/config/time-intervals';
import { OVERLAYS } from '@app/core/dialogs/overlays';
import { SnackBarMessage } from '@app/core/events/notification-payloads';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { SessionEndService } from '@app/core/events/session-end.service';
import { SnackBarComponent, SnackBarData } from './snack-bar.component';

/** Shows the messages that any part of the application sends. The frame that is on screen listens, one at a time. */
@Injectable({ providedIn: 'root' })
export class SnackBarHost {
  private readonly document = inject(DOCUMENT);
  private readonly notificationService = inject(NotificationService);
  private readonly snackBar = inject(OVERLAYS).get(MatSnackBar);

  constructor() {
    // Some stay until they are closed, and the next user of the page must not read them.
    inject(SessionEndService).onEnd(() => {
      this.snackBar.dismiss();
    });
  }

  /** Until the subscription ends. What was sent while no frame listened is shown at once. */
  listen(): Subscription {
    return this.notificationService.listen(NotificationTypes.SnackBar, message => {
      if (Array.isArray(message?.data) && !message.data.length) this.snackBar.dismiss();
      else if (message) this.show(message);
    });
  }

  private show({ data: message, panelClass, signs, interval, duration, isSpokenByField }: SnackBarMessage): void {
    const time = [interval, duration].find(Boolean) ?? TimeIntervals.SnakBarTimeout;
    const data: SnackBarData = { message, id: panelClass, signs };
    // Who is in a wrong field already would hear nothing at the next attempt.
    const isHeard = isSpokenByField && !this.document.activeElement?.matches('[aria-invalid=true]');
    const snackBarRef = this.snackBar.openFromComponent(SnackBarComponent, {
      data,
      duration: time === TimeIntervals.Infinite ? 0 : time,
      panelClass: signs ? [] : (panelClass ?? 'snack-info'),
      horizontalPosition: 'center',
      verticalPosition: 'top',
      politeness: isHeard ? 'off' : 'polite',
    });
    snackBarRef.instance.snackBarComponenetRef = snackBarRef;
  }
}
