import { Injectable, computed, inject } from '@angular/core';
import { SymbolKey } from '@protocol/price/symbol-key';
import { injectTexts } from '../localization/inject-texts';
import { PreferenceService } from './preference.service';
import { Preferences } from './preferences';
import { SharedWatchlist } from './watchlist-entry';

/** The customer's own lists of products in the investment store, and the one way to change them. */
@Injectable({ providedIn: 'root' })
export class StoreWatchlists {
  private readonly preferenceService = inject(PreferenceService);
  private readonly texts = injectTexts();

  /** Every change gives new ones. */
  readonly lists = computed((): readonly SharedWatchlist[] => {
    this.preferenceService.revision();
    return this.stored().flatMap(list => (list?.id ? [{ ...list, isStoreWL: true }] : []));
  });
  /** Undefined before the first one has been made. */
  readonly selected = computed(() => {
    const id = this.preferenceService.getPrefAsString(Preferences.SelectedStoreWatchlist);
    return this.lists().find(list => Number(list.id) === Number(id)) ?? this.lists()[0];
  });
  /** For menus: the list that takes up products; `add` makes the first one. */
  readonly offered = computed((): SharedWatchlist => {
    const { STORE_WATCHLIST: watchListName } = this.texts;
    return this.selected() ?? { id: '', watchListName, isStoreWL: true };
  });

  /** Undefined without a name, or when another list has it. */
  create(name: string): SharedWatchlist | undefined {
    const plain = (text = '') => text.trim().toLowerCase();
    const isTaken = this.lists().some(list =>
      [list.watchListName, list.displayWLName].map(plain).includes(plain(name)),
    );
    if (!plain(name) || isTaken) return undefined;
    const id = String(Math.max(0, ...this.lists().map(list => Number(list.id) || 0)) + 1);
    const names = { watchListName: name, displayWLName: name };
    const list = { id, ...names, version: '0', symbols: [], isStoreWL: true };
    this.preferenceService.setStringPrefArray(Preferences.StoreWatchlist, [...this.stored(), list]);
    this.select(id);
    return list;
  }

  select(id: string): void {
    this.preferenceService.setStringPref(Preferences.SelectedStoreWatchlist, id);
    this.preferenceService.savePreferences(true);
  }

  /** To the selected list; false when it holds the product already. */
  add(key: SymbolKey): boolean {
    const { id, symbols = [] } = this.selected() ?? this.create(this.offered().watchListName) ?? this.offered();
    return !symbols.includes(key) && this.setSymbols(id, [...symbols, key]);
  }

  /** From the selected list. */
  remove(key: SymbolKey): void {
    const { id, symbols = [] } = this.offered();
    this.setSymbols(
      id,
      symbols.filter(other => other !== key),
    );
  }

  /** Empties the selected list. The caller has asked whether that is meant. */
  removeAll(): void {
    this.setSymbols(this.offered().id, []);
  }

  /** By its place among all that are stored. */
  private setSymbols(id: string, symbols: readonly string[]): boolean {
    const index = this.stored().findIndex(list => list?.id === id);
    if (index < 0) return false;
    this.preferenceService.setStringPrefArray(`${Preferences.StoreWatchlist}.${index}.symbols`, symbols);
    this.preferenceService.savePreferences(true);
    return true;
  }

  private stored(): readonly (SharedWatchlist | null)[] {
    const lists = this.preferenceService.getPrefAsStringArray<readonly (SharedWatchlist | null)[]>(
      Preferences.StoreWatchlist,
    );
    return lists ?? [];
  }
}
