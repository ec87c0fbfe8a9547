import { Injectable, inject } from '@angular/core';
import { parseRecord } from '@protocol/json';
import { PreferenceService } from './preference.service';
import { Preferences } from './preferences';

/** A position or the id of a tab, as each view likes it. */
type ActiveTab = number | string;

/** Remembers for each view, by its identifier, the tab on which it opens. */
@Injectable({ providedIn: 'root' })
export class ActiveChildTabs {
  private readonly preferenceService = inject(PreferenceService);

  get(view: string): ActiveTab | undefined {
    const tab = this.read()[view]?.activeTab;
    return typeof tab === 'number' || typeof tab === 'string' ? tab : undefined;
  }

  /** Saves at once, and leaves the other views alone. */
  set(view: string, activeTab: ActiveTab): void {
    const tabs = { ...this.read(), [view]: { activeTab } };
    this.preferenceService.setStringPref(Preferences.WidgetActiveChildTabs, JSON.stringify(tabs));
    this.preferenceService.savePreferences(true);
  }

  /** An unreadable preference counts as none and is replaced. */
  private read(): Readonly<Record<string, { readonly activeTab?: unknown } | null | undefined>> {
    const tabs = parseRecord(this.preferenceService.getPrefAsString(Preferences.WidgetActiveChildTabs));
    return (tabs ?? {}) as ReturnType<typeof this.read>;
  }
}
