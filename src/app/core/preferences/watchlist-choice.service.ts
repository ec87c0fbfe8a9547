import { Injectable, inject } from '@angular/core';
import { parseRecord, textOf } from '@protocol/json';
import { UserState } from '@auth/user-state';
import { PreferenceService } from './preference.service';
import { Preferences } from './preferences';

/** Where a watchlist is shown. */
export interface WatchlistPlace {
  readonly workspaceId?: string;
  readonly outletId?: string;
}

type ListsOfAreas = Readonly<Record<string, Readonly<Record<string, unknown>> | null | undefined>>;

/** Remembers which list is shown where: in the workstation each area has its own, elsewhere there is one for all. */
@Injectable({ providedIn: 'root' })
export class WatchlistChoice {
  private readonly preferenceService = inject(PreferenceService);
  private readonly userState = UserState.getInstance();

  /** The list of the place, or else the one that was chosen last anywhere. */
  getListId({ workspaceId, outletId }: WatchlistPlace): string {
    const ofArea = this.userState.enableFaceLift ? this.readAreas()[workspaceId ?? '']?.[outletId ?? ''] : undefined;
    return textOf(ofArea) || this.preferenceService.getPrefAsString(Preferences.SelectedWatchlist);
  }

  remember({ workspaceId, outletId }: WatchlistPlace, listId: string): void {
    if (this.userState.enableFaceLift && workspaceId && outletId) {
      const areas = this.readAreas();
      const changed = { ...areas, [workspaceId]: { ...areas[workspaceId], [outletId]: listId } };
      this.preferenceService.setStringPref(Preferences.SelectedWatchlistInEachWorkspaceWidget, JSON.stringify(changed));
    } else {
      this.preferenceService.setStringPref(Preferences.SelectedWatchlist, listId);
    }
    this.preferenceService.savePreferences(true);
  }

  /** Has another list in every place that showed one, also in closed workspaces. */
  replace(listId: string, next: string): void {
    const renew = (shown: unknown) => (textOf(shown) === listId ? next : shown);
    const areas = Object.entries(this.readAreas()).map(([workspace, lists]) => {
      return [workspace, Object.fromEntries(Object.entries(lists ?? {}).map(([area, shown]) => [area, renew(shown)]))];
    });
    const changed = JSON.stringify(Object.fromEntries(areas));
    if (areas.length) this.preferenceService.setStringPref(Preferences.SelectedWatchlistInEachWorkspaceWidget, changed);
    if (this.getListId({}) === listId) this.preferenceService.setStringPref(Preferences.SelectedWatchlist, next);
  }

  /** An unreadable preference counts as if none had been chosen. */
  private readAreas(): ListsOfAreas {
    const text = this.preferenceService.getPrefAsString(Preferences.SelectedWatchlistInEachWorkspaceWidget);
    return (parseRecord(text) ?? {}) as ListsOfAreas;
  }
}
