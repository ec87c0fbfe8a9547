import { ViewId } from '@app/config/views/view-list';
import { ViewPart } from '@app/config/views/view-parts';
import { DialogBoxResult, DialogMessage } from './dialog-message';

/** What can stand in a window, by its identifier. */
export type WindowView = ViewId | ViewPart;

/**
 * What a view takes and gives back as a window. The owner of a view adds it here, in a `declare module` block; without
 * that it takes any data, and what it gives back is `unknown`.
 */
export interface WindowTypes {
  dialogBox: { readonly data: DialogMessage; readonly result: DialogBoxResult };
}

export type WindowData<View> = View extends keyof WindowTypes ? WindowTypes[View]['data'] : object;
export type WindowResult<View> = View extends keyof WindowTypes ? WindowTypes[View]['result'] : unknown;
