import { Injectable, inject } from '@angular/core';
import { Observable, firstValueFrom, map, race, timer } from 'rxjs';
import { listOf } from '@protocol/json';
import { TimeIntervals } from '@app/config/time-intervals';
import { WidgetTypes } from '@app/config/views/widget-types';
import { LoggerService } from '@app/core/logging/logger.service';
import { PreferenceService } from '@app/core/preferences/preference.service';
import { Preferences } from '@app/core/preferences/preferences';
import { WidgetStates } from '@app/widget-framework/widget/widget-states.service';
import { SavedTabs, SavedWorkspaces } from '@app/widget-framework/workspace/saved-workspaces';
import { WidgetLibraryService } from '@app/widget-framework/workspace/widget-library.service';
import { UserState } from '@auth/user-state';

const CATEGORY = 'WorkspaceTabs';
const TAB_ORDER = 'tabOrder';

/** Reads and writes what the user's preferences hold of his tabs. */
@Injectable({ providedIn: 'root' })
export class TabPreferences {
  private readonly loggerService = inject(LoggerService);
  private readonly preferenceService = inject(PreferenceService);
  private readonly userState = UserState.getInstance();
  private readonly widgetLibraryService = inject(WidgetLibraryService);
  private readonly widgetStates = inject(WidgetStates);

  /** False when they don't come in time: what the page shows then must not replace them. */
  async arrive(): Promise<boolean> {
    if (this.preferenceService.isInitialPrefSet) return true;
    const tooLate = timer(TimeIntervals.TenSeconds).pipe(map(() => false));
    return firstValueFrom(race(this.preferenceService.initialPrefResolveListner(), tooLate));
  }

  /** Emits when the user has changed his tabs or workspaces in another page of this browser. */
  get changedElsewhere(): Observable<void> {
    return this.preferenceService.changedElsewhere;
  }

  readTabs(): SavedTabs | undefined {
    const clean = (text: string) =>
      this.widgetLibraryService.removeWorkspaceOpenedTabs(text, [WidgetTypes.OptionChain]);
    return this.read(Preferences.WorkspaceOpenedTabs, clean);
  }

  readWorkspaces(): SavedWorkspaces {
    const { widgetLibraryService } = this;
    const clean = (text: string) =>
      widgetLibraryService.removeWidgetsFromWorkspaceOpenedTabs(text, [WidgetTypes.OptionChain]);
    return this.read(Preferences.Workspaces, clean) ?? {};
  }

  /** The identifiers in the order of the strip: the preference holds pages and workspaces in lists of their own. */
  async readOrder(): Promise<readonly unknown[]> {
    return listOf(await this.widgetStates.load(this.userState.getDeviceOwner(), TAB_ORDER));
  }

  writeTabs(tabs: SavedTabs, order: readonly string[]): void {
    const text = JSON.stringify(tabs);
    if (text === this.preferenceService.getPrefAsString(Preferences.WorkspaceOpenedTabs)) return;
    this.widgetStates.save(this.userState.getDeviceOwner(), TAB_ORDER, order);
    this.preferenceService.setStringPref(Preferences.WorkspaceOpenedTabs, text);
    this.preferenceService.savePreferences(true);
  }

  /** What widgets remember of a tab that is closed; sent with the next save. */
  forget(tabId: string): void {
    for (const key of [Preferences.SelectedWatchlistInEachWorkspaceWidget, Preferences.WidgetActiveChildTabs]) {
      const members = this.read(key, text => Object.entries(JSON.parse(text) as object)) ?? [];
      const kept = members.filter(([name]) => name !== tabId);
      if (kept.length < members.length) {
        this.preferenceService.setStringPref(key, JSON.stringify(Object.fromEntries(kept)));
      }
    }
  }

  private read<Value>(key: Preferences, parse: (text: string) => Value): Value | undefined {
    const text = this.preferenceService.getPrefAsString(key);
    if (!text) return undefined;
    try {
      return parse(text);
    } catch (error) {
      this.loggerService.logError(`The preference ${key} can't be read`, CATEGORY, error);
      return undefined;
    }
  }
}
