import { Injectable, inject } from '@angular/core';
import { WidgetTypes } from '@app/config/views/widget-types';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import './widget-messages';

/** Passes on what the user chooses in the options of a widget. */
@Injectable({ providedIn: 'root' })
export class WidgetOptionsService {
  /** What the order list was opened with. */
  orderListInputs: unknown;

  private readonly notificationService = inject(NotificationService);

  onSettingsClick(widgetId: WidgetTypes, optionType: string, selectedOptionItem: unknown): void {
    this.notificationService.notify(NotificationTypes.onWidgetOptionChange, {
      widgetId,
      optionType,
      selectedOptionItem,
    });
  }
}
