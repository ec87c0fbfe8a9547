import { VeltaWidget } from '@app/config/views/velta-widgets';
import { WidgetTypes } from '@app/config/views/widget-types';
import { LinkColour } from '@app/constants/layouts';
import { NotificationTypes } from '@app/core/events/notification-types';

/** Shows a widget of the catalogue in an area. */
export interface WidgetTabNavigation {
  readonly outlet: string;
  readonly widgetConfig: VeltaWidget;
}

/** What the bar of an area tells the widget in it. A widget of another area ignores it. */
export interface WidgetOptionChange {
  readonly widgetId: WidgetTypes;
  readonly outletId?: string;
  readonly optionType?: string;
  readonly selectedOptionItem?: unknown;
  /** Name of a function that the widget offers. */
  readonly invokeWidgetFunction?: string;
  readonly selectedWebWlType?: number;
  readonly isMaximised?: boolean;
}

declare module '@app/core/events/notification-payloads' {
  interface NotificationPayloads {
    [NotificationTypes.WidgetTabNavigation]: WidgetTabNavigation;
    [NotificationTypes.LinkedColourChanged]: LinkColour;
    [NotificationTypes.onWidgetOptionChange]: WidgetOptionChange;
  }
}
