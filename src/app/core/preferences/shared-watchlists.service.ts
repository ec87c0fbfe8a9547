import { Injectable, inject } from '@angular/core';
import { PreferenceService } from './preference.service';
import { Preferences } from './preferences';

const FIXED_INCOME = 'fixedIncomeWL';

export interface SharedWatchlist {
  readonly id: string;
  readonly watchListName: string;
  readonly type?: string;
  /** Symbol keys. */
  readonly symbols?: readonly string[];
}

/** The watchlists that the customer has made himself. */
@Injectable({ providedIn: 'root' })
export class SharedWatchlists {
  private readonly preferenceService = inject(PreferenceService);

  /** Those that take any symbol, so without the lists of bonds. */
  getGeneralLists(): readonly SharedWatchlist[] {
    return this.stored().flatMap(list => (list?.id && list.type !== FIXED_INCOME ? [list] : []));
  }

  /** False when the list holds the symbol already, or has been deleted. */
  addToSharedWatchlist(id: string, symbolKey: string): boolean {
    // what is saved is addressed by its place among all lists, also those that no screen shows
    const index = this.stored().findIndex(list => list?.id === id);
    const symbols = this.stored()[index]?.symbols ?? [];
    if (index < 0 || symbols.includes(symbolKey)) return false;
    this.preferenceService.setStringPrefArray(`${Preferences.SharedWatchlist}.${index}.symbols`, [
      ...symbols,
      symbolKey,
    ]);
    this.preferenceService.savePreferences(true);
    return true;
  }

  private stored(): readonly (SharedWatchlist | null)[] {
    return (
      this.preferenceService.getPrefAsStringArray<readonly (SharedWatchlist | null)[]>(Preferences.SharedWatchlist) ??
      []
    );
  }
}
