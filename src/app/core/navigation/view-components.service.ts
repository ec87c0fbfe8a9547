import { Injectable, Type, inject } from '@angular/core';
import { ViewId } from '@app/config/views/view-list';
import { ViewPart } from '@app/config/views/view-parts';
import { NotificationTypes } from '../events/notification-types';
import { NotificationService } from '../events/notification.service';
import { injectTexts } from '../localization/inject-texts';
import { LoggerService } from '../logging/logger.service';
import { VIEW_LOADERS } from './view-loaders';

const CATEGORY = 'ViewComponents';

/** Loads the component of a view for whoever shows it in a dialog or within his own screen. */
@Injectable({ providedIn: 'root' })
export class ViewComponents {
  private readonly loggerService = inject(LoggerService);
  private readonly texts = injectTexts();
  private readonly notificationService = inject(NotificationService);
  private readonly viewLoaders = inject(VIEW_LOADERS);

  /** Undefined when the view can't be had; the log says why. */
  async load(view: ViewId | ViewPart): Promise<Type<unknown> | undefined> {
    try {
      const component = await this.viewLoaders[view]?.();
      if (!component) this.loggerService.logError(`There is no component for the view ${view}`, CATEGORY);
      return component;
    } catch (error) {
      this.loggerService.logError(`The view ${view} can't be loaded`, CATEGORY, error);
      return undefined;
    }
  }

  /** For a window that the user has asked for: he is told when it can't be had. */
  async loadForWindow(view: ViewId | ViewPart): Promise<Type<unknown> | undefined> {
    const component = await this.load(view);
    if (!component) {
      const message = { data: this.texts.WIDGET_NOT_LOADED, panelClass: 'snack-fail' } as const;
      this.notificationService.notify(NotificationTypes.SnackBar, message);
    }
    return component;
  }
}
