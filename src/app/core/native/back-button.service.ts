/*
 * Passes each press of the phone's back button down a chain in which the first match takes it: an
 * open layer, the login pages, the landscape chart, pages that decide themselves, and last the way
 * to the parent page. The app is closed from the bare login page, or when no way back is left.
 */
import { Injectable, inject } from '@angular/core';
import { Router } from '@angular/router';
import { NotificationTypes } from '../events/notification-types';
import { NotificationService } from '../events/notification.service';
import { primaryPath } from '../navigation/addresses';
import { Layers } from '../navigation/layers.service';
import { NavigationService } from '../navigation/navigation.service';
import { NATIVE_APP } from './native-bridge';

/** Parts of the addresses of pages that decide themselves where the way back leads. */
const PAGES_THAT_DECIDE = /^(test-drive|register|new-investment)$|maintenance/;

/** Gives the back button of the phone its meaning. */
@Injectable({ providedIn: 'root' })
export class BackButton {
  private readonly layers = inject(Layers);
  private readonly nativeApp = inject(NATIVE_APP);
  private readonly navigationService = inject(NavigationService);
  private readonly notificationService = inject(NotificationService);
  private readonly router = inject(Router);

  listen(): void {
    this.nativeApp?.addListener('backButton', () => void this.goBack());
  }

  private async goBack(): Promise<void> {
    if (this.layers.leaveTop()) return;
    const url = primaryPath(this.router.url).split('/');
    if (url.includes('login')) {
      this.leaveLoginPage(url);
    } else if (this.navigationService.navigatedToLanscapeChart) {
      return;
    } else if (url.some(segment => PAGES_THAT_DECIDE.test(segment))) {
      // Most names must fill a whole segment, so `register` matches and `register-old` does not;
      // `maintenance` may stand anywhere in one. The page gets the segments along with the event.
      this.notificationService.notify(NotificationTypes.BackButtonPressed, { BackButtonPressed: true, url });
    } else {
      // Read before the await, because going back may change the answer. A failed return with a
      // way back means a refusal, and the app stays open.
      const hasWayBack = this.navigationService.isBackButtonVisible(); // a page may refuse to be left
      if (!(await this.navigationService.backToParent()) && !hasWayBack) this.leaveApp();
    }
  }

  private leaveLoginPage(url: readonly string[]): void {
    if (url.at(-1) === 'login') {
      const payload = { isNivraLogginBackButtonPressed: true } as const;
      this.notificationService.notify(NotificationTypes.BackButtonPressed, payload);
      this.leaveApp();
    } else if (!url.some(segment => segment.includes('firstTimePassword'))) {
      // Drops the last segment: from `login/x` the user gets to `login`.
      void this.router.navigate(['/', ...url.slice(0, -1)]);
    }
  }

  private leaveApp(): void {
    void this.nativeApp?.plugins.App.exitApp();
  }
}
