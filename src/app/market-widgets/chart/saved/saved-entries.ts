/*
 * Turns the raw entries of a stored record into typed charts, sets of studies and looks. Each
 * reader first keeps the entries that pass `isOwn`, then checks or rebuilds the rest of their
 * fields, so what doesn't fit is left out of the result while the stored record remains untouched.
 */
import { isObject } from '@protocol/json';
import { SymbolKey } from '@protocol/price/symbol-key';
import { ArrangementData, readArrangement } from '../frame/arrangement-data';
import { DrawingLook, isDrawingLook } from '../frame/drawings';
import { Study } from '../frame/studies';

/** Entries without it belong to somebody else; they stay in the record as they are. */
export const VERSION = 1;

export interface SavedChart extends ArrangementData {
  readonly version: number;
  readonly name: string;
  readonly symbol: SymbolKey;
}

export interface SavedStudies {
  readonly version: number;
  readonly name: string;
  readonly studies: readonly Study[];
}

/** How the drawings of a tool look, unless the customer says otherwise. */
export interface SavedLook {
  readonly version: number;
  /** Of the tool. */
  readonly name: string;
  readonly look: DrawingLook;
}

export function readSavedLooks(entries: readonly unknown[]): ReadonlyMap<string, DrawingLook> {
  const looks = entries.filter(isOwn).map(({ name, look }) => [name, look] as const);
  // Looks that fail the check are dropped one by one. Where a name occurs twice, the later entry
  // wins, as a Map keeps the last value.
  return new Map(looks.filter((entry): entry is readonly [string, DrawingLook] => isDrawingLook(entry[1])));
}

export function readSavedCharts(entries: readonly unknown[]): readonly SavedChart[] {
  return entries.filter(isOwn).flatMap(entry => {
    const { version, name, symbol } = entry;
    // The named fields come after the arrangement, so they take precedence over it. A chart
    // without a symbol in text form is skipped, since it couldn't be tied to an instrument.
    return typeof symbol === 'string'
      ? [{ ...readArrangement(entry), version, name, symbol: symbol as SymbolKey }]
      : [];
  });
}

export function readSavedStudies(entries: readonly unknown[]): readonly SavedStudies[] {
  return entries.filter(isOwn).map(entry => {
    const { version, name } = entry;
    // The entry is read like a whole arrangement, of which just the studies are kept.
    return { version, name, studies: readArrangement(entry).studies };
  });
}

type OwnEntry = Readonly<Record<string, unknown>> & { readonly version: number; readonly name: string };

/**
 * Any number will do as the version; it isn't compared with `VERSION`. `SavedCharts` relies on
 * this check too, to decide which entries it may replace or delete, so a change here also changes
 * what gets overwritten.
 */
export function isOwn(entry: unknown): entry is OwnEntry {
  return isObject(entry) && typeof entry['version'] === 'number' && typeof entry['name'] === 'string';
}
