import { Component, OnDestroy, OnInit, inject } from '@angular/core';
import { Router } from '@angular/router';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { NativeShellService } from '@app/core/native/native-shell.service';
import { Subscription } from 'rxjs';

/** Stands on a phone without a network, until the network is back. */
@Component({
  selector: 'app-disconnection-page',
  template: `<p role="alert">{{ texts.NETWORK_ERROR }}</p>`,
  styleUrl: './disconnection-page.component.scss',
})
export class DisconnectionPageComponent implements OnInit, OnDestroy {
  protected readonly texts = injectTexts();
  private readonly nativeShellService = inject(NativeShellService);
  private readonly notificationService = inject(NotificationService);
  private readonly router = inject(Router);
  private watch = Subscription.EMPTY;

  ngOnInit(): void {
    this.nativeShellService.checkAppOnline(true);
    this.watch = this.notificationService.listen(NotificationTypes.AppNetwordDisconnection, isOnline => {
      if (isOnline) void this.router.navigate(['login']);
    });
  }

  ngOnDestroy(): void {
    this.watch.unsubscribe();
  }
}
