import { Injectable, inject } from '@angular/core';
import { PreferenceService } from '@app/core/preferences/preference.service';
import { Preferences } from '@app/core/preferences/preferences';
import { UserState } from '@auth/user-state';
import { WidgetLibraryService } from '../../workspace/widget-library.service';
import { GridOwner } from '../../grid/grid-owner';
import { StoredWatchlist, WatchlistSettings } from './stored-watchlists';

type SettingsById = Readonly<Record<string, WatchlistSettings | undefined>>;

/** Finds the settings of the list that a widget shows. Reads only: every cell of the list asks. */
@Injectable({ providedIn: 'root' })
export class WatchlistSettingsService {
  private readonly preferenceService = inject(PreferenceService);
  private readonly widgetLibraryService = inject(WidgetLibraryService);
  private readonly userState = UserState.getInstance();

  getSettings({ isFullMarket, isDefinedWatchlist, outletId = '' }: GridOwner): WatchlistSettings | undefined {
    const id = this.getListId(outletId);
    if (isFullMarket) return this.read<SettingsById>(Preferences.FullMarketWatchlist)?.[id];
    if (isDefinedWatchlist) return this.read<SettingsById>(Preferences.DefinedWatchlists)?.[id];
    const lists = this.read<readonly (StoredWatchlist | null)[]>(Preferences.SharedWatchlist);
    return lists?.find(list => list && String(list.id) === id) ?? undefined;
  }

  /** In the workstation each area shows a list of its own. */
  private getListId(outletId: string): string {
    const ofArea = this.userState.enableFaceLift ? this.readAreas()?.[outletId] : undefined;
    return ofArea ?? this.preferenceService.getPrefAsString(Preferences.SelectedWatchlist);
  }

  private readAreas(): Readonly<Record<string, string | undefined>> | undefined {
    const text = this.preferenceService.getPrefAsString(Preferences.SelectedWatchlistInEachWorkspaceWidget);
    const workspace = this.widgetLibraryService.getActiveWorkspaceConfig;
    if (!text || !workspace) return undefined;
    try {
      const workspaces = JSON.parse(text) as Readonly<Record<string, Readonly<Record<string, string>>>> | null;
      return workspaces?.[workspace.id];
    } catch {
      return undefined; // as if none had been chosen
    }
  }

  private read<T>(preference: Preferences): T | undefined {
    return this.preferenceService.getPrefAsStringArray<T>(preference);
  }
}
