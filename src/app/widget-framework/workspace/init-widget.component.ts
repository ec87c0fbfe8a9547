import { Component, inject } from '@angular/core';
import { VeltaWidget } from '@app/config/views/velta-widgets';
import { NotificationTypes } from '@app/core/events/notification-types';
import { ViewAccess } from '@app/core/navigation/view-access.service';
import { IconComponent } from '../icon/icon.component';
import { BaseWidgetComponent } from '../widget/base-widget.component';
import { widgetsFor } from './widget-choice';
import './widget-messages';

/** Offers the widgets that fit an area in which none is open. */
@Component({
  selector: 'app-init-widget',
  imports: [IconComponent],
  templateUrl: './init-widget.component.html',
  styleUrl: './init-widget.component.scss',
})
export class InitWidgetComponent extends BaseWidgetComponent {
  private readonly viewAccess = inject(ViewAccess);

  protected get widgets(): readonly VeltaWidget[] {
    return widgetsFor(this.widgetLibraryService.getWidgetsList, this.viewAccess, this.userState, this.outletSize);
  }

  protected openWidget(widgetConfig: VeltaWidget): void {
    const { outletId: outlet } = this;
    if (outlet) this.notificationService.notify(NotificationTypes.WidgetTabNavigation, { outlet, widgetConfig });
  }
}
