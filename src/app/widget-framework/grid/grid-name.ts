import { ViewId, viewList } from '@app/config/views/view-list';
import { HostWidgetDirective } from '../widget/host-widget.directive';
import { Texts } from './prepare-columns';

interface Titles {
  readonly mainTitle?: string;
}

/** Screen readers tell a grid from others by the name of the window or the view in which it stands. */
export function gridName(host: HostWidgetDirective | null, texts: Texts): string | null {
  for (let place = host; place; place = place.parent) {
    const { popupData, route } = place.widget ?? {};
    const view = route?.snapshot.data['widgetId'] as ViewId | undefined;
    const key = (popupData as Titles | undefined)?.mainTitle ?? (view && viewList[view].tooltip);
    const name = key && texts[key];
    if (name) return name;
  }
  return null;
}
