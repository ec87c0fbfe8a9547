import { signal, untracked } from '@angular/core';
import { listOf } from '@protocol/json';
import { PreferenceNode, preferenceNodes } from '@protocol/services/search-services';
import { PreferenceOverride, defaultPreferences, preferenceOverrides } from './default-preferences';
import { Branch, PreferenceTree, raiseVersions, readPath, writePath } from './preference-tree';
import { readStructure } from './stored-structures';

/** The preferences as one object, read and written by the keys of `Preferences`; a key may lead further inside. */
export class PreferenceValues {
  private readonly changeCount = signal(0);
  /** Counts the changes, for computations that derive something from preferences: they read it beside them. */
  readonly revision = this.changeCount.asReadonly();
  /** Nodes that have changed since they were last handed on to be saved. */
  readonly dirtyStatus: Record<PreferenceNode, boolean> = noneDirty();

  /** While a default is applied no version is raised. */
  private isDefaultProperty = false;
  private tree: PreferenceTree = {};

  get prefObj(): PreferenceTree {
    return this.tree;
  }

  set prefObj(tree: PreferenceTree) {
    this.tree = tree;
    this.countChange();
  }

  /** Empty when unset. */
  getPrefAsString(key: string): string {
    const value = readPath(this.prefObj, key);
    return typeof value === 'string' || typeof value === 'number' || typeof value === 'boolean' ? String(value) : '';
  }

  /** A list, or whatever structure belongs at the key, without its unsound parts. Copy it before changing it. */
  getPrefAsStringArray<T = readonly string[]>(key: string): T | undefined {
    return readStructure(key, readPath(this.prefObj, key)) as T | undefined;
  }

  /** The list as it is stored, for changes that must leave everything else alone, also what is unsound. */
  getStoredList(key: string): readonly unknown[] {
    return listOf(readPath(this.prefObj, key));
  }

  /** Nothing stands at the key, not even something unsound, which no proposal may replace. */
  isUnset(key: string): boolean {
    const value = readPath(this.prefObj, key) ?? '';
    return value === '' || (Array.isArray(value) && value.length === 0);
  }

  /** 0 when unset. */
  getPrefAsInt(key: string): number {
    return Math.trunc(Number(this.getPrefAsString(key))) || 0;
  }

  getPrefAsBool(key: string): boolean {
    return this.getPrefAsString(key) === 'true';
  }

  /** Null takes a choice back. */
  setStringPref(key: string, value: string | null): void {
    this.setPropertyNote(key, this.prefObj, value);
  }

  setStringPrefArray(key: string, value: object): void {
    this.setPropertyNote(key, this.prefObj, value);
  }

  setNumberPref(key: string, value: number): void {
    this.setPropertyNote(key, this.prefObj, value);
  }

  setBoolPref(key: string, value: boolean): void {
    this.setPropertyNote(key, this.prefObj, value);
  }

  setPropertyNote(key: string, tree: Branch, value: unknown): void {
    const isDefault = this.isDefaultProperty;
    this.isDefaultProperty = false;
    if (!writePath(tree, key, value)) return;
    this.countChange();
    const node = preferenceNodes.find(name => key.startsWith(`${name}.`));
    if (node) this.dirtyStatus[node] = true;
    if (!isDefault) raiseVersions(tree, key);
  }

  /**
   * Puts everything back to what a customisation starts with, apart from what is kept. The first two parts of its code
   * stand for a group of institutions.
   */
  protected applyDefaults(customisation: string, kept: readonly PreferenceOverride[] = []): void {
    this.prefObj = structuredClone(defaultPreferences);
    const group = customisation.split('.').slice(0, 2).join('.');
    const overrides = [...new Set([group, customisation])].flatMap(code => preferenceOverrides[code] ?? []);
    for (const { key, value } of [...overrides, ...kept]) {
      this.isDefaultProperty = true;
      this.setPropertyNote(key, this.prefObj, value);
    }
    Object.assign(this.dirtyStatus, noneDirty());
  }

  /** Gives settings their defaults again. Unlike `applyDefaults` it counts as a change, or the server's copy would win. */
  protected restore(customisation: string, keys: readonly string[]): void {
    const defaults = new PreferenceValues();
    defaults.applyDefaults(customisation);
    for (const key of keys) {
      const value = readPath(defaults.prefObj, key) ?? null;
      if (value !== null || !this.isUnset(key)) this.setPropertyNote(key, this.prefObj, value);
    }
  }

  private countChange(): void {
    untracked(() => {
      this.changeCount.update(count => count + 1);
    });
  }

  /** The nodes that have changed; they count as clean from now on. */
  protected takeDirtyNodes(): PreferenceNode[] {
    const nodes = preferenceNodes.filter(name => this.dirtyStatus[name]);
    Object.assign(this.dirtyStatus, noneDirty());
    return nodes;
  }
}

function noneDirty(): Record<PreferenceNode, boolean> {
  return { watchList: false, sharedPreferences: false, WEB: false, MOB: false };
}
