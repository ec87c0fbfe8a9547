import { isRecord } from '@protocol/json';
import { readSymbolKey } from '@protocol/price/symbol-key';
import { cutText } from '@protocol/sound-values';
import { Preferences } from './preferences';

type Read = (value: unknown) => unknown;
type Readers = Readonly<Record<string, Read | undefined>>;

/** How each member of a list is read that tells what the customer sees; what is unsound counts as missing. */
const look: Readers = {
  columns: value => (Array.isArray(value) ? value.filter(isRecord).flatMap(readColumn) : undefined),
  viewMode: number,
  stickyColumn: text,
  flagMode: number,
  zoomLevel: number,
  sortColumnID: text,
  sortOrder: text,
  sortColumnIDLazyMode: text,
  sortOrderLazyMode: text,
  tileSortType: text,
  selectedSector: text,
  selectedSubMarket: text,
};
const ownList: Readers = { ...look, displayWLName: name, type: text, symbols: symbolKeys, crypto: symbolKeys };
const marketLook: Readers = { ...look, symbols: texts };
const definedLook: Readers = { ...look, symbols: value => (Array.isArray(value) ? value.filter(isPair) : undefined) };

const structures: Readers = {
  // The others keep their places: settings are stored by them.
  [Preferences.SharedWatchlist]: value => (Array.isArray(value) ? value.map(readOwnList) : undefined),
  [Preferences.FullMarketWatchlist]: value => recordsBy(marketLook, value),
  [Preferences.DefinedWatchlists]: value => recordsBy(definedLook, value),
  [Preferences.SortedWatchlistsOrder]: texts,
  [Preferences.DefaultWatchlistsOrder]: texts,
  [Preferences.SortedWatchlistIds]: texts,
  [Preferences.NewsFilterCategory]: texts,
  [Preferences.NewsFilterCountry]: texts,
  [Preferences.gmsSorting]: value => recordsBy({ sortColumnID: text, sortOrder: text }, value),
  [Preferences.AppUSIndicesHeaderSelectedList]: symbolKeys,
  [Preferences.PortfolioSelectedWebColumns]: numberedColumns,
  [Preferences.AnalysisSelectedWebColumns]: numberedColumns,
  [Preferences.AnalysisSelectedMobileColumns]: numberedColumns,
  [Preferences.PortfolioSelectedMobileColumns]: numberedColumns,
};

/** Other devices and older versions have written preferences too: behind this door their lists are what they seem. */
export function readStructure(key: string, value: unknown): unknown {
  const read = structures[key];
  if (read) return read(value);
  return typeof value === 'object' ? (value ?? undefined) : undefined;
}

function readOwnList(list: unknown): unknown {
  if (!isRecord(list)) return null;
  const { id, watchListName } = list;
  const isNamed = (typeof id === 'string' || typeof id === 'number') && typeof watchListName === 'string';
  return isNamed ? { ...readMembers(ownList, list), id: String(id), watchListName: name(watchListName) } : null;
}

function recordsBy(readers: Readers, value: unknown): unknown {
  if (!isRecord(value)) return undefined;
  const records = Object.entries(value).filter(([, record]) => isRecord(record));
  return Object.fromEntries(records.map(([id, record]) => [id, readMembers(readers, record as object)]));
}

function readMembers(readers: Readers, record: object): object {
  const members = Object.entries(record).map(([member, value]): [string, unknown] => {
    const read = readers[member];
    return [member, read ? read(value) : value];
  });
  return Object.fromEntries(members.filter(([, value]) => value !== undefined));
}

function text(value: unknown): string | undefined {
  return typeof value === 'string' ? value : undefined;
}

/** Some devices write numbers as texts. */
function number(value: unknown): number | undefined {
  const isWritten = typeof value === 'number' || (typeof value === 'string' && value.trim() !== '');
  return isWritten && Number.isFinite(Number(value)) ? Number(value) : undefined;
}

function name(value: unknown): string | undefined {
  return typeof value === 'string' ? cutText(value, 'name') : undefined;
}

function texts(value: unknown): readonly string[] | undefined {
  return Array.isArray(value) ? value.filter(entry => typeof entry === 'string') : undefined;
}

function symbolKeys(value: unknown): readonly string[] | undefined {
  return texts(value)?.filter(key => readSymbolKey(key));
}

function isPair(value: unknown): boolean {
  return Array.isArray(value) && value.length === 2 && value.every(code => typeof code === 'string');
}

/** Some devices write the numbers as texts. */
function numberedColumns(value: unknown): readonly object[] | undefined {
  if (!Array.isArray(value)) return undefined;
  return value.filter(isRecord).flatMap(({ id, width }) => {
    const number = Number(id);
    if (!id || !Number.isInteger(number)) return [];
    return [{ id: number, ...readWidth(width) }];
  });
}

function readColumn({ id, width, ...others }: Readonly<Record<string, unknown>>): readonly object[] {
  return typeof id === 'string' ? [{ ...others, id, ...readWidth(width) }] : [];
}

/** A column without a sound one has its usual width. */
function readWidth(value: unknown): { readonly width?: number } {
  const width = number(value) ?? 0;
  return width > 0 ? { width } : {};
}
