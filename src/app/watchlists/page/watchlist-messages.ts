import { NotificationTypes } from '@app/core/events/notification-types';
import { SharedWatchlist } from '@app/core/preferences/watchlist-entry';

type NamedList = Pick<SharedWatchlist, 'id'>;

/** What has been done to a list already; a watchlist follows only in which one it shows. */
export type WatchlistOperation =
  | {
      readonly isCreateMode: true;
      readonly watchlist: NamedList;
      readonly watchlistName: string;
      readonly selectedWLType?: string;
      readonly invokedOutletId?: string;
    }
  | { readonly isEditMode: true; readonly watchlist: NamedList; readonly newName: string; readonly oldName: string };

/** What a watchlist tells of itself; headers show their buttons by it. */
export interface WatchlistState {
  readonly widgetId: string;
  readonly widgetData: {
    readonly selectedWatchList: string;
    readonly selectedWatchlistName: string;
    readonly isFullMarket: boolean;
    readonly isDefinedWatchlist: boolean;
    readonly isMaximised: boolean;
    readonly outletId?: string;
  };
}

declare module '@app/core/events/notification-payloads' {
  interface NotificationPayloads {
    [NotificationTypes.CreateEditWatchlist]: WatchlistOperation;
    [NotificationTypes.WidgetDataChange]: WatchlistState;
  }
}
