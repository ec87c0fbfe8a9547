import { Component, inject } from '@angular/core';
import { Router } from '@angular/router';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NativeShellService } from '@app/core/native/native-shell.service';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { Subscription } from 'rxjs';

/** Stands on a phone without a network, until the network is back. */
@Component({
  selector: 'app-disconnection-page',
  template: `<p role="alert">{{ texts.NETWORK_ERROR }}</p>`,
  styleUrl: './disconnection-page.component.scss',
})
export class DisconnectionPageComponent extends BaseWidgetComponent {
  private readonly nativeShellService = inject(NativeShellService);
  private readonly router = inject(Router);
  private watch = Subscription.EMPTY;

  protected override onInit(): void {
    this.nativeShellService.checkAppOnline(true);
    this.watch = this.notificationService.listen(NotificationTypes.AppNetwordDisconnection, isOnline => {
      if (isOnline) void this.router.navigate(['login']);
    });
  }

  protected override onDestroy(): void {
    this.watch.unsubscribe();
  }
}
