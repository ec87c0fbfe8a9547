import { NotificationTypes } from '@app/core/events/notification-types';

export interface SettingsIconChange {
  readonly showSettingsIcon: boolean;
  readonly toggleSettings?: () => void;
}

/** What the search page of a phone brings back. */
export interface AppSearchResult {
  readonly type?: unknown;
  readonly data?: unknown;
  /** The `uniqueId` of the widget that has asked for it, or the frame: nobody else takes it. */
  readonly searcher: string;
}

/** The frame around the pages, whose search belongs to no widget. */
export const FRAME_SEARCHER = 'frame';

declare module '@app/core/events/notification-payloads' {
  interface NotificationPayloads {
    [NotificationTypes.SettingsIcon]: SettingsIconChange;
    [NotificationTypes.AppSearch]: AppSearchResult | null;
  }
}
