import { NotificationTypes } from '@app/core/events/notification-types';

export interface SettingsIconChange {
  readonly showSettingsIcon: boolean;
  readonly toggleSettings?: () => void;
}

/** What the search page of a phone brings back. */
export interface AppSearchResult {
  readonly type?: unknown;
  readonly data?: unknown;
}

declare module '@app/core/events/notification-payloads' {
  interface NotificationPayloads {
    [NotificationTypes.SettingsIcon]: SettingsIconChange;
    [NotificationTypes.AppSearch]: AppSearchResult | null;
  }
}
