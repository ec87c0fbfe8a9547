import type { BaseWidgetComponent } from './base-widget.component';
import type { WidgetLibraryService } from '../workspace/widget-library.service';

export interface WidgetPlace {
  readonly widgetId?: string;
  readonly outletId?: string;
}

/** Only the workstation has areas that follow each other by their colour. Everywhere else a page shows one symbol. */
export function hasAreas({ enableFaceLift, isMobileDevice, isTabletDevice }: BaseWidgetComponent): boolean {
  return enableFaceLift && !isMobileDevice && !isTabletDevice;
}

/** Whether the receiver follows the sender: it is the same widget, or both have one colour. */
export function areLinked(
  library: WidgetLibraryService,
  sender: Required<WidgetPlace>,
  receiver: WidgetPlace,
): boolean {
  const { widgetId, outletId } = receiver;
  if (!widgetId || !outletId) return false;
  if (widgetId === sender.widgetId && outletId === sender.outletId) return true;
  const colour = library.getWidgetLinkedClourID(sender.widgetId, sender.outletId);
  const linked = colour && library.getLinkedWidgets[colour];
  return !!linked?.includes(library.generateWidgetLinkingId(widgetId, outletId));
}
