/*
 * Leads from the owner of a grid to the stored settings of the list it shows. The id of the list
 * comes first, chosen by workspace and outlet; the kind of list then decides which preference is
 * searched for that id. Nothing is cached, so a changed preference counts from the next call on.
 */
import { Injectable, inject } from '@angular/core';
import { PreferenceService } from '@app/core/preferences/preference.service';
import { Preferences } from '@app/core/preferences/preferences';
import { WatchlistChoice } from '@app/core/preferences/watchlist-choice.service';
import { WidgetLibraryService } from '../../workspace/widget-library.service';
import { GridOwner } from '../../grid/grid-owner';
import { StoredWatchlist, WatchlistSettings } from './stored-watchlists';

type SettingsById = Readonly<Record<string, WatchlistSettings | undefined>>;

/** Finds the settings of the list that a widget shows. Reads only: every cell of the list asks. */
@Injectable({ providedIn: 'root' })
export class WatchlistSettingsService {
  private readonly preferenceService = inject(PreferenceService);
  private readonly watchlistChoice = inject(WatchlistChoice);
  private readonly widgetLibraryService = inject(WidgetLibraryService);

  getSettings({ isFullMarket, isDefinedWatchlist, outletId = '' }: GridOwner): WatchlistSettings | undefined {
    const workspaceId = this.widgetLibraryService.getActiveWorkspaceConfig?.id;
    const id = this.watchlistChoice.getListId({ workspaceId, outletId });
    // A full market wins if both marks are set. These two kinds are stored as records by id, so
    // the id is used as the key.
    if (isFullMarket) return this.read<SettingsById>(Preferences.FullMarketWatchlist)?.[id];
    if (isDefinedWatchlist) return this.read<SettingsById>(Preferences.DefinedWatchlists)?.[id];
    const lists = this.read<readonly (StoredWatchlist | null)[]>(Preferences.SharedWatchlist);
    // Shared lists are an array that may hold null entries, which are skipped. Ids are compared as
    // text, so a stored 7 and a stored "7" both match "7".
    return lists?.find(list => list && String(list.id) === id) ?? undefined;
  }

  private read<T>(preference: Preferences): T | undefined {
    return this.preferenceService.getPrefAsStringArray<T>(preference);
  }
}
