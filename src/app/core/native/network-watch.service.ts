import { Injectable, inject } from '@angular/core';
import { toObservable } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import { Subscription } from 'rxjs';
import { UserState } from '@auth/user-state';
import { BrowserNetwork } from '../connections/browser-network';
import { NotificationTypes } from '../events/notification-types';
import { NotificationService } from '../events/notification.service';

/** Leads a phone without a network to the page that says so, and tells that page when the network is back. */
@Injectable({ providedIn: 'root' })
export class NetworkWatch {
  private readonly isOnline = toObservable(inject(BrowserNetwork).isOnline);
  private readonly notificationService = inject(NotificationService);
  private readonly router = inject(Router);
  private readonly userState = UserState.getInstance();
  private watch = Subscription.EMPTY;

  /** Tells how things stand now, and every change from now on. */
  start(): void {
    this.watch.unsubscribe();
    this.watch = this.isOnline.subscribe(isOnline => {
      this.tell(isOnline);
    });
  }

  /** The loss is told too: the event keeps its latest payload, and an old "true" would close the page at once. */
  private tell(isOnline: boolean): void {
    this.notificationService.notify(NotificationTypes.AppNetwordDisconnection, isOnline);
    // A session survives short losses, so its user stays where he is.
    if (!isOnline && !this.userState.isAuthenticated) void this.router.navigate(['disconnected']);
  }
}
