import { WidgetTypes } from '@app/config/views/widget-types';
import { ViewLoaders } from '@app/core/navigation/view-loaders';

/**
 * Where the component of each view is loaded from. Routes, dialogs, workspaces and menus know by it which screens
 * exist: a view without an entry is announced as not available yet.
 */
export const viewLoaders: ViewLoaders = {
  [WidgetTypes.AdminMessages]: () =>
    import('../admin-messages/admin-messages.component').then(file => file.AdminMessagesComponent),
};
