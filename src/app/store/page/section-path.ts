import { ViewId, viewList } from '@app/config/views/view-list';
import { WidgetTypes } from '@app/config/views/widget-types';

/** The address of a section below that of the store. */
export function sectionPath(view: ViewId): string {
  return viewList[view].url?.slice(`${String(viewList[WidgetTypes.Store].url)}/`.length) ?? '';
}
