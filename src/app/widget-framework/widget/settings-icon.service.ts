/*
 * Announces through notifications whether the settings icon is shown and what pressing it does.
 * The last widget passed in is remembered, and its identity decides whose withdrawal counts.
 */
import { Injectable, inject } from '@angular/core';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import './widget-notifications';

/** The header has one settings icon; it belongs to the widget that registered last. */
@Injectable({ providedIn: 'root' })
export class SettingsIcon {
  private readonly notificationService = inject(NotificationService);
  private owner: object | undefined;

  show(widget: { toggleSettings(): void }): void {
    this.owner = widget;
    this.notificationService.notify(NotificationTypes.SettingsIcon, {
      showSettingsIcon: true,
      toggleSettings: () => {
        widget.toggleSettings();
      },
    });
  }

  withdraw(widget: object): void {
    // If A shows, then B, a later withdrawal by A changes nothing; one by B hides the icon, and A
    // doesn't get it back.
    if (this.owner !== widget) return;
    this.owner = undefined;
    this.notificationService.notify(NotificationTypes.SettingsIcon, { showSettingsIcon: false });
  }
}
