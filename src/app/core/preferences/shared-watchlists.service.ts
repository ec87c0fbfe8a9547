import { Injectable, computed, inject } from '@angular/core';
import { SymbolKey } from '@protocol/price/symbol-key';
import { NotificationTypes } from '../events/notification-types';
import { NotificationService } from '../events/notification.service';
import { injectTexts } from '../localization/inject-texts';
import { FIRST_WATCHLIST_NAME } from './default-preferences';
import { PreferenceService } from './preference.service';
import { Preferences } from './preferences';
import { WatchlistChoice } from './watchlist-choice.service';
import { SharedWatchlist } from './watchlist-entry';

export type { SharedWatchlist } from './watchlist-entry';

const FIXED_INCOME = 'fixedIncomeWL';
const NAME_ORDERS = [Preferences.SortedWatchlistsOrder, Preferences.DefaultWatchlistsOrder];

/**
 * The watchlists that the customer has made himself, and the one way to change them: each change is made to the list as
 * it is stored, so that whatever another screen has done to it stays.
 */
@Injectable({ providedIn: 'root' })
export class SharedWatchlists {
  private readonly texts = injectTexts();
  private readonly notificationService = inject(NotificationService);
  private readonly preferenceService = inject(PreferenceService);
  private readonly watchlistChoice = inject(WatchlistChoice);

  /** Copies of all lists in the order of their making; every change gives new ones. */
  readonly lists = computed((): readonly SharedWatchlist[] => {
    this.preferenceService.revision();
    return this.stored().flatMap(list => (list?.id ? [this.shown(list)] : []));
  });

  /** Those that take any symbol, so without the lists of bonds. */
  getGeneralLists(): readonly SharedWatchlist[] {
    return this.lists().filter(({ type }) => type !== FIXED_INCOME);
  }

  /** The name by which a back end knows the list; on screen some have another one. */
  backEndName(id: string): string | undefined {
    return this.find(id)?.watchListName;
  }

  /** False when the list holds the symbol already, or has been deleted. */
  addToSharedWatchlist(id: string, key: SymbolKey, isCrypto = false): boolean {
    const { symbols = [], crypto = [] } = this.find(id) ?? {};
    if (symbols.includes(key)) return false;
    return this.change(id, {
      symbols: [...symbols, key],
      ...(isCrypto && { crypto: [...crypto, key] }),
    });
  }

  /** False when the list holds none of the symbols. */
  removeFromSharedWatchlist(id: string, ...keys: readonly SymbolKey[]): boolean {
    const { symbols = [], crypto = [] } = this.find(id) ?? {};
    const gone = new Set<string>(keys);
    if (!symbols.some(key => gone.has(key))) return false;
    const others = (kept: readonly string[]) => kept.filter(key => !gone.has(key));
    return this.change(id, { symbols: others(symbols), ...(crypto.length && { crypto: others(crypto) }) });
  }

  /** Gives a list all its symbols at once. */
  setSymbols(id: string, symbols: readonly string[]): boolean {
    return this.change(id, { symbols });
  }

  /** Undefined when another list has the name, also one that no screen shows. */
  create(name: string, type = ''): SharedWatchlist | undefined {
    if (this.isTaken(name)) return undefined;
    const id = String(Math.max(0, ...this.lists().map(list => Number(list.id) || 0)) + 1);
    const list = { id, watchListName: name, displayWLName: name, version: '0', type, symbols: [] };
    const others = this.preferenceService.getStoredList(Preferences.SharedWatchlist);
    this.preferenceService.setStringPrefArray(Preferences.SharedWatchlist, [...others, list]);
    this.renew(names => [...names, name]);
    this.finish(id);
    return list;
  }

  /** False when another list has the name, or the list has been deleted. */
  rename(id: string, name: string): boolean {
    if (this.isTaken(name, id)) return false;
    const formerName = this.storedNameOf(id);
    this.renew(names => names.map(entry => (entry === formerName ? name : entry)));
    return this.change(id, { watchListName: name, displayWLName: name });
  }

  /** Whatever showed it shows `next`, or the first list: one that is made later may get the same id. */
  delete(id: string, next = ''): void {
    const name = this.storedNameOf(id);
    this.renew(names => names.filter(entry => entry !== name));
    this.renew(ids => ids.filter(entry => entry !== id), [Preferences.SortedWatchlistIds]);
    this.watchlistChoice.replace(id, next);
    const place = this.stored().findIndex(list => list?.id === id);
    const others = this.preferenceService
      .getStoredList(Preferences.SharedWatchlist)
      .toSpliced(place, place < 0 ? 0 : 1);
    this.preferenceService.setStringPrefArray(Preferences.SharedWatchlist, others);
    this.finish(id);
  }

  /** The list was never filled, or everything was taken out; one whose content can't be read is not empty. */
  isEmpty(id: string): boolean {
    const path = this.pathOf(id);
    return !!path && this.preferenceService.isUnset(`${path}.symbols`);
  }

  /** The name under which other editions know the list, whatever this customer's language makes of it. */
  storedNameOf(id: string): string | undefined {
    return nameOf(this.find(id));
  }

  /** Where members of the list are stored; undefined when it has been deleted. */
  pathOf(id: string): string | undefined {
    // by its place among all lists, also those that no screen shows
    const index = this.stored().findIndex(list => list?.id === id);
    return index < 0 ? undefined : `${Preferences.SharedWatchlist}.${index}`;
  }

  /** The first list has a name of the house until the customer gives it one. */
  private shown(list: SharedWatchlist): SharedWatchlist {
    const { MY_WATCHLIST: name } = this.texts;
    return { ...list, ...(nameOf(list) === FIRST_WATCHLIST_NAME && { watchListName: name, displayWLName: name }) };
  }

  /** Names that differ in capitals or outer blanks alone look the same. */
  private isTaken(name: string, ownId?: string): boolean {
    const plain = (text: string | undefined) => text?.trim().toLowerCase();
    const others = [...this.lists(), ...this.stored()].filter(list => list?.id !== ownId);
    return others.some(list => [list?.watchListName, list?.displayWLName].some(other => plain(other) === plain(name)));
  }

  private change(id: string, members: Partial<SharedWatchlist>): boolean {
    const path = this.pathOf(id);
    if (!path) return false;
    for (const [name, value] of Object.entries(members)) {
      if (typeof value === 'string') this.preferenceService.setStringPref(`${path}.${name}`, value);
      else this.preferenceService.setStringPrefArray(`${path}.${name}`, value as object);
    }
    this.finish(id);
    return true;
  }

  /** The names of all lists stand in two orders besides. */
  private renew(change: (entries: readonly string[]) => readonly string[], orders = NAME_ORDERS): void {
    for (const order of orders) {
      const entries = this.preferenceService.getPrefAsStringArray(order);
      if (entries) this.preferenceService.setStringPrefArray(order, change(entries));
    }
  }

  private finish(selectedWatchlist: string): void {
    this.preferenceService.savePreferences(true);
    this.notificationService.notify(NotificationTypes.WatchlistSettingsUpdate, { selectedWatchlist });
  }

  private find(id: string): SharedWatchlist | undefined {
    return this.stored().find(list => list?.id === id) ?? undefined;
  }

  private stored(): readonly (SharedWatchlist | null)[] {
    return (
      this.preferenceService.getPrefAsStringArray<readonly (SharedWatchlist | null)[]>(Preferences.SharedWatchlist) ??
      []
    );
  }
}

function nameOf(list: SharedWatchlist | undefined): string | undefined {
  return list?.displayWLName ?? list?.watchListName;
}
